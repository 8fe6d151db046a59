import { useFocusEffect } from "expo-router";
import { Children, isValidElement, type ReactNode, useCallback, useState } from "react";
import Animated, {
  cancelAnimation,
  Easing,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";

const ITEM_DURATION_MS = 320;
const STAGGER_MS = 45;
/** From this index on, all blocks start together. */
const STAGGER_CAP = 6;
const RISE_DISTANCE = 12;
/** The same for every page: a block that is added later must not restart the animation. */
const TOTAL_MS = ITEM_DURATION_MS + STAGGER_MS * STAGGER_CAP;

/** The progress of a block at this time of the entrance, from 0 to 1. */
const entranceProgress = (time: number, index: number): number => {
  "worklet";
  const start = Math.min(index, STAGGER_CAP) * STAGGER_MS;
  const progress = Math.min(1, Math.max(0, (time - start) / ITEM_DURATION_MS));
  return 1 - (1 - progress) ** 3;
};

interface EntranceItemProps {
  /** In milliseconds; all blocks of a page share it. */
  entranceTime: SharedValue<number>;
  index: number;
  gap?: number;
  fills?: boolean;
  isSettled: boolean;
  children: ReactNode;
}

function EntranceItem({ entranceTime, index, gap, fills, isSettled, children }: EntranceItemProps) {
  const rising = useAnimatedStyle(() => {
    const come = isSettled ? 1 : entranceProgress(entranceTime.get(), index);
    return { opacity: come, transform: [{ translateY: RISE_DISTANCE * (1 - come) }] };
  });
  return <Animated.View style={[{ gap }, fills && { flex: 1 }, rising]}>{children}</Animated.View>;
}

interface FocusEntranceProps {
  /** Between the parts of a block. */
  gap?: number;
  /** The blocks share the remaining height, so that a list in them can scroll. */
  fills?: boolean;
  children?: ReactNode;
}

/** Animates the blocks of a page into place, one after the other, each time that the page comes into view. */
export function FocusEntrance({ gap, fills, children }: FocusEntranceProps) {
  const isReduced = useReducedMotion();
  // Leaves out what renders nothing.
  const blocks = Children.toArray(children);
  const entranceTime = useSharedValue(isReduced ? TOTAL_MS : 0);
  const [isSettled, setIsSettled] = useState(isReduced);

  useFocusEffect(
    useCallback(() => {
      if (isReduced) {
        entranceTime.set(TOTAL_MS);
        setIsSettled(true);
        return;
      }
      const settle = () => setIsSettled(true);
      setIsSettled(false);
      entranceTime.set(0);
      entranceTime.set(
        withTiming(TOTAL_MS, { duration: TOTAL_MS, easing: Easing.linear }, (finished) => {
          "worklet";
          if (finished) scheduleOnRN(settle);
        }),
      );
      return () => cancelAnimation(entranceTime);
    }, [isReduced, entranceTime]),
  );

  return blocks.map((block, index) => (
    <EntranceItem
      key={isValidElement(block) ? block.key : index}
      entranceTime={entranceTime}
      index={index}
      gap={gap}
      fills={fills}
      isSettled={isSettled}
    >
      {block}
    </EntranceItem>
  ));
}
