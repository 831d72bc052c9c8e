import { serve } from '../_shared/serve.ts';
import { assistant } from './assistant.ts';

serve(assistant, 58);
