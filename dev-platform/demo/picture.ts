import { deflateSync } from "node:zlib";
import * as gifenc from "gifenc";

// Node puts the exports of this CommonJS package into `default`, jest doesn't.
const { GIFEncoder, applyPalette, quantize } = "GIFEncoder" in gifenc.default ? gifenc.default : gifenc;

/** The default width and height in pixels. */
const SIZE = 240;
const FRAME_MS = 90;

export type Colour = readonly [red: number, green: number, blue: number];

/** A line with round ends, in percent of the picture's width; without a length it is a dot. */
export type Line = {
  from: readonly [number, number];
  to: readonly [number, number];
  /** Half the line's width. */
  width: number;
  /** The same at its end, if it tapers. */
  endWidth?: number;
  colour: Colour;
};

/** Lines on a plain background; later ones cover earlier ones. */
export type Drawing = {
  wall: Colour;
  lines: readonly Line[];
  /** In pixels. */
  size?: { width: number; height: number };
};

type Canvas = { width: number; height: number; pixels: Uint8Array };

/** RGBA pixels. */
function canvasOf({ wall, lines, size = { width: SIZE, height: SIZE } }: Drawing): Canvas {
  const pixels = new Uint8Array(size.width * size.height * 4);
  pixels.set([...wall, 255]);
  for (let filled = 4; filled < pixels.length; filled *= 2) pixels.copyWithin(filled, 0, filled);
  const canvas = { ...size, pixels };
  for (const line of lines) draw(canvas, line);
  return canvas;
}

/** Only visits the pixels within reach of the line. */
function draw({ width, height, pixels }: Canvas, line: Line): void {
  const { from, to, width: start, endWidth: end = start, colour } = line;
  const pixel = 100 / width;
  const reach = Math.max(start, end);
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const squaredLength = dx * dx + dy * dy || 1;
  const first = (axis: 0 | 1) => Math.max(0, Math.floor((Math.min(from[axis], to[axis]) - reach) / pixel));
  const last = (axis: 0 | 1, size: number) =>
    Math.min(size - 1, Math.ceil((Math.max(from[axis], to[axis]) + reach) / pixel));
  const [lastColumn, lastRow] = [last(0, width), last(1, height)];
  for (let row = first(1); row <= lastRow; row += 1) {
    for (let column = first(0); column <= lastColumn; column += 1) {
      const [x, y] = [column * pixel - from[0], row * pixel - from[1]];
      const along = Math.min(1, Math.max(0, (x * dx + y * dy) / squaredLength));
      const radius = start + (end - start) * along;
      const share = Math.min(1, (radius - Math.hypot(x - along * dx, y - along * dy)) / pixel + 0.5);
      // Fewer shades at the edges make smaller files.
      const cover = Math.round(share * 4) / 4;
      if (cover <= 0) continue;
      const at = (row * width + column) * 4;
      colour.forEach((full, channel) => {
        const below = pixels[at + channel] ?? 0;
        pixels[at + channel] = below + (full - below) * cover;
      });
    }
  }
}

export const drawnPicture = (drawing: Drawing): Buffer => png(canvasOf(drawing));

/** A GIF that plays the frames forwards and then backwards. */
export function drawnAnimation(wall: Colour, frames: readonly (readonly Line[])[]): Buffer {
  const pictures = frames.map((lines) => canvasOf({ wall, lines }).pixels);
  const palette = quantize(pictures[0] ?? new Uint8Array(), 32);
  const drawn = pictures.map((pixels) => applyPalette(pixels, palette));
  const gif = GIFEncoder();
  for (const frame of [...drawn, ...drawn.slice(1, -1).reverse()]) {
    gif.writeFrame(frame, SIZE, SIZE, { palette, delay: FRAME_MS });
  }
  gif.finish();
  return Buffer.from(gif.bytes());
}

function png({ width, height, pixels }: Canvas): Buffer {
  // Each row of a PNG begins with the number of its filter, here none.
  const rows = Buffer.alloc(height * (1 + width * 4));
  for (let y = 0; y < height; y += 1) {
    rows.set(pixels.subarray(y * width * 4, (y + 1) * width * 4), y * (1 + width * 4) + 1);
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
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
