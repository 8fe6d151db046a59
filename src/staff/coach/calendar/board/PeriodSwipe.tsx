import type { ReactNode } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import { scheduleOnRN } from "react-native-worklets";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { ignorePressOfDrag } from "@/platform/touch/drag-press";
import { horizontalPan } from "@/ui/horizontal-pan";

const SWIPE_THRESHOLD_PX = 48;
const STARTS_AFTER = 20;
const FAILS_AFTER = 14;

interface PeriodSwipeProps {
  onPrev: () => void;
  onNext: () => void;
  children: ReactNode;
}

/** Pages through time with a swipe, mirrored in right-to-left languages. */
export function PeriodSwipe({ onPrev, onNext, children }: PeriodSwipeProps) {
  const turn = (toTheRight: boolean) => (toTheRight === isRtlLayout ? onNext() : onPrev());
  const pan = horizontalPan(
    Gesture.Pan()
      .onStart(() => scheduleOnRN(ignorePressOfDrag))
      .onEnd(({ translationX }) => {
        if (Math.abs(translationX) >= SWIPE_THRESHOLD_PX) scheduleOnRN(turn, translationX > 0);
      }),
    STARTS_AFTER,
    FAILS_AFTER,
  );
  return (
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View>{children}</View>
    </GestureDetector>
  );
}
