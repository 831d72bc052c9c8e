import { describe, expect, it } from 'vitest';
import type { PickedFile } from '#/platform/documents';
import { Spoken } from '#/platform/errors';
import type { Picked } from '#/platform/photos';
import {
  audioDraft,
  type Draft,
  documentDraft,
  labelOf,
  mediaDraft,
  type Skipped,
  TOO_LONG,
  voiceDraft,
} from '#/social/composer/draft';
import { begun, NO_INTERNET, next, type Sending } from '#/social/composer/guarded';
import { together } from '#/social/composer/useDelivery';

const MAX = 31_457_280;
const item = (more: Partial<Picked>): Picked => ({ uri: 'file:///a', kind: 'photo', size: 5, ...more });
const file = (name: string, mime = '', size = 5): PickedFile => ({ uri: 'file:///a', name, mime, size });
/** What counts about a draft, in one line. */
const brief = (made: Draft | Skipped) => {
  if ('skipped' in made) return made.skipped;
  const { kind, seconds, media_name } = made.payload;
  return [kind, media_name ?? seconds, made.file?.extension, made.file?.mime].filter(Boolean).join(' ');
};

describe('what was picked', () => {
  it.each([
    [mediaDraft(item({ mime: 'image/heic' })), 'image jpg image/jpeg'],
    [mediaDraft(item({ mime: 'image/GIF' })), 'image gif image/gif'],
    [mediaDraft(item({ mime: 'video/quicktime', seconds: 180.4 })), 'video 180 mov video/quicktime'],
    [mediaDraft(item({ kind: 'video' })), 'video 1 mp4 video/mp4'],
    [mediaDraft(item({ seconds: 180.6 })), TOO_LONG],
    [mediaDraft(item({ kind: 'video', size: MAX })), 'video 1 mp4 video/mp4'],
    [
      mediaDraft(item({ kind: 'video', size: MAX + 1 })),
      'A video is 30 MB. Videos can be up to 30 MB, so it was skipped.',
    ],
    [mediaDraft(item({ kind: 'video', size: 0 })), 'A video is empty, so it was skipped.'],
    [documentDraft(file('Minutes', 'text/plain')), 'file Minutes pdf text/plain'],
    [documentDraft(file('Minutes', 'image/png')), 'file Minutes pdf application/pdf'],
    [documentDraft(file('a.tar.gz', 'application/gzip')), 'file a.tar.gz gz application/octet-stream'],
    [documentDraft(file('Big.pdf', '', MAX * 2)), 'Big.pdf is 60 MB. Files can be up to 30 MB.'],
    [audioDraft(file('Hymn.FLAC')), 'audio Hymn flac audio/mpeg'],
    [audioDraft(file('Hymn.wav', 'application/x')), 'audio Hymn wav audio/wav'],
    [audioDraft(file('', 'audio/x')), 'audio Audio mp3 audio/x'],
    [audioDraft(file('x', '', MAX + 1)), 'This audio is 30 MB. Audio files can be up to 30 MB.'],
  ])('%# becomes "%s"', (made, expected) => expect(brief(made)).toBe(expected));

  it('rounds the length of a recording into 1 to 60 seconds', () => {
    const recorded = { uri: 'a', mime: 'audio/mp4', extension: 'm4a', ms: 0 };
    const seconds = [400, 1600, 60_900].map((ms) => voiceDraft(recorded, ms).payload.seconds);
    expect(seconds).toEqual([1, 2, 60]);
  });

  it('says what is on its way', () => {
    const video = mediaDraft(item({ kind: 'video' })) as Draft;
    expect(labelOf(video)).toBe('Sending video… this can take a minute');
    expect(labelOf(video, 1, 5)).toBe('Sending 2 of 5… this can take a minute');
    expect(labelOf(documentDraft(file('a.pdf')) as Draft)).toBe('Sending document…');
  });

  it('tells all that went wrong, and counts the long videos', () => {
    expect(together([TOO_LONG, NO_INTERNET, TOO_LONG, NO_INTERNET])).toBe(
      `Videos can be up to 3 minutes long. 2 videos were skipped.\n${NO_INTERNET}`,
    );
  });
});

describe('sending', () => {
  const failed = (error: unknown) => ({ type: 'failed', error }) as const;
  const offline = failed(new Error('Network request failed'));

  it('tries four times with growing pauses while the network fails', () => {
    const seen: string[] = [];
    let state: Sending = begun('Sending picture…');
    while (state.phase === 'trying' || state.phase === 'waiting') {
      seen.push(state.phase === 'waiting' ? `${state.ms}` : state.progress);
      state = next(state, state.phase === 'waiting' ? { type: 'waited' } : offline);
    }
    const again = 'Waiting for internet…';
    expect(seen).toEqual(['Sending picture…', '1500', again, '3000', again, '4500', again]);
    expect(state).toEqual({ phase: 'failed', notice: NO_INTERNET });
  });

  it.each([
    ['its own words', new Spoken('Only admins can send.'), 'Not sent. Only admins can send.'],
    ['nothing of the program', new TypeError('x is undefined'), 'Not sent. Something went wrong. Try again.'],
    [
      'a plain sentence',
      { message: 'slow down', code: 'P0001' },
      'Not sent. You are sending too fast. Wait a moment and try again.',
    ],
  ])('gives up at once on a refusal, with %s', (_, error, notice) =>
    expect(next(begun(''), failed(error))).toEqual({ phase: 'failed', notice }),
  );
});
