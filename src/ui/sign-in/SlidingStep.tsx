import { memo, type ReactNode, useLayoutEffect, useState } from "react";
import { View } from "react-native";
import Animated, { SlideInLeft, SlideInRight, SlideOutLeft, SlideOutRight } from "react-native-reanimated";
import { startedRightToLeft } from "@/platform/layout-direction";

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
  (direction === "back") === startedRightToLeft ? FROM_RIGHT : FROM_LEFT;

interface ContentProps {
  isLeaving: boolean;
  children: ReactNode;
}

/** Keeps showing what it showed before from the moment it has to leave. */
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

/** One step of a way, which slides out to the side as the next one comes in. */
export function SlidingStep({ stepKey, direction = "forward", className, children }: SlidingStepProps) {
  const [shownKey, setShownKey] = useState(stepKey);
  // A block leaves the way it was told when it was last drawn. So the old one is drawn once more, with the new
  // direction, before it goes.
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
