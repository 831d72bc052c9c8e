import { expect, test, vi } from 'vitest';
import { startSound, stopSound } from '#/platform/roomDevice.tsx';

const phone = vi.hoisted(() => ({ sounds: false, reasons: 0 }));
vi.mock('#/platform/device', () => ({
  hasTurbo: () => true,
  lazy: () => () => ({
    AudioSession: {
      configureAudio: async () => {},
      startAudioSession: async () => {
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

test('a call during a meeting leaves the meeting its sound, and nothing behind', async () => {
  await startSound('meeting');
  await startSound('voice');
  await stopSound();
  expect(phone.sounds).toBe(true);
  expect(phone.reasons).toBeGreaterThan(0);
  await stopSound();
  expect(phone).toEqual({ sounds: false, reasons: 0 });
});
