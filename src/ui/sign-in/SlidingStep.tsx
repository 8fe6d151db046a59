import { memo, type ReactNode, useLayoutEffect, useState } from "react";
import { View } from "react-native";
import Animated, { SlideInLeft, SlideInRight, SlideOutLeft, SlideOutRight } from "react-native-reanimated";
import { isRtlLayout } from "@/platform/text/layout-direction";

export type StepDirection = "forward" | "back";

const DURATION = 220;
const FROM_RIGHT = {
  entering: SlideInRight.duration(DURATION),
  exiting: SlideOutLeft.duration(DURATION),
};
const FROM_LEFT = {
  entering: SlideInLeft.duration(DURATION),
  exiting: SlideOutRight.duration(DURATION),
};

const motionFor = (direction: StepDirection) =>
  (direction === "back") === isRtlLayout ? FROM_RIGHT : FROM_LEFT;

interface ContentProps {
  isLeaving: boolean;
  children: ReactNode;
}

/** Freezes its content while it slides out. */
const Content = memo(
  ({ children }: ContentProps) => children,
  (_, next) => next.isLeaving,
);

interface SlidingStepProps {
  /** A new value brings in new content with a slide; with the same one the content changes in place. */
  stepKey?: string;
  direction?: StepDirection;
  className?: string;
  children: ReactNode;
}

/** One step of a flow, which slides out as the next one slides in. */
export function SlidingStep({ stepKey, direction = "forward", className, children }: SlidingStepProps) {
  const [shownKey, setShownKey] = useState(stepKey);
  // The exit animation is that of the last render. So the old step is rendered once more, with the new direction,
  // before it is unmounted.
  useLayoutEffect(() => setShownKey(stepKey), [stepKey]);
  const { entering, exiting } = motionFor(direction);

  return (
    <Animated.View key={shownKey} entering={entering} exiting={exiting}>
      <View className={className}>
        <Content isLeaving={shownKey !== stepKey}>{children}</Content>
      </View>
    </Animated.View>
  );
}
