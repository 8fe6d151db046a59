import { Pressable } from "../Pressable";
import { Text } from "../Text";

export interface NoticeActionLabelProps {
  label: string;
  fill: string;
  ink: string;
  onPress: () => void;
}

/**
 * The pill that names a notice's action. A finger presses the notice as a whole; the pill itself answers only
 * to the keyboard and to screen readers.
 */
export function NoticeActionLabel({ label, fill, ink, onPress }: NoticeActionLabelProps) {
  return (
    <Pressable
      pressScale="none"
      pointerEvents="none"
      accessibilityLabel={label}
      onPress={onPress}
      className="min-h-36 min-w-44 items-center justify-center rounded-full px-14"
      style={{ backgroundColor: fill }}
    >
      <Text variant="label" tone="inherit" numberOfLines={1} style={{ color: ink }}>
        {label}
      </Text>
    </Pressable>
  );
}
