import { serve } from '../_shared/serve.ts';
import { googleDone } from './googleDone.ts';

serve(googleDone);
