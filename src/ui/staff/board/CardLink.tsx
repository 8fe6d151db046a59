import { Pressable } from "../../Pressable";
import { Text } from "../../Text";

/** A link at the end of a card's title. */
export function CardLink({ label, onClick }: { label: string; onClick?: () => void }) {
  return (
    <Pressable pressScale="none" onPress={onClick} hitSlop={{ top: 12, bottom: 12, left: 8, right: 8 }}>
      <Text tone="brand" className="font-semibold text-13">
        {label}
      </Text>
    </Pressable>
  );
}
