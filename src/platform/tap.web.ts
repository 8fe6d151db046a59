import type { Tap } from "./tap";

/** What is told of a click, or of a touch that ends on a plain view. */
interface Told extends Partial<PointerEvent> {
  timestamp?: number;
  /** Tells a finger from a mouse where the browser makes one of the other. */
  sourceCapabilities?: { firesTouchEvents: boolean } | null;
}

/** Null for keys and screen readers: their clicks have the number 0. A key that is let go comes as the browser's own event. */
export function tapOf(event: UIEvent | { nativeEvent: UIEvent }): Tap | null {
  const told: Told = "nativeEvent" in event ? event.nativeEvent : event;
  const isTouch = told.type === "touchend";
  const count = told.detail ?? (isTouch ? 1 : 0);
  if (count === 0) return null;
  return {
    at: told.timeStamp ?? told.timestamp ?? 0,
    x: told.pageX ?? 0,
    y: told.pageY ?? 0,
    isFinger: isTouch || told.pointerType === "touch" || told.sourceCapabilities?.firesTouchEvents === true,
    isRepeated: count > 1,
  };
}

/** What was pressed. Of a key that is let go the whole page hears. */
export const pressedBy = ({ currentTarget, target }: Event): EventTarget | null =>
  currentTarget === document ? target : currentTarget;
