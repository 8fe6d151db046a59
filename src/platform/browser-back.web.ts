import { pressEscape } from "./back-key.web";
import { createBackStack } from "./back-stack";
import type * as browserBack from "./browser-back";

// Makes the browser's Back act like Android's back key. A page is only told after the browser has moved to an earlier
// history entry. So the app keeps to a single entry, with a spare one below it: from there it returns, then handles Back.

const { go, pushState, replaceState } = History.prototype;
const isInApp = () => history.state?.isApp === true;
/** The open page's address. The spare entry's own is that of the first page. */
let address = location.href;

// The router's calls. It has its pages in memory, too, and doesn't wait long for a `popstate` after `go`.
history.replaceState = (state, ...rest) => {
  replaceState.call(history, { ...state, isApp: isInApp() }, ...rest);
  address = location.href;
};
history.pushState = history.replaceState;
history.go = () => undefined;

/** Makes the current entry the spare one. Only at a touch, because browsers skip entries without user activation. */
const addAppEntry = () => {
  if (!isInApp()) pushState.call(history, { ...history.state, isApp: true }, "", address);
};
for (const touch of ["pointerup", "keydown"]) window.addEventListener(touch, addAppEntry, true);

const stack = createBackStack();
let isReturning = false;
window.addEventListener("popstate", (event) => {
  // The browser's Forward, after the app had been left: the router opens the page.
  if (isInApp() && !isReturning) return;
  event.stopImmediatePropagation();
  isReturning = !isInApp();
  if (isReturning) history.forward();
  else if (!pressEscape() && !stack.press()) go.call(history, -2);
});

export const onBrowserBack: typeof browserBack.onBrowserBack = stack.listen;

export const askBeforeUnload: typeof browserBack.askBeforeUnload = (hasUnsaved) =>
  window.addEventListener("beforeunload", (event) => {
    if (hasUnsaved()) event.preventDefault();
  });
