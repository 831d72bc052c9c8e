import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { exportPKCS8, generateKeyPair } from 'jose';

/** What one phone has heard of. */
interface Phone {
  notices: number;
  /** How many of them made a sound. */
  rings: number;
}

export interface TestPush {
  /** How long an answer takes, in ms. */
  delay: number;
  phones: Map<string, Phone>;
  /** What server functions need to find it. */
  settings: Record<string, string>;
  /** Resolves as soon as so many phones have heard something. */
  reached(phones: number): Promise<void>;
  close(): Promise<void>;
}

/**
 * Plays the push service, and counts for each phone. Half of the phones hear before the time that an answer takes, and
 * half after it: these hear nothing when whoever sent has gone meanwhile.
 */
export async function testPush(): Promise<TestPush> {
  const phones = new Map<string, Phone>();
  const tell = (token: string, channel: string) => {
    const phone = phones.get(token) ?? { notices: 0, rings: 0 };
    phone.notices += 1;
    if (channel !== 'no_sound') phone.rings += 1;
    phones.set(token, phone);
  };
  const server = createServer(async (request, response) => {
    let body = '';
    for await (const piece of request) body += piece;
    if (request.url === '/token') return response.end('{"access_token":"pass","expires_in":3600}');
    const { token, android } = JSON.parse(body).message;
    const early = token.charCodeAt(token.length - 1) % 2 === 0;
    if (early) tell(token, android.notification.channel_id);
    await pause(service.delay);
    if (response.destroyed) return;
    if (!early) tell(token, android.notification.channel_id);
    response.end('{"name":"sent"}');
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const { privateKey } = await generateKeyPair('RS256', { extractable: true });
  const account = {
    project_id: 'test',
    client_email: url,
    private_key: await exportPKCS8(privateKey),
    token_uri: `${url}/token`,
  };
  const service: TestPush = {
    delay: 30,
    phones,
    settings: { PUSH_URL: url, PUSH_ACCOUNT: JSON.stringify(account) },
    async reached(count) {
      while (phones.size < count) await pause(5);
    },
    async close() {
      server.closeAllConnections();
      server.close();
    },
  };
  return service;
}
