import { createBackStack, type ListenForBack } from "./back-stack";

const stack = createBackStack();

// A page that lies over the app keeps Escape to itself at the document, so the window hears only of the others.
window.addEventListener("keyup", (event) => {
  if (event.key === "Escape" && !event.isComposing) stack.press();
});

/** The browser's Escape key. */
export const onBackKey: ListenForBack = stack.listen;
