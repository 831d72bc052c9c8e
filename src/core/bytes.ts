const SLICE = 32_768;

/** One character a byte, built in slices: the engine takes a limited number of arguments, and a loop a byte is slow. */
function binary(bytes: Uint8Array): string {
  let text = '';
  for (let at = 0; at < bytes.length; at += SLICE) {
    text += String.fromCharCode.apply(null, bytes.subarray(at, at + SLICE) as unknown as number[]);
  }
  return text;
}

export const b64FromBytes = (bytes: Uint8Array): string => btoa(binary(bytes));

export function bytesFromB64(text: string): Uint8Array {
  const raw = atob(text);
  const bytes = new Uint8Array(raw.length);
  for (let at = 0; at < raw.length; at++) bytes[at] = raw.charCodeAt(at);
  return bytes;
}

/** Decodes UTF-8 without checking it; the phone's engine has no fast decoder of its own. */
export function utf8(bytes: Uint8Array): string {
  if (!bytes.some((byte) => byte > 127)) return binary(bytes);
  const tail = (at: number) => (bytes[at] ?? 0) & 63;
  let text = '';
  for (let at = 0; at < bytes.length; ) {
    const lead = bytes[at]!;
    if (lead < 128) {
      text += String.fromCharCode(lead);
      at += 1;
    } else if (lead < 224) {
      text += String.fromCharCode(((lead & 31) << 6) | tail(at + 1));
      at += 2;
    } else if (lead < 240) {
      text += String.fromCharCode(((lead & 15) << 12) | (tail(at + 1) << 6) | tail(at + 2));
      at += 3;
    } else {
      const code = (((lead & 7) << 18) | (tail(at + 1) << 12) | (tail(at + 2) << 6) | tail(at + 3)) - 65_536;
      text += String.fromCharCode(55_296 + (code >> 10), 56_320 + (code & 1023));
      at += 4;
    }
  }
  return text;
}

/** Sound samples (-1 to 1) as base64 text of 16-bit little-endian PCM. */
export function pcm16b64(samples: ArrayLike<number>): string {
  const bytes = new Uint8Array(samples.length * 2);
  for (let at = 0; at < samples.length; at++) {
    const sample = Math.max(-1, Math.min(1, samples[at]!));
    const value = Math.trunc(sample < 0 ? sample * 32_768 : sample * 32_767);
    bytes[at * 2] = value & 255;
    bytes[at * 2 + 1] = (value >> 8) & 255;
  }
  return b64FromBytes(bytes);
}

export function floatsFromPcm16(text: string): Float32Array<ArrayBuffer> {
  const bytes = bytesFromB64(text);
  const samples = new Float32Array(bytes.length >> 1);
  for (let at = 0; at < samples.length; at++) {
    const value = bytes[at * 2]! | (bytes[at * 2 + 1]! << 8);
    samples[at] = (value >= 32_768 ? value - 65_536 : value) / 32_768;
  }
  return samples;
}

/** The loudness of a frame, read from at most some 800 of its samples. */
export function rms(samples: ArrayLike<number>): number {
  const step = Math.max(1, Math.floor(samples.length / 400));
  let sum = 0;
  let read = 0;
  for (let at = 0; at < samples.length; at += step) {
    sum += samples[at]! ** 2;
    read += 1;
  }
  return Math.sqrt(sum / Math.max(1, read));
}
