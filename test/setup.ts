// Runs before every test file: the native halves of a few packages, in JavaScript.
import "react-native-gesture-handler/jestSetup";
// The settings alone: the whole library would slow down every test of a plain function.
import { configure } from "@testing-library/react-native/build/config";

configure({ asyncUtilTimeout: 10_000 });

// expo-router's test library puts this in place of the package.
jest.mock("react-native-reanimated/mock", () => ({
  ...jest.requireActual("react-native-reanimated/mock"),
  Easing: {
    ...jest.requireActual("react-native-reanimated/mock").Easing,
    bezierFn: () => (progress: number) => progress,
  },
  useReducedMotion: () => false,
  // As in the app the same in every drawing: an effect that hangs on it would else run without end.
  useSharedValue: (start: unknown) =>
    require("react").useState(() =>
      jest.requireActual("react-native-reanimated/mock").useSharedValue(start),
    )[0],
  useFrameCallback: () => ({ setActive: () => undefined, isActive: false, callbackId: -1 }),
  LayoutAnimationConfig: ({ children }: { children?: unknown }) => children,
}));
// What is loaded ahead in a quiet moment would come after the test has ended.
jest.mock("@/platform/quiet-moment", () => ({ inQuietMoment: () => undefined }));
// Tests tap faster than anybody could, and mean each tap.
jest.mock("@/ui/use-meant-taps", () => ({
  useMeantTaps: () => ({ isForThis: () => true, counts: () => true }),
  noteChangedView: () => undefined,
  noteGestureTap: () => undefined,
  HABIT_MS: 0,
}));
jest.mock("@/ui/use-touches-once-seen", () => ({
  useTouchesOnceSeen: () => "auto",
  useTouchesOnceStill: () => ({}),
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
// The zone in which the tests reckon, and no other.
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
Object.assign(globalThis.expo.modules, {
  ExpoPushTokenManager: require("./fake-notifications").pushTokenManager,
});
const { Dimensions, NativeModules } = require("react-native");
NativeModules.HealthConnect = require("./fake-health-connect").nativeHalf;
// React Native's own stand-in has letters twice as large as usual.
Dimensions.set({ window: { ...Dimensions.get("window"), fontScale: 1 } });
// On a phone the app's settings are built in; addresses that lead back into the app are made from them.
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
jest.mock("@gorhom/bottom-sheet", () => require("./fake-bottom-sheet"));
