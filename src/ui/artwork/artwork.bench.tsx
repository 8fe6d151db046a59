import { Image, View } from "react-native";
import Svg, { Circle, Path, SvgAst } from "react-native-svg";
import { useAppTheme } from "../theme/ThemeProvider";
import { semanticColor } from "../theme/tokens";
import { Case } from "../workbench/Case";
import { LOCAL_IMAGE_ASSETS } from "./local-image-assets";
import {
  MARK_DOT_RADIUS,
  MARK_GRIN_POINTS,
  MARK_LEFT_EYE,
  MARK_RIGHT_EYE,
  MARK_STROKE_WIDTH,
  markPath,
} from "./mark";
import { MUSCULATURE_SHAPES } from "./musculature-shapes";
import { parsedDrawing } from "./parsed-drawing";
import { SVG_SOURCES } from "./svg-sources";

const SIZES = [96, 24];

function Mark({ color }: { color: string }) {
  return (
    <Svg width={96} height={96} viewBox="0 0 100 100">
      {[MARK_LEFT_EYE, MARK_RIGHT_EYE].map(([x, y]) => (
        <Circle key={x} cx={x} cy={y} r={MARK_DOT_RADIUS} fill={color} />
      ))}
      <Path
        d={markPath(MARK_GRIN_POINTS)}
        stroke={color}
        strokeWidth={MARK_STROKE_WIDTH}
        strokeLinecap="round"
        fill="none"
      />
    </Svg>
  );
}

function Figure({ view }: { view: "front" | "back" }) {
  const { isDark } = useAppTheme();
  const colors = {
    muscle: semanticColor("muscle-base", isDark),
    silhouette: semanticColor("muscle-silhouette", isDark),
  };
  return (
    <Svg width={165} height={300} viewBox="0 0 402 729">
      {MUSCULATURE_SHAPES[view].map((shape) => (
        <Path
          key={shape.d}
          d={shape.d}
          fill={colors[shape.fill]}
          stroke={shape.group ? semanticColor("muscle-outline", isDark) : colors.silhouette}
          strokeWidth={1.5}
          vectorEffect="non-scaling-stroke"
        />
      ))}
    </Svg>
  );
}

export default function ArtworkBench() {
  const { isDark } = useAppTheme();
  return (
    <>
      <Case name="mark">
        <Mark color={semanticColor("brand-mark", isDark)} />
      </Case>
      <Case name="figure" className="flex-row">
        <Figure view="front" />
        <Figure view="back" />
      </Case>
      <Case name="drawings" className="flex-row flex-wrap gap-8">
        {Object.entries(SVG_SOURCES).map(([key, text]) => (
          <View key={key}>
            {SIZES.map((size) => (
              <SvgAst key={size} ast={parsedDrawing(text)} override={{ width: size, height: size }} />
            ))}
          </View>
        ))}
      </Case>
      <Case name="equipment" className="flex-row flex-wrap gap-8">
        {Object.entries(LOCAL_IMAGE_ASSETS).map(([key, picture]) => (
          <View key={key}>
            {SIZES.map((size) => (
              <Image key={size} source={picture} style={{ width: size, height: size }} />
            ))}
          </View>
        ))}
      </Case>
    </>
  );
}
