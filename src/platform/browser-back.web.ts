import type { watchBrowserButtons as watch } from "./browser-back";

/**
 * Intercepts the browser's back and forward buttons while something would be lost. Within the app `leave` asks, if the
 * browser lets a page do that. If the way leads out of the app, the browser asks in its own words.
 */
export const watchBrowserButtons: typeof watch = ({ isFree, leave }) => {
  window.addEventListener("beforeunload", (event) => {
    if (!isFree()) event.preventDefault();
  });
  // Older browsers don't have it.
  window.navigation?.addEventListener("navigate", (event) => {
    const isByHand = event.navigationType === "traverse" && event.userInitiated;
    if (!isByHand || !event.cancelable || isFree()) return;
    event.preventDefault();
    const { key } = event.destination;
    leave(() => void window.navigation.traverseTo(key));
  });
};
