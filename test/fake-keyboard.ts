// react-native-keyboard-controller for tests, with a keyboard that opens and closes.

type Listener = (event: { height: number }) => void;

const listeners = new Map<string, Set<Listener>>();

export const KeyboardEvents = {
  addListener: (name: string, listener: Listener) => {
    const heard = listeners.get(name) ?? new Set();
    listeners.set(name, heard.add(listener));
    return { remove: () => void heard.delete(listener) };
  },
};

const tell = (height: number, ...names: string[]) => {
  for (const name of names) for (const listener of listeners.get(name) ?? []) listener({ height });
};

/** KeyboardAnimationCallback.kt: the height is measured in the window, so it includes the system's buttons. */
export const openKeyboard = (height = 300) => tell(height, "keyboardWillShow", "keyboardDidShow");

/** The back key closes the keyboard alone: the field keeps the focus, and no `onBlur` comes. */
export const closeKeyboard = () => tell(0, "keyboardWillHide", "keyboardDidHide");
