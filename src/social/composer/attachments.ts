import { pickDocuments } from '#/platform/documents';
import { Spoken } from '#/platform/errors';
import { type Picked, type PickOptions, pickPhotos } from '#/platform/photos';
import {
  audioDraft,
  DOCUMENT_TYPES,
  type Draft,
  documentDraft,
  LONGEST_VIDEO,
  MOST_ITEMS,
  mediaDraft,
  type Skipped,
} from '#/social/composer/draft';

/** What the attach tray opens: each choice ends in something to send to `room`, or in a sentence. */
export function attachments(
  room: string,
  send: (items: (Draft | Skipped)[]) => unknown,
  say: (text: string) => void,
) {
  const pick = async (options: PickOptions) => {
    say('');
    let items: Picked[] | null;
    try {
      items = await pickPhotos(options);
    } catch (error) {
      say(error instanceof Spoken ? error.message : 'That could not be opened. Try again.');
      return;
    }
    if (items) await send(items.map(mediaDraft));
  };
  const library = { many: true, max: MOST_ITEMS };
  const camera = { camera: room, maxSeconds: LONGEST_VIDEO };

  return {
    gallery: () => pick({ kind: 'both', ...library }),
    gif: () => pick({ kind: 'photo', ...library }),
    camera: () => pick({ kind: 'photo', ...camera }),
    record: () => pick({ kind: 'video', ...camera }),
    async documents() {
      say('');
      try {
        const files = await pickDocuments({ types: DOCUMENT_TYPES, many: true });
        if (files) await send(files.slice(0, MOST_ITEMS).map(documentDraft));
      } catch {
        say('That file could not be opened. Try another one.');
      }
    },
    async audio() {
      say('');
      try {
        const files = await pickDocuments({ types: ['audio/*'] });
        if (files) await send(files.slice(0, 1).map(audioDraft));
      } catch {
        say('That audio could not be opened. Try another file.');
      }
    },
  };
}
