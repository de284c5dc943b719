import { deflateSync } from 'node:zlib';

const SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);

function checksum(bytes: Buffer): number {
  let sum = ~0;
  for (const byte of bytes) {
    sum ^= byte;
    for (let bit = 0; bit < 8; bit++) sum = (sum >>> 1) ^ (sum & 1 ? 0xedb88320 : 0);
  }
  return ~sum >>> 0;
}

function word(value: number): Buffer {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return bytes;
}

function chunk(type: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(type), data]);
  return Buffer.concat([word(data.length), content, word(checksum(content))]);
}

/** A square picture; a colour is its red, green, blue and opacity, from 0 to 255. */
export function png(side: number, colorAt: (x: number, y: number) => number[]): Buffer {
  // Each row begins with the number of its filter: none.
  const rowLength = 1 + 4 * side;
  const rows = Buffer.alloc(side * rowLength);
  for (let y = 0; y < side; y++)
    for (let x = 0; x < side; x++) rows.set(colorAt(x, y), y * rowLength + 1 + 4 * x);
  return Buffer.concat([
    SIGNATURE,
    chunk('IHDR', Buffer.concat([word(side), word(side), Buffer.from([8, 6, 0, 0, 0])])),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}
