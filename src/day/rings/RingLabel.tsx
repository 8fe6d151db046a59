import { useEffect } from "react";
import Animated, { useAnimatedProps, useSharedValue, withDelay, withTiming } from "react-native-reanimated";
import { G, Text, TextPath, TSpan } from "react-native-svg";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { FIGURE_FONT } from "@/ui/forms/display-fonts";

const AnimatedG = Animated.createAnimatedComponent(G);

const OUTLINE = "rgba(0,0,0,0.55)";
const COPIES = [
  { fill: OUTLINE, stroke: OUTLINE, strokeWidth: 3, strokeLinejoin: "round" },
  { fill: "#FFFFFF" },
] as const;
const FADE_MS = 380;
const AFTER_MS = 650;

/** The distance from a ring's centre line down to the baseline of its label. */
export const baselineShift = (size: number): number => 0.35 * size;

interface RingLabelProps {
  /** The path that the text follows. */
  pathId: string;
  size: number;
  /** Where the text begins along the path, or ends with `endsThere`. */
  offset: number;
  endsThere?: boolean;
  /** Milliseconds, in addition to the delay of all labels. */
  delay: number;
  label: string;
  /** Follows in bold. */
  excess?: string;
}

/** Figures along a ring, with an outline that keeps them readable on any colour. */
export function RingLabel({ pathId, size, offset, endsThere, delay, label, excess }: RingLabelProps) {
  const reducedMotion = useReducedMotion();
  const opacity = useSharedValue(reducedMotion ? 1 : 0);
  useEffect(() => {
    opacity.set(reducedMotion ? 1 : withDelay(AFTER_MS + delay, withTiming(1, { duration: FADE_MS })));
  }, [opacity, delay, reducedMotion]);
  // Fades fill and stroke, not the group: for a group's opacity, Android renders the whole drawing to another bitmap in
  // each frame.
  const shown = useAnimatedProps(() => ({ fillOpacity: opacity.get(), strokeOpacity: opacity.get() }));

  return (
    <AnimatedG animatedProps={shown}>
      {COPIES.map((look) => (
        <Text
          key={look.fill}
          {...look}
          fontFamily={FIGURE_FONT}
          fontSize={size}
          fontWeight="700"
          textAnchor={endsThere ? "end" : "start"}
        >
          <TextPath href={`#${pathId}`} startOffset={offset}>
            {excess ? (
              <>
                <TSpan>{label}</TSpan>
                <TSpan fontWeight="900">{excess}</TSpan>
              </>
            ) : (
              label
            )}
          </TextPath>
        </Text>
      ))}
    </AnimatedG>
  );
}
