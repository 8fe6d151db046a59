import { useEffect, useEffectEvent, useState } from "react";
import type { LayoutChangeEvent } from "react-native";
import { Gesture } from "react-native-gesture-handler";
import {
  makeMutable,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { ignorePressOfDrag } from "@/platform/touch/drag-press";
import { horizontalPan } from "../../horizontal-pan";
import { swipeRowClosed, swipeRowOpens } from "./open-swipe-row";

const STARTS_AFTER = 10;
const FAILS_AFTER = 14;
/** The row moves half as far as the finger. Beyond the threshold it opens or closes by itself. */
const FRICTION = 2;
const THRESHOLD = 40;
/** Projects a flick: its velocity counts for this long after the release. */
const FLICK_SECONDS = 0.05;
const SETTLES = { duration: 200 };

const TO_START = isRtlLayout ? 1 : -1;

interface SwipeOptions {
  /** How far the row has to be dragged until it opens by itself. */
  threshold?: number;
  /** Called when the row begins to open by itself. */
  onOpen?: () => void;
}

interface SwipeParts {
  threshold: number;
  /** The visible width of the panel. */
  uncovered: SharedValue<number>;
  panelWidth: SharedValue<number>;
  setIsOpen: (open: boolean) => void;
  setHasPanel: (has: boolean) => void;
}

function createSwipe({ threshold, uncovered, panelWidth, setIsOpen, setHasPanel }: SwipeParts) {
  const uncoveredBefore = makeMutable(0);
  let wanted = false;
  const settle = (open: boolean) => {
    wanted = open;
    setIsOpen(open);
    uncovered.set(withTiming(open ? panelWidth.get() : 0, SETTLES));
    if (open) swipeRowOpens(row);
    else swipeRowClosed(row);
  };
  const startDrag = () => {
    ignorePressOfDrag();
    setHasPanel(true);
  };
  const row = {
    open: () => settle(true),
    close: () => settle(false),
    preparePanel: () => setHasPanel(true),
    measurePanel: ({ nativeEvent }: LayoutChangeEvent) => {
      const { width } = nativeEvent.layout;
      panelWidth.set(width);
      // A quick flick is over before the panel has been measured.
      if (wanted) uncovered.set(withTiming(width, SETTLES));
    },
    drag: horizontalPan(
      Gesture.Pan()
        .onStart(() => {
          uncoveredBefore.set(uncovered.get());
          scheduleOnRN(startDrag);
        })
        .onUpdate(({ translationX }) => {
          const dragged = uncoveredBefore.get() + (TO_START * translationX) / FRICTION;
          uncovered.set(Math.min(Math.max(dragged, 0), panelWidth.get()));
        })
        .onEnd(({ translationX, velocityX }) => {
          const dragged = (TO_START * (translationX + FLICK_SECONDS * velocityX)) / FRICTION;
          scheduleOnRN(settle, dragged > (uncoveredBefore.get() > 0 ? -threshold : threshold));
        }),
      STARTS_AFTER,
      FAILS_AFTER,
    ),
  };
  return row;
}

/** Slides a row towards the start side, by the width of the panel behind it. */
export function useSwipeRow({ threshold = THRESHOLD, onOpen }: SwipeOptions = {}) {
  const uncovered = useSharedValue(0);
  const panelWidth = useSharedValue(0);
  const [isOpen, setIsOpen] = useState(false);
  // Most rows of a list are never swiped, so the panel is mounted at the first drag or focus.
  const [hasPanel, setHasPanel] = useState(false);
  // Created once: a new gesture would cancel a drag in progress.
  const [row] = useState(() => createSwipe({ threshold, uncovered, panelWidth, setIsOpen, setHasPanel }));
  useEffect(() => () => swipeRowClosed(row), [row]);
  const tellOpen = useEffectEvent(() => onOpen?.());
  useEffect(() => {
    if (isOpen) tellOpen();
  }, [isOpen]);

  const slide = useAnimatedStyle(() => ({
    transform: [{ translateX: TO_START * uncovered.get() }],
  }));
  return { row, slide, isOpen, hasPanel };
}
