import type { ReactNode } from "react";
import { View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

/** Takes the height that there is, and ends where the keyboard begins. It may stand anywhere on the screen. */
export const AboveKeyboard = ({ children }: { children: ReactNode }) => (
  <KeyboardAvoidingView automaticOffset behavior="padding" style={{ flex: 1 }}>
    {/* What is pinned to the lower edge takes no notice of a padding. */}
    <View className="flex-1">{children}</View>
  </KeyboardAvoidingView>
);
