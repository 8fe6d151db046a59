import { useEffect } from "react";
import type { SelectOnFocus } from "./select-on-focus";

/**
 * Browsers place the caret after the focus event, so the text is selected a moment later. A key pressed before that
 * selects it at once, and so replaces it; typed text is never selected, not even by a return from another window.
 */
export function selectOnFocus(field: HTMLInputElement): () => void {
  let waiting: ReturnType<typeof setTimeout> | undefined;
  const forget = () => {
    clearTimeout(waiting);
    waiting = undefined;
  };
  const select = () => {
    if (waiting === undefined) return;
    forget();
    field.select();
  };
  const wait = () => {
    forget();
    waiting = setTimeout(select, 0);
  };
  // The field's text when the window lost the focus. Some fields then show another one.
  let textLeft: string | null = null;
  const focus = () => {
    if (field.value !== textLeft) wait();
  };
  const blur = () => {
    forget();
    textLeft = document.activeElement === field ? field.value : null;
  };
  const listeners = { focus, keydown: select, input: forget, blur };
  for (const [event, listener] of Object.entries(listeners)) field.addEventListener(event, listener);
  if (document.activeElement === field) wait();
  return () => {
    forget();
    for (const [event, listener] of Object.entries(listeners)) field.removeEventListener(event, listener);
  };
}

export const useSelectOnFocus: SelectOnFocus = (input, isWanted) => {
  useEffect(() => {
    // In the browser the input is the element itself.
    const field = input.current as unknown as HTMLInputElement | null;
    return isWanted && field ? selectOnFocus(field) : undefined;
  }, [input, isWanted]);
  return false;
};
