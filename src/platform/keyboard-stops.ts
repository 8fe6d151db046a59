import { Keyboard } from "react-native";

/** What only shows something is no stop for the keyboard. A phone goes by what can be touched. */
export const keepFromKeyboard = (_element: unknown): void => undefined;

/** What something else lies over is no stop for the keyboard, nor is what closes. */
export const keepStopsOut = (_element: unknown, _isOut: boolean): void => undefined;

/** The same for a page of the system. A phone sees to its windows itself. */
export const keepPageOut = (_page: unknown, _isOut: boolean): void => undefined;

/** Ends the typing in what takes no changes for now. Touches are kept out by `pointerEvents`. */
export function keepKeysOut(element: unknown, isLocked: boolean): void {
  // One that goes has no say any more: by then somebody may be typing elsewhere.
  if (element && isLocked) Keyboard.dismiss();
}
