import type { ListenForLetters } from "./typed-letters";

/** What is typed on a keyboard while a list is open. */
export const onTypedLetter: ListenForLetters = (listener) => {
  const hear = (event: KeyboardEvent) => {
    const isLetter = event.key.length === 1 && !event.ctrlKey && !event.metaKey && !event.altKey;
    // A letter for the list's own search field stays there.
    const isForField = event.target instanceof HTMLInputElement;
    if (!isLetter || isForField || event.isComposing || !listener(event.key)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  document.addEventListener("keydown", hear, true);
  return () => document.removeEventListener("keydown", hear, true);
};
