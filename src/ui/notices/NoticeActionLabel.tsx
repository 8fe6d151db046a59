import { PressWithinGestures } from "@/platform/press-within-gestures";
import { Pressable } from "../Pressable";
import { Text } from "../Text";

export interface NoticeActionLabelProps {
  label: string;
  fill: string;
  ink: string;
  onPress: () => void;
}

/** The pill that does what a notice offers. Nothing else of the notice can be pressed. */
export function NoticeActionLabel({ label, fill, ink, onPress }: NoticeActionLabelProps) {
  return (
    <PressWithinGestures onPress={onPress}>
      <Pressable
        pressScale="none"
        hitSlop={8}
        accessibilityLabel={label}
        onPress={onPress}
        className="min-h-36 min-w-44 items-center justify-center rounded-full px-14"
        style={{ backgroundColor: fill }}
      >
        <Text variant="label" tone="inherit" numberOfLines={1} style={{ color: ink }}>
          {label}
        </Text>
      </Pressable>
    </PressWithinGestures>
  );
}
