// Runs before every test file: the native halves of a few packages, in JavaScript.
import "react-native-gesture-handler/jestSetup";

jest.mock("react-native-keyboard-controller", () => require("react-native-keyboard-controller/jest"));
jest.mock(
  "react-native-safe-area-context",
  () => require("react-native-safe-area-context/jest/mock").default,
);
jest.mock("expo-sqlite", () => require("./fake-sqlite"));
jest.mock("expo-sqlite/kv-store", () => ({
  __esModule: true,
  default: require("./fake-sqlite").keyValueStore,
}));
jest.mock("@react-native-community/netinfo", () =>
  require("@react-native-community/netinfo/jest/netinfo-mock"),
);
jest.mock("expo-crypto", () => require("./fake-crypto"));
