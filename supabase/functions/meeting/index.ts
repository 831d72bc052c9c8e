import { serve } from '../_shared/serve.ts';
import { meeting } from './meeting.ts';

// An answer takes a second at most; telling every phone of the church goes on behind it.
serve(meeting, 120);
