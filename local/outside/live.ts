import { randomBytes } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { fileURLToPath } from 'node:url';
import { type WebSocket, WebSocketServer } from 'ws';
import { answerOffline, type Message } from '../../supabase/functions/assistant/offline/answer.ts';
import { type Library, libraryOf } from '../../supabase/functions/assistant/offline/knowledge.ts';
import { halves, plain } from '../../supabase/functions/assistant/speech.ts';
import type { Host } from '../host.ts';
import { hearHere, speakHere } from './speech.ts';

const PATH = '/live';
const KNOWLEDGE = fileURLToPath(
  new URL('../../.local/buckets/bibles/offline/knowledge.json', import.meta.url),
);
/** Loudness above which a tenth of a second counts as speech, and how many quiet ones end a turn. */
const LOUD = 0.015;
const QUIET = 8;

const passes = new WeakMap<Host, Set<string>>();

/** One pass, for one call. */
export function livePass(host: Host): Response {
  const name = randomBytes(24).toString('base64url');
  const known = passes.get(host) ?? new Set();
  passes.set(host, known.add(name));
  return Response.json({ name });
}

/** What `assistant` needs to find this machine's live service, unless a real one is set. */
export const liveSettings = (host: Host): Record<string, string> =>
  host.settings.LIVE_URL
    ? {}
    : {
        LIVE_URL: `${host.url.replace(/^http/, 'ws')}${PATH}`,
        LIVE_TOKENS: `${host.url}/outside/live`,
        LIVE_KEY: 'this-machine',
      };

let reading: Promise<Library> | undefined;
const read = () => {
  reading ??= readFile(KNOWLEDGE, 'utf8').then((text) => libraryOf(JSON.parse(text)));
  return reading;
};

/** The samples of a WAV file, and how many make a second. */
function samplesOf(wav: Buffer): { rate: number; pcm: Buffer } {
  let at = 12;
  let rate = 24_000;
  while (at + 8 <= wav.length) {
    const [id, size] = [wav.toString('latin1', at, at + 4), wav.readUInt32LE(at + 4)];
    if (id === 'fmt ') rate = wav.readUInt32LE(at + 12);
    if (id === 'data') return { rate, pcm: wav.subarray(at + 8, Math.min(wav.length, at + 8 + size)) };
    at += 8 + size + (size % 2);
  }
  return { rate, pcm: wav.subarray(44) };
}

function wavOf(pcm: Buffer): Buffer {
  const head = Buffer.alloc(44);
  head.write('RIFF', 0, 'latin1');
  head.writeUInt32LE(36 + pcm.length, 4);
  head.write('WAVEfmt ', 8, 'latin1');
  for (const [value, at] of [
    [16, 16],
    [16_000, 24],
    [32_000, 28],
  ] as const)
    head.writeUInt32LE(value, at);
  for (const [value, at] of [
    [1, 20],
    [1, 22],
    [2, 32],
    [16, 34],
  ] as const)
    head.writeUInt16LE(value, at);
  head.write('data', 36, 'latin1');
  head.writeUInt32LE(pcm.length, 40);
  return Buffer.concat([head, pcm]);
}

function loudness(pcm: Buffer): number {
  let sum = 0;
  for (let at = 0; at + 1 < pcm.length; at += 2) sum += (pcm.readInt16LE(at) / 32_768) ** 2;
  return Math.sqrt(sum / Math.max(1, pcm.length / 2));
}

/** One caller: speech is gathered until a pause, then answered with what the offline assistant finds. */
function talk(socket: WebSocket) {
  const said: Message[] = [];
  let heard: Buffer[] = [];
  let quiet = 0;
  /** Which answer is being given; a newer one, or the caller's voice, ends it. */
  let turn = 0;
  const send = (content: object) => socket.send(JSON.stringify({ serverContent: content }));

  async function answer(recording: Buffer) {
    turn += 1;
    const mine = turn;
    const words = await hearHere(wavOf(recording));
    if (words === '' || mine !== turn) return;
    if (words) {
      send({ inputTranscription: { text: words } });
      said.push({ role: 'user', text: words });
    }
    const reply = words
      ? halves(plain(answerOffline(await read(), said)))[0]
      : 'I can hear that you speak, but this machine has no program that understands it.';
    said.push({ role: 'model', text: reply });
    const wav = await speakHere(reply);
    if (mine !== turn) return;
    send({ outputTranscription: { text: reply } });
    if (wav) {
      const { rate, pcm } = samplesOf(Buffer.from(wav));
      const piece = rate / 5;
      for (let at = 0; at < pcm.length && mine === turn; at += piece * 2) {
        const data = pcm.subarray(at, at + piece * 2).toString('base64');
        send({ modelTurn: { parts: [{ inlineData: { data, mimeType: `audio/pcm;rate=${rate}` } }] } });
      }
    }
    send({ turnComplete: true });
  }

  const end = () => {
    const recording = Buffer.concat(heard);
    heard = [];
    quiet = 0;
    // Shorter than half a second is a cough.
    if (recording.length > 16_000) answer(recording).catch(() => socket.close());
  };

  return (message: { audio?: { data?: string }; audioStreamEnd?: true }) => {
    if (message.audioStreamEnd) return end();
    const pcm = Buffer.from(message.audio?.data ?? '', 'base64');
    const loud = loudness(pcm) > LOUD;
    if (!loud && !heard.length) return;
    heard.push(pcm);
    quiet = loud ? 0 : quiet + 1;
    if (quiet >= QUIET) end();
  };
}

/** Plays the realtime speech service, with the few messages that the app knows. */
export function startLive(host: Host, server: Server): { close(): void } {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 200_000 });
  const upgrade = (request: IncomingMessage, stream: Duplex, head: Buffer) => {
    const url = new URL(request.url ?? '/', host.url);
    if (url.pathname !== PATH) return;
    stream.on('error', () => stream.destroy());
    if (!passes.get(host)?.delete(url.searchParams.get('access_token') ?? '')) {
      stream.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n');
      return;
    }
    sockets.handleUpgrade(request, stream, head, (socket) => {
      const hear = talk(socket);
      socket.on('error', () => socket.terminate());
      socket.on('message', (text) => {
        try {
          const message = JSON.parse(String(text));
          if (message.setup) socket.send(JSON.stringify({ setupComplete: {} }));
          else if (message.realtimeInput) hear(message.realtimeInput);
        } catch {
          socket.close();
        }
      });
    });
  };
  server.on('upgrade', upgrade);
  return {
    close() {
      server.off('upgrade', upgrade);
      for (const socket of sockets.clients) socket.terminate();
      sockets.close();
    },
  };
}
