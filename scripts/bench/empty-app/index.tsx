import { useState } from "react";
import { TextInput, View } from "react-native";

/** What the toolchain costs by itself: one screen with one field. */
export default function Empty() {
  const [text, setText] = useState("");
  return (
    <View>
      <TextInput testID="field" value={text} onChangeText={setText} />
    </View>
  );
}
