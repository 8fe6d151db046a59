import { deflateSync } from "node:zlib";

const [WIDTH, HEIGHT] = [180, 240];

type Colour = readonly [number, number, number];
const SKIN: Colour = [214, 170, 140];

const isInside = (x: number, y: number, centreY: number, radiusX: number, radiusY: number) =>
  ((x - WIDTH / 2) / radiusX) ** 2 + ((y - centreY) / radiusY) ** 2 < 1;

/** A figure before a wall, in place of a photo of a real person. */
export function figurePicture(wall: Colour, shirt: Colour, breadth: number): string {
  // Each line of a PNG begins with the number of its filter, here none.
  const pixels = Buffer.alloc(HEIGHT * (1 + WIDTH * 3));
  for (let y = 0; y < HEIGHT; y += 1) {
    for (let x = 0; x < WIDTH; x += 1) {
      const isHead = isInside(x, y, 70, 24, 30);
      const colour = isHead ? SKIN : isInside(x, y, 200, breadth, 95) ? shirt : wall;
      pixels.set(colour, y * (1 + WIDTH * 3) + 1 + x * 3);
    }
  }
  return `data:image/png;base64,${png(pixels).toString("base64")}`;
}

function png(pixels: Buffer): Buffer {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(WIDTH, 0);
  header.writeUInt32BE(HEIGHT, 4);
  header.set([8, 2, 0, 0, 0], 8);
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Buffer.concat([
    signature,
    chunk("IHDR", header),
    chunk("IDAT", deflateSync(pixels)),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

function chunk(type: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(type), data]);
  const [length, sum] = [Buffer.alloc(4), Buffer.alloc(4)];
  length.writeUInt32BE(data.length);
  sum.writeUInt32BE(crc32(content));
  return Buffer.concat([length, content, sum]);
}

function crc32(data: Buffer): number {
  let sum = 0xffffffff;
  for (const byte of data) {
    sum ^= byte;
    for (let bit = 0; bit < 8; bit += 1) sum = sum & 1 ? (sum >>> 1) ^ 0xedb88320 : sum >>> 1;
  }
  return (sum ^ 0xffffffff) >>> 0;
}
