import { createBackStack, type ListenForBack } from "./back-stack";

const stack = createBackStack();

// An open `Modal` stops Escape at the document, so the window only gets it from elsewhere.
window.addEventListener("keyup", (event) => {
  if (event.key === "Escape" && !event.isComposing) stack.press();
});

/** The browser's Escape key. */
export const onBackKey: ListenForBack = stack.listen;
