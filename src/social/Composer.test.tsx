// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LayerHost } from '#/core/Layer';
import { Spoken } from '#/platform/errors';
import { Composer } from '#/social/Composer';
import type { MessagePayload } from '#/social/message';

const phone = vi.hoisted(() => ({
  picked: [] as object[],
  refused: '',
  ms: 0,
  limit: () => {},
  recorded: { uri: 'blob:a', mime: 'audio/mp4', extension: 'm4a', ms: 0 } as object | null,
  cancelled: 0,
}));
vi.mock('#/core/uploads', () => ({
  objectPath: (_: string, extension: string) => `new.${extension}`,
  publicUrl: () => null,
  avatarUrl: () => null,
  upload: async (_: string, path: string, uri: string) => {
    if (uri === phone.refused) throw new Spoken('Too big.');
    return path;
  },
}));
vi.mock('#/platform/photos', () => ({
  pickPhotos: async () => phone.picked,
  resizePhoto: async (uri: string) => ({ uri, width: 1600, height: 900 }),
}));
vi.mock('#/platform/recorder', () => ({
  micPermission: async () => true,
  startRecording: async ({ onLimit }: { onLimit(): void }) => {
    phone.limit = onLimit;
    return {
      elapsed: () => phone.ms,
      stop: async () => phone.recorded,
      cancel: async () => void phone.cancelled++,
    };
  },
}));

let sent: MessagePayload[];
let notice: string;
let send: (payload: MessagePayload) => Promise<unknown>;
const settle = () => act(() => new Promise((done) => setTimeout(done, 30)));
const tap = async (label: string) => {
  fireEvent.click(screen.getByLabelText(label));
  await settle();
};

function open(replyTo?: { id: string }, room = `dm:${Math.random()}`) {
  const cancelled = vi.fn();
  render(
    <>
      <Composer
        userId="me"
        room={room}
        onSend={(payload) => send(payload)}
        onNotice={(text) => {
          notice = text;
        }}
        replyTo={replyTo}
        onCancelReply={cancelled}
      />
      <LayerHost />
    </>,
  );
  return cancelled;
}
const field = () => screen.getByLabelText<HTMLTextAreaElement>('Message');
const type = (value: string) => fireEvent.change(field(), { target: { value } });

beforeEach(() => {
  sent = [];
  notice = '';
  send = async (payload) => void sent.push(payload);
  Object.assign(phone, {
    refused: '',
    cancelled: 0,
    recorded: { uri: 'blob:a', mime: 'audio/mp4', extension: 'm4a' },
  });
});
afterEach(cleanup);

it('sends texts at once, and gives back what was refused with its reply', async () => {
  const cancelled = open({ id: 'm1' });
  type('  Amen  ');
  await tap('Send message');
  expect(sent).toEqual([{ kind: 'text', body: 'Amen', reply_to: 'm1' }]);
  expect(cancelled).toHaveBeenCalledOnce();
  expect(field().value).toBe('');

  let refuse = (_: Error) => {};
  send = () => new Promise<void>((_, fail) => (refuse = fail));
  type('One');
  await tap('Send message');
  send = async (payload) => void sent.push(payload);
  type('Two');
  await tap('Send message');
  expect([sent.length, field().value]).toEqual([2, '']);
  type('Three');
  refuse(new Spoken('Only admins can send.'));
  await settle();
  expect([field().value, notice]).toEqual(['One\nThree', 'Not sent. Only admins can send.']);
  expect(screen.getByText('Replying to message')).toBeTruthy();
});

it('keeps what one item of a pick came to grief on, and sends it again', async () => {
  const cancelled = open({ id: 'm1' });
  phone.picked = [
    { uri: 'blob:long', kind: 'video', seconds: 200, size: 1 },
    { uri: 'blob:bad', kind: 'photo' },
    { uri: 'blob:good', kind: 'photo' },
  ];
  phone.refused = 'blob:bad';
  await tap('Take a picture');
  // The reply goes with the first item, which was skipped.
  expect(sent).toMatchObject([{ kind: 'image', media_path: 'new.jpg', media_w: 1600, media_h: 900 }]);
  expect(cancelled).toHaveBeenCalled();
  expect(notice).toBe('Videos can be up to 3 minutes long. One video was skipped.\nNot sent. Too big.');
  expect(screen.getByText('Picture not sent')).toBeTruthy();

  phone.refused = '';
  let arrive = () => {};
  send = (payload) => new Promise<void>((done) => (arrive = done)).then(() => void sent.push(payload));
  fireEvent.click(screen.getByText('Send again'));
  await settle();
  // On its way once more, it can't be deleted as not sent.
  expect(screen.queryByText('Picture not sent')).toBeNull();
  arrive();
  await settle();
  expect(sent).toHaveLength(2);
  expect([notice, screen.queryByText('Picture not sent')]).toEqual(['', null]);
});

it('ends a recording once, whoever ends it', async () => {
  open();
  await tap('Record a voice note');
  phone.ms = 60_020;
  fireEvent.click(screen.getByLabelText('Send voice note'));
  phone.limit();
  await settle();
  expect(sent).toMatchObject([{ kind: 'voice', seconds: 60, audio_path: 'new.m4a' }]);

  await tap('Record a voice note');
  await tap('Delete this recording');
  expect([sent.length, phone.cancelled]).toEqual([1, 1]);

  phone.recorded = null;
  await tap('Record a voice note');
  await tap('Send voice note');
  expect(notice).toContain('recording failed');
});

it('keeps the recording of a member who leaves', async () => {
  const room = 'dm:left';
  const composer = (
    <Composer userId="me" room={room} onSend={async () => {}} onNotice={() => {}} onCancelReply={() => {}} />
  );
  const { unmount } = render(composer);
  await tap('Record a voice note');
  unmount();
  await settle();
  render(composer);
  expect(screen.getByText('Voice note not sent')).toBeTruthy();
});

it('says so when a sticker was not sent', async () => {
  open();
  send = async () => Promise.reject(new Spoken('Only admins can send.'));
  await tap('Stickers');
  await tap('Send sticker AMEN!');
  expect(notice).toBe('Not sent. Only admins can send.');
});

it('keeps half a message while the member looks elsewhere', async () => {
  open(undefined, 'dm:joan');
  type('Tell your kettle');
  cleanup();
  open(undefined, 'dm:esther');
  expect(field().value).toBe('');
  cleanup();
  open(undefined, 'dm:joan');
  expect(field().value).toBe('Tell your kettle');
});

it('takes the second of two quick taps on send for what it is', async () => {
  open();
  type('Amen');
  await tap('Send message');
  await tap('Record a voice note');
  expect(sent).toHaveLength(1);
  expect(screen.queryByLabelText('Send voice note')).toBeNull();
});
