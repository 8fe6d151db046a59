// Runs before every test file: the native halves of a few packages, in JavaScript.
import "react-native-gesture-handler/jestSetup";

jest.mock("react-native-keyboard-controller", () => require("react-native-keyboard-controller/jest"));
jest.mock(
  "react-native-safe-area-context",
  () => require("react-native-safe-area-context/jest/mock").default,
);
