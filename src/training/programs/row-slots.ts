import { makeMutable } from "react-native-reanimated";
import { useFontScaledSize } from "@/ui/font-scaling";

// The rows of a day are in slots of equal height. During a drag, only the animation thread has their order.

const ROW_HEIGHT = 66;
/** The name above the details, in Arabic. */
const LINES = 54;
const ROW_GAP = 6;

export const useRowHeight = (): number => useFontScaledSize(LINES, ROW_HEIGHT);
/** From the top of one row to the top of the next. */
export const useSlotHeight = (): number => useRowHeight() + ROW_GAP;

/** The slot of each row, by its id. */
export type Slots = Readonly<Record<string, number>>;

export const slotsOf = (ids: readonly string[]): Slots =>
  Object.fromEntries(ids.map((id, index) => [id, index]));

/** What the rows of one list share. */
export const createRowSlots = (ids: readonly string[]) => ({
  positions: makeMutable<Slots>(slotsOf(ids)),
  draggedId: makeMutable<string | null>(null),
});

export type RowSlots = ReturnType<typeof createRowSlots>;

/** The row in another slot; those between make room. */
export function withRowAt(slots: Slots, id: string, target: number): Slots {
  "worklet";
  const from = slots[id] ?? target;
  const next: Record<string, number> = {};
  for (const other of Object.keys(slots)) {
    const slot = slots[other] ?? 0;
    if (slot > from && slot <= target) next[other] = slot - 1;
    else if (slot < from && slot >= target) next[other] = slot + 1;
    else next[other] = slot;
  }
  next[id] = target;
  return next;
}

export function idsBySlot(slots: Slots): string[] {
  "worklet";
  return Object.keys(slots).sort((a, b) => (slots[a] ?? 0) - (slots[b] ?? 0));
}

/** Applies the order after a drag to the current rows, as some may have come or gone meanwhile. */
export const droppedOrder = (dropped: readonly string[], current: readonly string[]): string[] => [
  ...dropped.filter((id) => current.includes(id)),
  ...current.filter((id) => !dropped.includes(id)),
];
