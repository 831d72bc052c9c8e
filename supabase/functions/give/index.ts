import { serve } from '../_shared/serve.ts';
import { give } from './give.ts';

serve(give, 30);
