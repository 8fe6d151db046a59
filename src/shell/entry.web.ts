// Fast Refresh has to be set up before anything else.
import "@expo/metro-runtime";

// Not while the browser still reads this file: an error that is thrown then, and caught, makes it read all of it again.
queueMicrotask(() => {
  require("./start-up");
  require("./first-question");
  // Before the router, so that its `popstate` listener is registered first.
  require("@/platform/browser-back");
  require("expo-router/entry");
});
