import { once } from 'node:events';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { type TestHost, testHost } from '../testHost.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
}, 60_000);
afterAll(() => host?.close());

test('a pass opens one live line, which gets ready', async () => {
  const pass = await (await fetch(`${host.url}/outside/live`, { method: 'POST' })).json();
  const address = `${host.url.replace('http', 'ws')}/live?access_token=${pass.name}`;
  const socket = new WebSocket(address);
  await once(socket, 'open');
  socket.send(JSON.stringify({ setup: {} }));
  const [frame] = await once(socket, 'message');
  expect(JSON.parse(String(frame))).toEqual({ setupComplete: {} });
  socket.close();
  const [refused] = await once(new WebSocket(address), 'error');
  expect(refused.message).toContain('401');
});
