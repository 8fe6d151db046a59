// The real `KeyboardAwareScrollView`, since the views that it renders decide which gesture wins a touch. Only its
// events about the keyboard and the focused field are missing.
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
