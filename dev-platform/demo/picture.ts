import { deflateSync } from "node:zlib";
import * as gifenc from "gifenc";

// Node puts the exports of this CommonJS package into `default`, jest doesn't.
const { GIFEncoder, applyPalette, quantize } = "GIFEncoder" in gifenc.default ? gifenc.default : gifenc;

const SIZE = 240;
const FRAME_MS = 90;

export type Colour = readonly [red: number, green: number, blue: number];

/** A line with round ends, in hundredths of the picture; one without a length is a dot. */
export type Line = {
  from: readonly [number, number];
  to: readonly [number, number];
  width: number;
  colour: Colour;
};

function distance(x: number, y: number, { from, to }: Line): number {
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const along = ((x - from[0]) * dx + (y - from[1]) * dy) / (dx * dx + dy * dy || 1);
  const place = Math.min(1, Math.max(0, along));
  return Math.hypot(x - from[0] - place * dx, y - from[1] - place * dy);
}

/** RGBA pixels of the lines on a plain wall; later lines cover earlier ones. */
function pixelsOf(wall: Colour, lines: readonly Line[]): Uint8Array {
  const pixels = new Uint8Array(SIZE * SIZE * 4);
  const unit = 100 / SIZE;
  for (let y = 0; y < SIZE; y += 1) {
    for (let x = 0; x < SIZE; x += 1) {
      let colour = wall;
      for (const line of lines) {
        const cover = Math.min(
          1,
          Math.max(0, (line.width - distance(x * unit, y * unit, line)) / unit + 0.5),
        );
        if (cover > 0) colour = mixed(colour, line.colour, cover);
      }
      pixels.set([...colour, 255], (y * SIZE + x) * 4);
    }
  }
  return pixels;
}

export const drawnPicture = (wall: Colour, lines: readonly Line[]): Buffer => png(pixelsOf(wall, lines));

/** A GIF that plays the frames forwards and then backwards. */
export function drawnAnimation(wall: Colour, frames: readonly (readonly Line[])[]): Buffer {
  const pictures = frames.map((lines) => pixelsOf(wall, lines));
  const palette = quantize(pictures[0] ?? new Uint8Array(), 32);
  const drawn = pictures.map((pixels) => applyPalette(pixels, palette));
  const gif = GIFEncoder();
  for (const frame of [...drawn, ...drawn.slice(1, -1).reverse()]) {
    gif.writeFrame(frame, SIZE, SIZE, { palette, delay: FRAME_MS });
  }
  gif.finish();
  return Buffer.from(gif.bytes());
}

const mixed = (below: Colour, above: Colour, cover: number): Colour => [
  below[0] + (above[0] - below[0]) * cover,
  below[1] + (above[1] - below[1]) * cover,
  below[2] + (above[2] - below[2]) * cover,
];

const SKIN: Colour = [214, 170, 140];

/** A figure before a wall, in place of a photo of a real person. */
export function figurePicture(wall: Colour, shirt: Colour, breadth: number): string {
  const picture = drawnPicture(wall, [
    { from: [50, 60], to: [50, 120], width: breadth, colour: shirt },
    { from: [50, 24], to: [50, 28], width: 10, colour: SKIN },
  ]);
  return `data:image/png;base64,${picture.toString("base64")}`;
}

function png(pixels: Uint8Array): Buffer {
  // Each row of a PNG begins with the number of its filter, here none.
  const rows = Buffer.alloc(SIZE * (1 + SIZE * 4));
  for (let y = 0; y < SIZE; y += 1) {
    rows.set(pixels.subarray(y * SIZE * 4, (y + 1) * SIZE * 4), y * (1 + SIZE * 4) + 1);
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(SIZE, 0);
  header.writeUInt32BE(SIZE, 4);
  header.set([8, 6, 0, 0, 0], 8);
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Buffer.concat([
    signature,
    chunk("IHDR", header),
    chunk("IDAT", deflateSync(rows)),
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
