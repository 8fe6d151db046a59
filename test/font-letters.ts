import { readFileSync } from "node:fs";

interface Reach {
  readonly highest: number;
  readonly lowest: number;
}

/** What a font file says of its letters, in shares of their size. */
export interface FontLetters {
  readonly ascent: number;
  readonly descent: number;
  /** How far a letter reaches above the line it stands on, and below it. Nothing for one without a shape. */
  readonly reachOf: (letter: string) => Reach | undefined;
}

/** Reads a TrueType file: its header, its table of letters (format 4) and the box round each shape. */
export function readFontLetters(path: string): FontLetters {
  const file = readFileSync(path);
  const u16 = (at: number) => file.readUInt16BE(at);
  const i16 = (at: number) => file.readInt16BE(at);
  const u32 = (at: number) => file.readUInt32BE(at);
  const tables = new Map(
    Array.from({ length: u16(4) }, (_, index) => {
      const entry = 12 + 16 * index;
      return [file.toString("latin1", entry, entry + 4), u32(entry + 8)] as const;
    }),
  );
  const table = (name: string) => tables.get(name) ?? 0;
  const unitsPerSize = u16(table("head") + 18);
  const shapeAt = (glyph: number) =>
    table("glyf") +
    (i16(table("head") + 50) ? u32(table("loca") + 4 * glyph) : 2 * u16(table("loca") + 2 * glyph));

  const letterTable = Array.from(
    { length: u16(table("cmap") + 2) },
    (_, index) => table("cmap") + u32(table("cmap") + 8 + 8 * index),
  ).find((at) => u16(at) === 4);
  if (letterTable === undefined) throw new Error(`${path} has no table of letters in format 4`);

  const glyphOf = (code: number): number => {
    const width = u16(letterTable + 6);
    for (let end = letterTable + 14; end < letterTable + 14 + width; end += 2) {
      if (code > u16(end)) continue;
      const start = end + width + 2;
      if (code < u16(start)) return 0;
      const offset = start + 2 * width;
      const glyph = u16(offset) ? u16(offset + u16(offset) + 2 * (code - u16(start))) : code;
      return glyph && (glyph + i16(start + width)) & 0xffff;
    }
    return 0;
  };

  return {
    ascent: i16(table("hhea") + 4) / unitsPerSize,
    descent: -i16(table("hhea") + 6) / unitsPerSize,
    reachOf: (letter) => {
      const glyph = glyphOf(letter.codePointAt(0) ?? 0);
      const shape = shapeAt(glyph);
      if (glyph === 0 || shape === shapeAt(glyph + 1)) return undefined;
      return { highest: i16(shape + 8) / unitsPerSize, lowest: -i16(shape + 4) / unitsPerSize };
    },
  };
}
