import { AccessibilityInfo, type HostInstance, TextInput } from "react-native";

/**
 * The delay after which a screen reader can be sent to a step that replaces another. Android would get the request
 * before the new views, and screen readers ignore elements that are still sliding in.
 */
export const STEP_STANDS_AFTER = 300;

const IS_BELOW = 4;

/** Whether a field below this has the focus already: then the screen reader reads that instead. */
export function hasFocusedField(start: HostInstance): boolean {
  const field = TextInput.State.currentlyFocusedInput();
  return Boolean(field && start.compareDocumentPosition(field) & IS_BELOW);
}

/** Moves the screen reader to this element. */
export function moveScreenReaderTo(element: HostInstance | null): void {
  if (element) AccessibilityInfo.sendAccessibilityEvent(element, "focus");
}

/** Moves the screen reader to a new page. On a phone it goes there by itself, once its former element is gone. */
export const moveScreenReaderToPage = async (): Promise<void> => undefined;
