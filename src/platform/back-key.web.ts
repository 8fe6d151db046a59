import { createBackStack, type ListenForBack } from "./back-stack";

const stack = createBackStack();

/** An opening page doesn't handle keys yet; a closing one is inert. */
const isPageOpening = () => document.querySelector("[aria-modal]:not([inert] *)") !== null;

// An overlay stops Escape at the document, so the window only gets it if none is open.
window.addEventListener("keyup", (event) => {
  if (event.key !== "Escape" || event.isComposing) return;
  // Back is then meant for the opening page, and must not navigate beneath it.
  if (!event.isTrusted && isPageOpening()) return;
  // Tells `pressEscape` that the key wasn't handled.
  if (!stack.press()) event.preventDefault();
});

// An Escape that closes the browser's date picker reaches the page as a `keyup` alone.
let isEscapeDown = false;
window.addEventListener("keydown", ({ key }) => (isEscapeDown ||= key === "Escape"), true);
window.addEventListener(
  "keyup",
  (event) => {
    if (event.key !== "Escape" || !event.isTrusted) return;
    if (!isEscapeDown) event.stopImmediatePropagation();
    isEscapeDown = false;
  },
  true,
);

/** Handles the browser's Escape key, which its Back button triggers, too. */
export const onBackKey: ListenForBack = stack.listen;

/** Simulates Escape; returns whether it was handled. */
export const pressEscape = (): boolean =>
  document.dispatchEvent(new KeyboardEvent("keyup", { key: "Escape", bubbles: true, cancelable: true }));
