import { serve } from '../_shared/serve.ts';
import { bible } from './bible.ts';

serve(bible, 28);
