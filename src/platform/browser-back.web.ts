import type { watchBrowserButtons as watch } from "./browser-back";

/**
 * Holds whoever goes back or forward by the browser's own buttons. Within the app it is `leave` that asks, where the
 * browser lets a page do that; where the way leads out of the app, the browser asks in its own words.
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
