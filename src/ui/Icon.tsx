import { type ColorValue, type StyleProp, StyleSheet, type TextStyle } from "react-native";
import Svg, { Circle, G, Path } from "react-native-svg";
import { withUniwind } from "uniwind";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { GLYPH_SHAPES, type GlyphName, type GlyphShape } from "./artwork/glyph-shapes";
import { cn } from "./cn";
import { FILLED_GLYPH_BY_NAME, type IconName, OUTLINED_GLYPH_BY_NAME } from "./icon-names";

const Canvas = withUniwind(Svg);

export interface IconProps {
  /** An icon by its name in the app … */
  n?: IconName;
  /** … or by the glyph's own name. */
  glyph?: GlyphName;
  /** Width and height in points. */
  s: number;
  filled?: boolean;
  /** A text colour class colours the icon. */
  className?: string;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
  /** For arrows and carets that point along the reading direction. */
  mirrorInRtl?: boolean;
}

const MIRROR = "matrix(-1 0 0 1 24 0)";

function glyphFor(name: IconName, filled = false): GlyphName {
  return (filled && FILLED_GLYPH_BY_NAME[name]) || OUTLINED_GLYPH_BY_NAME[name];
}

const drawShape = (shape: GlyphShape, index: number) =>
  shape.type === "path" ? (
    <Path key={index} d={shape.d} fill="currentColor" fillOpacity={shape.opacity} />
  ) : (
    <Circle
      key={index}
      cx={shape.cx}
      cy={shape.cy}
      r={shape.r}
      fill="currentColor"
      fillOpacity={shape.opacity}
    />
  );

export function Icon({ n, glyph, s, filled, className, color, style, mirrorInRtl }: IconProps) {
  const shown = glyph ?? (n && glyphFor(n, filled));
  const shapes = shown && GLYPH_SHAPES[shown];
  if (!shapes) return null;
  return (
    <Canvas
      width={s}
      height={s}
      viewBox="0 0 24 24"
      pointerEvents="none"
      className={cn("text-ink", className)}
      style={StyleSheet.flatten([color !== undefined && { color }, style])}
    >
      {mirrorInRtl && isRtlLayout ? <G transform={MIRROR}>{shapes.map(drawShape)}</G> : shapes.map(drawShape)}
    </Canvas>
  );
}
