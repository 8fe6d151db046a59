import Svg, { Circle, Path } from "react-native-svg";
import { withUniwind } from "uniwind";
import {
  MARK_DOT_RADIUS,
  MARK_GRIN_POINTS,
  MARK_LEFT_EYE,
  MARK_RIGHT_EYE,
  MARK_STROKE_WIDTH,
  markPath,
} from "../artwork/mark";
import { useAppTheme } from "../theme/ThemeProvider";
import { semanticColor } from "../theme/tokens";
import { type BrandTone, brandToneClass } from "./brand-tones";

const Canvas = withUniwind(Svg);

const GRIN = markPath(MARK_GRIN_POINTS);
const SMALLEST = 24;

/** The face, in `color` or in the text colour of a class. */
export function MarkSvg({
  size,
  color,
  className = "",
}: {
  size: number;
  color?: string;
  className?: string;
}) {
  return (
    <Canvas
      width={size}
      height={size}
      viewBox="0 0 100 100"
      aria-hidden
      className={className}
      {...(color !== undefined && { color })}
    >
      {[MARK_LEFT_EYE, MARK_RIGHT_EYE].map(([x, y]) => (
        <Circle key={x} cx={x} cy={y} r={MARK_DOT_RADIUS} fill="currentColor" />
      ))}
      <Path
        d={GRIN}
        stroke="currentColor"
        strokeWidth={MARK_STROKE_WIDTH}
        strokeLinecap="round"
        fill="none"
      />
    </Canvas>
  );
}

export function BrandMark({ size = 56, tone = "brand" }: { size?: number; tone?: BrandTone }) {
  const { isDark } = useAppTheme();
  const shown = Math.max(size, SMALLEST);
  return tone === "on-brand" || tone === "mono" ? (
    <MarkSvg size={shown} className={brandToneClass(tone)} />
  ) : (
    <MarkSvg size={shown} color={semanticColor("brand-mark", isDark)} />
  );
}
