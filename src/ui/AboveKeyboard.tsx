import type { ReactNode } from "react";
import { View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

/** Fills the available height down to the keyboard, wherever it is on the screen. */
export const AboveKeyboard = ({ children }: { children: ReactNode }) => (
  <KeyboardAvoidingView automaticOffset behavior="padding" style={{ flex: 1 }}>
    {/* An inner view, because absolutely positioned children ignore the padding of their parent. */}
    <View className="flex-1">{children}</View>
  </KeyboardAvoidingView>
);
