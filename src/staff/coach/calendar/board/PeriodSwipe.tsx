import type { ReactNode } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import { scheduleOnRN } from "react-native-worklets";
import { ignorePressOfDrag } from "@/platform/drag-press";
import { startedRightToLeft } from "@/platform/layout-direction";
import { sideways } from "@/ui/sideways";

const SWIPE_THRESHOLD_PX = 48;
const STARTS_AFTER = 20;
const FAILS_AFTER = 14;

interface PeriodSwipeProps {
  onPrev: () => void;
  onNext: () => void;
  children: ReactNode;
}

/** Leads through time as one turns the pages of a calendar. */
export function PeriodSwipe({ onPrev, onNext, children }: PeriodSwipeProps) {
  const turn = (toTheRight: boolean) => (toTheRight === startedRightToLeft ? onNext() : onPrev());
  const pan = sideways(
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
