import { type Draft, voiceDraft } from '#/social/composer/draft';
import { useRecording } from '#/social/composer/useRecording';
import { MAX_SECONDS } from '#/social/message';

interface Needs {
  say(text: string): void;
  onRecorded(draft: Draft): void;
  /** The conversation was left with a recording under way. */
  onLeft(draft: Draft): void;
}

/** Records a voice note. `elapsed` is null while none is being recorded. */
export const useVoiceNote = ({ say, onRecorded, onLeft }: Needs) =>
  useRecording({
    say,
    onRecorded: (recorded, ms) => onRecorded(voiceDraft(recorded, ms)),
    onLeft: (recorded, ms) => onLeft(voiceDraft(recorded, ms)),
    maxMs: MAX_SECONDS * 1000,
    refused: 'Allow the microphone for Halvo Orvane in your phone settings to send voice notes.',
    dead: 'The microphone could not start. Try again.',
    lost: 'The recording failed, so it was not sent. Record it again.',
  });
