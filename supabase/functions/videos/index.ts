import { serve } from '../_shared/serve.ts';
import { videos } from './videos.ts';

serve(videos, 28);
