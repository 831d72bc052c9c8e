import { getVersesAsync, loadBookAsync } from '#/bible/text';
import { createFinder } from '#/bible/voice/match';

export const { bookTokens, search, warmUp } = createFinder({ loadBookAsync, getVersesAsync });
