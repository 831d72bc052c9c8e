import { serve } from '../_shared/serve.ts';
import { updates } from './updates.ts';

serve(updates);
