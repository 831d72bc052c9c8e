import { serve } from '../_shared/serve.ts';
import { account } from './account.ts';

serve(account, 140);
