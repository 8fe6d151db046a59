import { memo } from "react";
import { View } from "react-native";
import Svg, { Path } from "react-native-svg";
import type { MuscleStateMap } from "@/domain/training/muscle-recovery";
import { MUSCULATURE_SHAPES } from "@/ui/artwork/musculature-shapes";
import type { BodyView } from "@/ui/charts/MuscleMap";
import { FIGURE } from "./callouts";
import type { RecoveryPalette } from "./palette";

interface FigureProps {
  view: BodyView;
  states: MuscleStateMap;
  palette: RecoveryPalette;
}

const OUTLINE = { strokeWidth: 0.8, vectorEffect: "non-scaling-stroke", strokeLinejoin: "round" } as const;
const GLOW = { strokeWidth: 7, vectorEffect: "non-scaling-stroke", strokeLinejoin: "round" } as const;

/** The light around the muscles. */
const FigureGlow = ({ view, states, palette }: FigureProps) => (
  <Svg width="100%" height="100%" viewBox={FIGURE.viewBox} style={{ position: "absolute" }}>
    {MUSCULATURE_SHAPES[view].map(({ group, d }, index) => {
      if (!group) return null;
      const bucket = states[group]?.bucket ?? "fresh";
      return (
        <Path
          key={index}
          d={d}
          fill="none"
          stroke={palette[bucket]}
          opacity={bucket === "fresh" ? 0.18 : 0.3}
          {...GLOW}
        />
      );
    })}
  </Svg>
);

const FigureBody = ({ view, states, palette }: FigureProps) => (
  <Svg width="100%" height="100%" viewBox={FIGURE.viewBox}>
    {MUSCULATURE_SHAPES[view].map(({ group, d, fill, fillRule }, index) => {
      const rule = fillRule ?? undefined;
      if (!group)
        return fill === "silhouette" ? (
          <Path
            key={index}
            d={d}
            fill={palette.silhouette}
            fillRule={rule}
            stroke={palette.seam}
            strokeOpacity={0.25}
            {...OUTLINE}
          />
        ) : null;
      const bucket = states[group]?.bucket ?? "fresh";
      const isFresh = bucket === "fresh";
      return (
        <Path
          key={index}
          d={d}
          fill={palette[bucket]}
          fillOpacity={isFresh ? 0.3 : 0.92}
          fillRule={rule}
          stroke={isFresh ? palette.seam : palette[bucket]}
          strokeOpacity={isFresh ? 0.7 : 1}
          {...OUTLINE}
        />
      );
    })}
  </Svg>
);

/** A figure whose muscles glow by how rested they are. Memoised, as it is expensive to render. */
export const RecoveryFigure = memo((props: FigureProps) => (
  <View style={{ width: FIGURE.width, height: FIGURE.height }}>
    <FigureGlow {...props} />
    <FigureBody {...props} />
  </View>
));
