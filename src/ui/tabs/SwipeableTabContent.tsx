import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, { FadeInLeft, FadeInRight } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { feedback } from "../feedback";
import { horizontalPan } from "../horizontal-pan";
import type { Tab } from "./UnderlineTab";

export interface SwipeableTabContentProps<Id extends string> {
  tabs: readonly Tab<Id>[];
  value: Id;
  onChange?: (id: Id) => void;
  /** The content of the active tab. */
  children?: ReactNode;
}

const SWIPE_THRESHOLD_PX = 56;
const STARTS_AFTER = 24;
const FAILS_AFTER = 14;
const ENTERS_IN = 200;

/** The active tab's content, with horizontal swipes to change the tab. */
export function SwipeableTabContent<Id extends string>({
  tabs,
  value,
  onChange,
  children,
}: SwipeableTabContentProps<Id>) {
  const active = Math.max(
    0,
    tabs.findIndex(({ id }) => id === value),
  );
  const [last, setLast] = useState({ active, forward: true });
  if (last.active !== active) setLast({ active, forward: active > last.active });

  const leave = (toTheRight: boolean) => {
    const next = tabs[active + (toTheRight === isRtlLayout ? 1 : -1)];
    if (!next) return;
    feedback("select");
    onChange?.(next.id);
  };
  const pan = horizontalPan(
    Gesture.Pan().onEnd(({ translationX }) => {
      if (Math.abs(translationX) >= SWIPE_THRESHOLD_PX) scheduleOnRN(leave, translationX > 0);
    }),
    STARTS_AFTER,
    FAILS_AFTER,
  );
  const comesFromTheRight = last.forward !== isRtlLayout;

  return (
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View>
        <Animated.View
          key={value}
          entering={(comesFromTheRight ? FadeInRight : FadeInLeft).duration(ENTERS_IN)}
        >
          {children}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}
