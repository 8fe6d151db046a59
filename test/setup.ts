// Runs before every test file: replaces the native halves of packages.
import "react-native-gesture-handler/jestSetup";
// Imports only the configuration: the whole library would slow down every test of a plain function.
import { configure } from "@testing-library/react-native/build/config";

configure({ asyncUtilTimeout: 10_000 });

// expo-router's testing library replaces react-native-reanimated by this mock.
jest.mock("react-native-reanimated/mock", () => ({
  ...jest.requireActual("react-native-reanimated/mock"),
  Easing: {
    ...jest.requireActual("react-native-reanimated/mock").Easing,
    bezierFn: () => (progress: number) => progress,
  },
  useReducedMotion: () => false,
  // The same object at every render, as in the app: an effect that depends on it would otherwise run endlessly.
  useSharedValue: (start: unknown) =>
    require("react").useState(() =>
      jest.requireActual("react-native-reanimated/mock").useSharedValue(start),
    )[0],
  useFrameCallback: () => ({ setActive: () => undefined, isActive: false, callbackId: -1 }),
  LayoutAnimationConfig: ({ children }: { children?: unknown }) => children,
}));
// Preloading in idle moments would go on after the end of the test.
jest.mock("@/frame/run-when-idle", () => ({ runWhenIdle: () => undefined }));
// Tests let requests fail on purpose, and the log would bury their own output.
jest.mock("@/data/device/log-failure", () => ({ logFailure: jest.fn() }));
// Tests tap faster than anybody could, and mean each tap.
jest.mock("@/ui/use-tap-guard", () => ({
  useTapGuard: () => ({ isIntended: () => true, acceptTap: () => true }),
  noteViewChange: () => undefined,
  noteGestureTap: () => undefined,
  DOUBLE_TAP_MS: 0,
}));
jest.mock("@/ui/use-pointer-events-once-seen", () => ({
  usePointerEventsOnceSeen: () => "auto",
  usePointerEventsOnceStill: () => ({}),
}));
jest.mock("react-native-keyboard-controller", () => ({
  ...require("react-native-keyboard-controller/jest"),
  KeyboardEvents: require("./fake-keyboard").KeyboardEvents,
  KeyboardAwareScrollView: require("./keyboard-scroller").KeyboardAwareScrollView,
}));
jest.mock(
  "react-native-safe-area-context",
  () => require("react-native-safe-area-context/jest/mock").default,
);
jest.mock("expo-sqlite", () => require("./fake-sqlite"));
jest.mock("@react-native-community/netinfo", () =>
  require("@react-native-community/netinfo/jest/netinfo-mock"),
);
// The time zone of the test process.
jest.mock("expo-localization", () => ({
  ...jest.requireActual("expo-localization"),
  __esModule: true,
  getCalendars: () => [{ timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone }],
}));
jest.mock("expo-crypto", () => require("./fake-crypto"));
jest.mock("react-native-quick-crypto", () => require("./fake-quick-crypto"));
jest.mock("expo-secure-store", () => require("./fake-secure-store"));
jest.mock("@react-native-google-signin/google-signin", () => require("./fake-google"));
jest.mock("expo-image-picker", () => require("./fake-image-picker"));
jest.mock("expo-notifications", () => require("./fake-notifications"));
const { Dimensions, NativeModules } = require("react-native");
NativeModules.HealthConnect = require("./fake-health-connect").nativeHalf;
// React Native's own mock has letters twice as large as usual.
Dimensions.set({ window: { ...Dimensions.get("window"), fontScale: 1 } });
// On a phone the app's configuration is built in; deep links are derived from it.
jest.mock("expo-constants", () => {
  const actual = jest.requireActual("expo-constants");
  const settings = {
    expoConfig: { value: require("../app.json").expo },
    executionEnvironment: { value: actual.ExecutionEnvironment.Bare },
  };
  return { ...actual, __esModule: true, default: Object.create(actual.default, settings) };
});
// A development build doesn't look for updates either.
jest.mock("expo-updates", () => ({ isEnabled: false, reloadAsync: jest.fn() }));
jest.mock("expo-audio", () => require("./fake-audio"));
jest.mock("expo-video", () => ({
  useVideoPlayer: () => ({ play: () => undefined, addListener: () => ({ remove: () => undefined }) }),
  VideoView: () => null,
}));
jest.mock("expo-file-system", () => require("./fake-file-system"));
jest.mock("expo-file-system/legacy", () => require("./fake-file-system"));
jest.mock("@gorhom/bottom-sheet", () => require("./fake-bottom-sheet"));
