import { type ReactNode, useState } from "react";
import { isObject } from "@/domain/values";
import { EMPTY_SLOTS, type FillSlot, FillSlotContext, SlotsContext } from "./header-slots";

function isSame(a: unknown, b: unknown): boolean {
  if (Object.is(a, b) || !isObject(a) || !isObject(b)) return Object.is(a, b);
  return Object.keys({ ...a, ...b }).every((name) => Object.is(a[name], b[name]));
}

/** Holds the slots that the open screen fills in the frame around it. */
export function AdminHeaderProvider({ children }: { children: ReactNode }) {
  const [slots, setSlots] = useState(EMPTY_SLOTS);
  const [fill] = useState(
    (): FillSlot => (name, value) => {
      setSlots((current) => (isSame(current[name], value) ? current : { ...current, [name]: value }));
    },
  );
  return (
    <FillSlotContext value={fill}>
      <SlotsContext value={slots}>{children}</SlotsContext>
    </FillSlotContext>
  );
}
