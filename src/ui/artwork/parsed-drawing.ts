import { type JsxAST, parse } from "react-native-svg";

const parsed = new Map<string, JsxAST | null>();

/** Parses an SVG text for `SvgAst`. Results are cached for the run. */
export function parsedDrawing(text: string): JsxAST | null {
  const known = parsed.get(text);
  if (known !== undefined) return known;
  const drawing = parse(text);
  parsed.set(text, drawing);
  return drawing;
}
