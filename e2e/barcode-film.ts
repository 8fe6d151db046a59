import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { scratchFolder } from "../scripts/lib/run.mjs";

const WIDTH = 640;
const HEIGHT = 480;
const MODULE = 4;
const [BLACK, WHITE, NO_COLOUR] = [16, 235, 128];

const LEFT = "0001101 0011001 0010011 0111101 0100011 0110001 0101111 0111011 0110111 0001011".split(" ");
// The first digit has no bars of its own: it determines which of the next six are encoded the other way.
const TURNED = "000000 001011 001101 001110 010011 011001 011100 010101 010110 011010".split(" ");

const inverted = (bars: string) => [...bars].map((bar) => (bar === "1" ? "0" : "1")).join("");
const right = (digit: number) => inverted(LEFT[digit] ?? "");
const turned = (digit: number) => [...right(digit)].reverse().join("");

/** The bars of a product's thirteen digits, dark ones as 1. */
function barsOf(code: string): string {
  const [first = 0, ...digits] = [...code].map(Number);
  const before = digits
    .slice(0, 6)
    .map((digit, at) => (TURNED[first]?.[at] === "1" ? turned(digit) : LEFT[digit]));
  return ["101", ...before, "01010", ...digits.slice(6).map(right), "101"].join("");
}

/** A video for the browser's fake camera that shows a product's barcode. */
export function barcodeFilm(code: string): string {
  const bars = barsOf(code);
  const margin = Math.floor((WIDTH - bars.length * MODULE) / 2);
  const luma = Buffer.alloc(WIDTH * HEIGHT, WHITE);
  for (let y = 140; y < 340; y++) {
    for (let x = 0; x < bars.length * MODULE; x++) {
      if (bars[Math.floor(x / MODULE)] === "1") luma[y * WIDTH + margin + x] = BLACK;
    }
  }
  const frame = Buffer.concat([Buffer.from("FRAME\n"), luma, Buffer.alloc((WIDTH * HEIGHT) / 2, NO_COLOUR)]);
  const file = join(scratchFolder("film"), `${code}.y4m`);
  writeFileSync(
    file,
    Buffer.concat([Buffer.from(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420\n`), frame, frame]),
  );
  return file;
}
