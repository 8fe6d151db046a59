import { Gesture } from "react-native-gesture-handler";
import { useAnimatedReaction, useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { ignorePressOfDrag } from "@/platform/touch/drag-press";
import { feedback } from "@/ui/feedback";
import { idsBySlot, type RowSlots, useSlotHeight, withRowAt } from "./row-slots";

const SLOT_ANIMATION = { duration: 160 };
const LONG_PRESS_MS = 120;
/** A finger that has moved less meant a press. */
const PRESS_TOLERANCE = 4;

interface RowDrag {
  id: string;
  index: number;
  lastSlot: number;
  isEnabled: boolean;
  slots: RowSlots;
  /** Called once, when the finger lifts. */
  onDrop: (ids: string[]) => void;
}

const lifted = () => {
  ignorePressOfDrag();
  feedback("select");
};

/** Animates a row to its slot. A long press drags it to another one. */
export function useRowDrag({ id, index, lastSlot, isEnabled, slots, onDrop }: RowDrag) {
  const { positions, draggedId } = slots;
  const slotHeight = useSlotHeight();
  const offset = useSharedValue(index * slotHeight);
  const offsetBefore = useSharedValue(0);
  const lift = useSharedValue(0);
  const wasMoved = useSharedValue(false);

  useAnimatedReaction(
    () => (positions.get()[id] ?? Number.NaN) * slotHeight,
    (next, before) => {
      if (Number.isNaN(next) || next === before || draggedId.get() === id) return;
      offset.set(withTiming(next, SLOT_ANIMATION));
    },
  );

  /**
   * A gesture for each part of the row that can be dragged. A slow press begins as a drag: without a movement it calls
   * `onPress`.
   */
  const dragOf = (part: string, onPress?: () => void) =>
    Gesture.Pan()
      .withTestId(`${part} ${id}`)
      .enabled(isEnabled)
      .activateAfterLongPress(LONG_PRESS_MS)
      .onStart(() => {
        if (draggedId.get() !== null) return;
        draggedId.set(id);
        offsetBefore.set(offset.get());
        wasMoved.set(false);
        lift.set(withTiming(1, SLOT_ANIMATION));
        scheduleOnRN(lifted);
      })
      .onUpdate(({ translationY }) => {
        if (draggedId.get() !== id) return;
        if (Math.abs(translationY) > PRESS_TOLERANCE) wasMoved.set(true);
        const lowest = lastSlot * slotHeight;
        const next = Math.min(Math.max(offsetBefore.get() + translationY, 0), lowest);
        offset.set(next);
        const target = Math.round(next / slotHeight);
        if (target === positions.get()[id]) return;
        positions.set(withRowAt(positions.get(), id, target));
        scheduleOnRN(feedback, "select");
      })
      .onFinalize(() => {
        if (draggedId.get() !== id) return;
        const slot = positions.get()[id] ?? index;
        offset.set(withTiming(slot * slotHeight, SLOT_ANIMATION));
        lift.set(withTiming(0, SLOT_ANIMATION));
        draggedId.set(null);
        if (wasMoved.get()) scheduleOnRN(onDrop, idsBySlot(positions.get()));
        else if (onPress) scheduleOnRN(onPress);
      });

  const place = useAnimatedStyle(() => ({
    transform: [{ translateY: offset.get() }, { scale: 1 + 0.02 * lift.get() }],
    zIndex: lift.get() > 0 ? 1 : 0,
  }));
  const shadow = useAnimatedStyle(() => ({ opacity: lift.get() }));
  return { dragOf, place, shadow };
}
