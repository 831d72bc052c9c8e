import { serve } from '../_shared/serve.ts';
import { push } from './push.ts';

// Long enough for a notice to every phone of the church.
serve(push, 120);
