/** One message of the socket, in the second version of its protocol. */
export interface Frame {
  joinRef: string | null;
  ref: string | null;
  topic: string;
  event: string;
  payload: Record<string, unknown>;
}

/** What one client sends to the others of its topic. The body travels on as it came, unread. */
export interface Cast {
  event: string;
  body: Uint8Array;
  isJson: boolean;
}

export type Received = Frame & { cast?: Cast };

const castToServer = 3;
const castToClient = 4;
const record = (value: unknown) =>
  typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {};
const reference = (value: unknown) => (typeof value === 'string' ? value : null);

/** Null for anything that is no message of this protocol. */
export function readFrame(data: Buffer, isBinary: boolean): Received | null {
  return isBinary ? readCast(data) : readText(data.toString());
}

function readText(text: string): Received | null {
  let parts: unknown;
  try {
    parts = JSON.parse(text);
  } catch {
    return null;
  }
  if (!Array.isArray(parts) || typeof parts[2] !== 'string' || typeof parts[3] !== 'string') return null;
  const payload = record(parts[4]);
  const frame = {
    joinRef: reference(parts[0]),
    ref: reference(parts[1]),
    topic: parts[2],
    event: parts[3],
    payload,
  };
  if (frame.event !== 'broadcast' || typeof payload.event !== 'string') return frame;
  const body = Buffer.from(JSON.stringify(payload.payload ?? {}));
  return { ...frame, cast: { event: payload.event, body, isJson: true } };
}

// A byte each: kind, lengths of the five texts, form of the body; then the texts and the body.
function readCast(data: Buffer): Received | null {
  if (data.length < 7 || data[0] !== castToServer) return null;
  let at = 7;
  const [joinRef, ref, topic, event] = [...data.subarray(1, 6)].map((length) => {
    at += length;
    return data.toString('latin1', at - length, at);
  }) as [string, string, string, string, string];
  if (at > data.length) return null;
  return {
    joinRef: joinRef || null,
    ref: ref || null,
    topic,
    event: 'broadcast',
    payload: {},
    cast: { event, body: data.subarray(at), isJson: data[6] === 1 },
  };
}

export const writeFrame = ({ joinRef, ref, topic, event, payload }: Frame) =>
  JSON.stringify([joinRef, ref, topic, event, payload]);

export function writeCast(topic: string, { event, body, isJson }: Cast): Buffer {
  const texts = [Buffer.from(topic), Buffer.from(event)] as const;
  const head = [castToClient, texts[0].length, texts[1].length, 0, isJson ? 1 : 0];
  return Buffer.concat([Buffer.from(head), ...texts, body]);
}

/** The lengths in a broadcast have one byte each. */
export const fits = (text: string) => Buffer.byteLength(text) <= 255;
