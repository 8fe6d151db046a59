// Fast Refresh has to be set up before anything else.
import "@expo/metro-runtime";

// All tabs share the session: once another one has changed the account, this one would log for the new one. The reload
// doesn't ask about unsaved input, or it could be cancelled. This listener has to be the first for `beforeunload`.
let isOutdated = false;
window.addEventListener("beforeunload", (event) => isOutdated && event.stopImmediatePropagation());
window.addEventListener("storage", ({ key, oldValue }) => {
  if (key !== "korvane.localDataOwner" || !oldValue) return;
  isOutdated = true;
  location.reload();
});

// Not while the browser still reads this file: an error that is thrown then, and caught, makes it read all of it again.
queueMicrotask(() => {
  require("./start-up");
  require("./first-question");
  // Before the router, so that its `popstate` listener is registered first.
  require("@/platform/browser-back");
  require("expo-router/entry");
});
