import { inflateRawSync } from 'node:zlib';

const END = Buffer.from('PK\x05\x06', 'latin1');

/** The files of an archive by their names. */
export function unzip(zip: Buffer): Map<string, Buffer> {
  const files = new Map<string, Buffer>();
  const end = zip.lastIndexOf(END);
  let entry = zip.readUInt32LE(end + 16);
  for (let left = zip.readUInt16LE(end + 10); left > 0; left--) {
    const isPacked = zip.readUInt16LE(entry + 10) !== 0;
    const size = zip.readUInt32LE(entry + 20);
    const [name, extra, comment] = [28, 30, 32].map((at) => zip.readUInt16LE(entry + at)) as [
      number,
      number,
      number,
    ];
    // The file's own header repeats the name, with extra fields of another length.
    const header = zip.readUInt32LE(entry + 42);
    const start = header + 30 + zip.readUInt16LE(header + 26) + zip.readUInt16LE(header + 28);
    const data = zip.subarray(start, start + size);
    files.set(zip.toString('utf8', entry + 46, entry + 46 + name), isPacked ? inflateRawSync(data) : data);
    entry += 46 + name + extra + comment;
  }
  return files;
}
