import { useEffect, useState } from "react";
import type { LayoutChangeEvent } from "react-native";
import { Gesture } from "react-native-gesture-handler";
import { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { ignorePressOfDrag } from "@/platform/drag-press";
import { startedRightToLeft } from "@/platform/layout-direction";
import { swipeRowClosed, swipeRowOpens } from "./open-swipe-row";

const STARTS_AFTER = 10;
/** The row moves half as far as the finger, and from here on it opens or closes by itself. */
const FRICTION = 2;
const THRESHOLD = 40;
/** A flick counts as if the finger had gone on for a moment. */
const FLICK_SECONDS = 0.05;
const SETTLES = { duration: 200 };

const TO_START = startedRightToLeft ? 1 : -1;

/** Slides a row towards the side where lines begin, as far as the panel behind it is wide. */
export function useSwipeRow() {
  const uncovered = useSharedValue(0);
  const uncoveredBefore = useSharedValue(0);
  const panelWidth = useSharedValue(0);
  const [isOpen, setIsOpen] = useState(false);
  // Most rows of a list are never touched: until then they have no panel.
  const [hasPanel, setHasPanel] = useState(false);

  const [row] = useState(() => {
    const settle = (open: boolean) => {
      setIsOpen(open);
      uncovered.set(withTiming(open ? panelWidth.get() : 0, SETTLES));
      if (open) swipeRowOpens(row);
      else swipeRowClosed(row);
    };
    const row = {
      settle,
      open: () => settle(true),
      close: () => settle(false),
      preparePanel: () => setHasPanel(true),
      startDrag: () => {
        ignorePressOfDrag();
        setHasPanel(true);
      },
    };
    return row;
  });
  useEffect(() => () => swipeRowClosed(row), [row]);

  const { settle, startDrag } = row;
  const drag = Gesture.Pan()
    .activeOffsetX([-STARTS_AFTER, STARTS_AFTER])
    .onStart(() => {
      uncoveredBefore.set(uncovered.get());
      scheduleOnRN(startDrag);
    })
    .onUpdate(({ translationX }) => {
      const wanted = uncoveredBefore.get() + (TO_START * translationX) / FRICTION;
      uncovered.set(Math.min(Math.max(wanted, 0), panelWidth.get()));
    })
    .onEnd(({ translationX, velocityX }) => {
      const dragged = (TO_START * (translationX + FLICK_SECONDS * velocityX)) / FRICTION;
      scheduleOnRN(settle, dragged > (uncoveredBefore.get() > 0 ? -THRESHOLD : THRESHOLD));
    });

  const measurePanel = ({ nativeEvent }: LayoutChangeEvent) => {
    panelWidth.set(nativeEvent.layout.width);
    // A quick flick is over before the panel has been measured.
    if (isOpen) uncovered.set(withTiming(nativeEvent.layout.width, SETTLES));
  };
  const slide = useAnimatedStyle(() => ({
    transform: [{ translateX: TO_START * uncovered.get() }],
  }));
  return { row, drag, slide, isOpen, hasPanel, measurePanel };
}
