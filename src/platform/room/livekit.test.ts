// @vitest-environment happy-dom
import { RemoteAudioTrack, type Room, RoomEvent } from 'livekit-client';
import { expect, test, vi } from 'vitest';
import { joinLivekit } from '#/platform/room/livekit';

const made = vi.hoisted(() => ({ room: null as Room | null }));
vi.mock('livekit-client', async (actual) => {
  const all = await actual<typeof import('livekit-client')>();
  class Still extends all.Room {
    override connect = async () => {
      made.room = this;
    };
  }
  return { ...all, Room: Still };
});
vi.mock('#/platform/roomDevice', () => ({ hear: () => () => {} }));

test('whoever unmutes in a meeting is not heard in a private call', () => {
  const meeting = joinLivekit({ url: 'wss://rooms.example', token: '', mic: false, cam: false } as never);
  meeting.listen(false);
  const sound = Object.assign(new EventTarget(), { kind: 'audio', enabled: true });
  const voice = new RemoteAudioTrack(sound as never, 'TR_1', {} as never);
  made.room!.emit(RoomEvent.TrackSubscribed, voice, {} as never, {} as never);
  voice.setMuted(true);
  voice.setMuted(false);
  expect(sound.enabled).toBe(false);
});
