// The scroller that keeps fields above the keyboard. It is the real one, since the views that it draws decide who gets
// the finger; only what it hears of the keyboard and of the focused field is missing.
jest.mock("react-native-keyboard-controller/lib/commonjs/specs/NativeKeyboardController", () => ({
  default: {
    addListener: () => undefined,
    removeListeners: () => undefined,
    viewPositionInWindow: async () => ({ x: 0, y: 0 }),
  },
}));
jest.mock("react-native-keyboard-controller/lib/commonjs/hooks", () => ({
  ...require("react-native-keyboard-controller/jest"),
  useReanimatedFocusedInput: () => ({ input: { value: null }, update: () => new Promise(() => undefined) }),
}));
jest.mock("react-native-keyboard-controller/lib/commonjs/internal", () => ({
  useEventHandlerRegistration: () => () => () => undefined,
}));

export const KeyboardAwareScrollView =
  require("react-native-keyboard-controller/lib/commonjs/components/KeyboardAwareScrollView").default;
