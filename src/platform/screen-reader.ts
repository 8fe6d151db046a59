import { AccessibilityInfo, type HostInstance, TextInput } from "react-native";

/**
 * How long a step that comes in place of another takes until it can be read. Android hands the wish on ahead of the views
 * that it is about, and a screen reader goes to nothing that still slides in from outside.
 */
export const STEP_STANDS_AFTER = 300;

const IS_BELOW = 4;

/** Whether somebody can type below this already: a field that has taken the focus by itself is read in its place. */
export function isTypedInBelow(start: HostInstance): boolean {
  const field = TextInput.State.currentlyFocusedInput();
  return Boolean(field && start.compareDocumentPosition(field) & IS_BELOW);
}

/** Lets a screen reader go on from here. */
export function readFrom(element: HostInstance | null): void {
  if (element) AccessibilityInfo.sendAccessibilityEvent(element, "focus");
}

/** Begins a page that has come. A phone's screen reader does so by itself, once what it was at has gone. */
export const readPage = async (): Promise<void> => undefined;
