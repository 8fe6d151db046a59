import { Keyboard } from "react-native";

/** Takes an element that only shows something out of the tab order. On a phone, only touchable ones are in it. */
export const removeFromTabOrder = (_element: unknown): void => undefined;

/** Takes covered or closing content out of a browser's tab order. */
export const setInert = (_element: unknown, _isOut: boolean): void => undefined;

/** The same for a `Modal`, whose window a phone handles itself. */
export const setPageInert = (_page: unknown, _isOut: boolean): void => undefined;

/** Ends typing in content that is locked for now. Touches are blocked by `pointerEvents`. */
export function blockTyping(element: unknown, isLocked: boolean): void {
  // Not when it unmounts (`element` is null): by then the user may be typing elsewhere.
  if (element && isLocked) Keyboard.dismiss();
}
