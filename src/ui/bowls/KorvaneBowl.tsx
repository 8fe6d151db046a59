import { useId } from "react";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import Svg, { ClipPath, Defs, G, Path } from "react-native-svg";
import { BowlFace, type BowlFaceProps } from "./BowlFace";
import { BowlLiquid, useLiquidLevel } from "./BowlLiquid";
import { BOWL_HEIGHT, BOWL_WIDTH, INTERIOR, OUTLINE, pulseScale } from "./bowl-shapes";
import type { BowlLoopClock } from "./use-bowl-loop-clock";

export interface KorvaneBowlProps extends Partial<Omit<BowlFaceProps, "color" | "clock">> {
  width: number;
  strokeColor: string;
  liquidColor?: string;
  /** How full it is, 0 to 1. */
  fillShare?: number;
  isDashed?: boolean;
  isSloshing?: boolean;
  isPulsing?: boolean;
  interiorColor?: string | null;
  /** The bowl's place in a row: neighbours don't move in step. */
  index?: number;
  /** Without it the bowl isn't animated. */
  clock?: BowlLoopClock;
}

/** The app's mascot: a bowl with a face. It looks the same in every language. */
export function KorvaneBowl({
  width,
  strokeColor,
  liquidColor,
  fillShare = 0,
  eyes = "open",
  isDashed = false,
  isSloshing = false,
  isPulsing = false,
  isBlinking = false,
  shouldWink = false,
  interiorColor = null,
  index = 0,
  clock,
}: KorvaneBowlProps) {
  // In browsers SVG ids are global to the page.
  const clip = `korvane-bowl-${useId().replace(/[^A-Za-z0-9]/g, "")}`;
  const moving = clock?.isAnimated ? clock : undefined;
  const seconds = isPulsing ? moving?.clockSeconds : undefined;
  const pulse = useAnimatedStyle(() => ({
    transform: [{ scale: seconds ? pulseScale(seconds.get()) : 1 }],
  }));
  const level = useLiquidLevel(fillShare, moving !== undefined);
  const height = (width * BOWL_HEIGHT) / BOWL_WIDTH;
  const hasLiquid = fillShare > 0 && eyes !== "angry";

  return (
    <Animated.View
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      aria-hidden
      style={[{ width, height, direction: "ltr" }, pulse]}
    >
      <Svg width={width} height={height} viewBox={`0 0 ${BOWL_WIDTH} ${BOWL_HEIGHT}`}>
        <Defs>
          <ClipPath id={clip}>
            <Path d={INTERIOR} />
          </ClipPath>
        </Defs>
        {interiorColor ? <Path d={INTERIOR} fill={interiorColor} /> : null}
        {hasLiquid && liquidColor ? (
          <G clipPath={`url(#${clip})`}>
            <BowlLiquid
              color={liquidColor}
              level={level}
              index={index}
              isSloshing={isSloshing}
              clock={moving}
            />
          </G>
        ) : null}
        <Path
          d={OUTLINE}
          stroke={strokeColor}
          strokeWidth={11}
          strokeLinecap={isDashed ? "butt" : "round"}
          strokeDasharray={isDashed ? "4 7" : undefined}
          fill="none"
        />
        <BowlFace
          color={strokeColor}
          eyes={eyes}
          isBlinking={isBlinking}
          shouldWink={shouldWink}
          index={index}
          clock={moving}
        />
      </Svg>
    </Animated.View>
  );
}
