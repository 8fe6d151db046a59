import { pressEscape } from "./back-key.web";
import type { watchBrowserButtons as watch } from "./browser-back";

const SPARE = "spare";

/**
 * Makes the browser's Back act like Android's back key. A page is only told after the browser has moved to an earlier
 * history entry. So it returns to its own entry, simulates Escape, and goes back only if that wasn't handled. A spare
 * entry below the app's first page keeps Back from leaving the app unnoticed. It is created at the first touch, because
 * browsers skip entries without user activation.
 */
function hearBack(navigation: Navigation): void {
  const here = () => navigation.currentEntry?.index ?? 0;
  const beside = (step: -1 | 1) => {
    const entry = navigation.entries()[here() + step];
    return entry?.sameDocument ? entry : undefined;
  };

  const makeSpare = () => {
    if (beside(-1)) return;
    navigation.updateCurrentEntry({ state: SPARE });
    history.pushState(history.state, "");
  };
  for (const touch of ["pointerup", "keydown"]) window.addEventListener(touch, makeSpare, true);

  /** The browser's Forward leads back into the app at the spare entry: skips it. */
  const leaveSpare = () => {
    const next = beside(1);
    if (next && navigation.currentEntry?.getState() === SPARE) void navigation.traverseTo(next.key);
  };
  leaveSpare();
  window.addEventListener("pageshow", leaveSpare);

  // Tells the router's navigation from the user's: not every browser sets `userInitiated`.
  let aim = -1;
  history.go = (steps = 0) => {
    aim = here() + steps;
    History.prototype.go.call(history, steps);
  };

  /** The history entries that the user goes back from and to. */
  let way: { from: number; to: number } | null = null;
  navigation.addEventListener("navigate", ({ navigationType, destination: { sameDocument, index } }) => {
    if (navigationType === "push") way = null;
    if (navigationType !== "traverse") return;
    if (sameDocument && index < here() && index !== aim) way = { from: way?.from ?? here(), to: index };
    aim = -1;
  });
  // Registered before the router's listener, so that the router never sees a Back that was handled.
  window.addEventListener("popstate", (event) => {
    if (!way) return;
    event.stopImmediatePropagation();
    const { from, to } = way;
    if (here() !== from) return history.go(from - here());
    way = null;
    if (pressEscape()) return;
    const earlier = navigation.entries().slice(0, to + 1);
    history.go(earlier.findLastIndex((entry) => entry.getState() !== SPARE) - from);
  });
}

// Without the Navigation API, Back keeps its usual meaning.
if (window.navigation) hearBack(window.navigation);

/**
 * Guards unsaved input against the browser's Forward: `leave` asks first, if the browser allows it. When the user leaves
 * the app, the browser shows its own question.
 */
export const watchBrowserButtons: typeof watch = ({ isFree, leave }) => {
  window.addEventListener("beforeunload", (event) => {
    if (!isFree()) event.preventDefault();
  });
  window.navigation?.addEventListener("navigate", (event) => {
    const { key, index } = event.destination;
    const isForward = event.userInitiated && index > (window.navigation.currentEntry?.index ?? 0);
    if (event.navigationType !== "traverse" || !isForward || !event.cancelable || isFree()) return;
    event.preventDefault();
    leave(() => void window.navigation.traverseTo(key));
  });
};
