import type { Tap } from "./tap";

/** The event of a click, or of a touch that ends on a plain view. */
interface Told extends Partial<PointerEvent> {
  timestamp?: number;
  /** Tells a finger from a mouse if the browser emulates mouse events. */
  sourceCapabilities?: { firesTouchEvents: boolean } | null;
}

/**
 * Null for keys and screen readers: the `detail` of their clicks is 0. The release of a key arrives as a native event.
 */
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

/** What was pressed. The release of a key is reported to the whole document. */
export const pressedBy = ({ currentTarget, target }: Event): EventTarget | null =>
  currentTarget === document ? target : currentTarget;
