/** The bytes of a film, in memory or in a file. */
interface Film {
  size: number;
  read(at: number, length: number): Uint8Array;
  write(at: number, bytes: Uint8Array): void;
}

/**
 * Phones write into a film where and with what it was made. Empties those parts, and names them as free room, so that
 * pictures and sound stay where the film says they are. Reads only how each part begins; a film of another form stays as it is.
 */
export function forgetPlace({ size, read, write }: Film): void {
  for (let at = 0; at + 16 <= size; ) {
    const start = read(at, 16);
    const numbers = new DataView(start.buffer, start.byteOffset);
    const name = String.fromCharCode(...start.subarray(4, 8));
    let [head, length] = [8, numbers.getUint32(0)];
    // So long that its length stands behind its name.
    if (length === 1) [head, length] = [16, numbers.getUint32(8) * 2 ** 32 + numbers.getUint32(12)];
    if (length < head || at + length > size) return;
    if (name === 'udta' || name === 'meta') {
      write(at + head, new Uint8Array(length - head));
      write(
        at + 4,
        Uint8Array.from('free', (letter) => letter.charCodeAt(0)),
      );
    }
    // These hold other parts: the film, and each of its tracks.
    at += name === 'moov' || name === 'trak' ? head : length;
  }
}
