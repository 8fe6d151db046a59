import { View } from "react-native";
import { PressWithinGestures } from "@/platform/touch/press-within-gestures";
import { Pressable } from "../Pressable";
import { Text } from "../Text";

export interface NoticeActionLabelProps {
  label: string;
  fill: string;
  ink: string;
  onPress: () => void;
}

/** A notice's action button. Its touch area extends to the notice's edges. */
export const NoticeActionLabel = ({ label, fill, ink, onPress }: NoticeActionLabelProps) => (
  <PressWithinGestures onPress={onPress}>
    <Pressable
      pressScale="none"
      accessibilityLabel={label}
      onPress={onPress}
      className="justify-center self-stretch px-8"
    >
      <View
        className="min-h-36 min-w-44 items-center justify-center rounded-full px-10"
        style={{ backgroundColor: fill }}
      >
        <Text variant="label" tone="inherit" numberOfLines={1} style={{ color: ink }}>
          {label}
        </Text>
      </View>
    </Pressable>
  </PressWithinGestures>
);
