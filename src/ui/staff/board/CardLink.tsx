import { Pressable } from "../../Pressable";
import { Text } from "../../Text";

/** Leads on from a card, at the end of its title. */
export function CardLink({ label, onClick }: { label: string; onClick?: () => void }) {
  return (
    <Pressable pressScale="none" onPress={onClick} hitSlop={12}>
      <Text tone="brand" className="font-semibold text-13">
        {label}
      </Text>
    </Pressable>
  );
}
