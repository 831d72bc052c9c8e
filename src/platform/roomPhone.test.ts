import { expect, test, vi } from 'vitest';
import { startSound, stopSound } from '#/platform/roomDevice.tsx';

const phone = vi.hoisted(() => ({ sounds: false, reasons: 0 }));
const ways = vi.hoisted(() => ({ known: ['speaker', 'earpiece'], preferred: [] as string[], heard: '' }));
vi.mock('#/platform/device', () => ({
  hasTurbo: () => true,
  lazy: () => () => ({
    AudioSession: {
      configureAudio: async ({ android }: { android: { preferredOutputList: string[] } }) => {
        ways.preferred = android.preferredOutputList;
      },
      getAudioOutputs: async () => (phone.sounds ? ways.known : []),
      selectAudioOutput: async (output: string) => {
        if (phone.sounds && ways.known.includes(output)) ways.heard = output;
      },
      startAudioSession: async () => {
        // The package looks at what is preferred only when no session runs.
        if (!phone.sounds) ways.heard = ways.preferred.find((one) => ways.known.includes(one))!;
        phone.sounds = true;
      },
      stopAudioSession: async () => {
        phone.sounds = false;
      },
    },
  }),
}));
vi.mock('#/platform/recorder', () => ({ micPermission: async () => true }));
vi.mock('#/platform/staying', () => ({
  stay() {
    phone.reasons += 1;
    return () => {
      phone.reasons -= 1;
    };
  },
}));
vi.mock('react-native', async (actual) => ({
  ...(await actual<object>()),
  PermissionsAndroid: { PERMISSIONS: {}, request: async () => 'granted' },
}));

test.each([
  { worn: [], call: 'earpiece', meeting: 'speaker' },
  { worn: ['bluetooth'], call: 'bluetooth', meeting: 'bluetooth' },
])('a call on the $call leaves a meeting its sound, and nothing behind', async ({ worn, call, meeting }) => {
  ways.known = [...worn, 'speaker', 'earpiece'];
  await startSound('meeting');
  await startSound('voice');
  expect(ways.heard).toBe(call);
  await stopSound('voice');
  expect(ways.heard).toBe(meeting);
  expect(phone.sounds).toBe(true);
  expect(phone.reasons).toBeGreaterThan(0);
  await stopSound('meeting');
  expect(phone).toEqual({ sounds: false, reasons: 0 });
});
