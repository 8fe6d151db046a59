import Svg, { Path, Rect } from "react-native-svg";
import { encode } from "uqr";
import { semanticColor } from "./theme/tokens";

interface QrCodeProps {
  text: string;
  size: number;
}

/** The quiet zone that cameras need around the code, in modules. */
const MARGIN = 4;

/** All dark modules as one path, in which neighbours in a row are merged. */
function shapeOf(rows: readonly (readonly boolean[])[]): string {
  const pieces: string[] = [];
  for (const [y, row] of rows.entries()) {
    for (let x = 0; x < row.length; x++) {
      if (!row[x]) continue;
      const from = x;
      while (row[x + 1]) x++;
      const length = x + 1 - from;
      pieces.push(`M${from} ${y}h${length}v1h-${length}z`);
    }
  }
  return pieces.join("");
}

/** A QR code. It is dark on light in the dark scheme, too: some cameras can't read an inverted one. */
export function QrCode({ text, size }: QrCodeProps) {
  const { data, size: squares } = encode(text, { ecc: "M", border: MARGIN });
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${squares} ${squares}`}>
      <Rect width={squares} height={squares} fill={semanticColor("surface")} />
      <Path d={shapeOf(data)} fill={semanticColor("ink")} />
    </Svg>
  );
}
