import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ChipRow } from "./ChipRow";

/** Another way to add food than by its name. */
export interface AddFoodTool {
  id: string;
  icon: IconName;
  label: string;
  onPress: () => void;
}

export function AddFoodTools({ tools }: { tools: readonly AddFoodTool[] }) {
  if (tools.length === 0) return null;
  return (
    <ChipRow>
      {tools.map(({ id, icon, label, onPress }) => (
        <Pressable
          key={id}
          pressScale="button"
          hitSlop={{ top: 2, bottom: 2 }}
          accessibilityLabel={label}
          onPress={onPress}
          className="min-h-40 flex-row items-center gap-4 rounded-full bg-brand-tint px-10"
        >
          <Icon n={icon} s={18} className="text-brand-text" />
          <Text tone="brand" numberOfLines={1} className="font-semibold text-13">
            {label}
          </Text>
        </Pressable>
      ))}
    </ChipRow>
  );
}
