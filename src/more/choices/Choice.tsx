import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

export interface ChoiceOption<Id extends string> {
  id: Id;
  label: string;
  description?: string;
  icon?: IconName;
}

interface ChoiceProps {
  option: ChoiceOption<string>;
  selected: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** One option of a few, with a check mark if it is the current one. */
export function Choice({
  option: { label, description, icon },
  selected,
  disabled = false,
  onPress,
}: ChoiceProps) {
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="radio"
      accessibilityState={{ selected, checked: selected, disabled }}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-56 flex-row items-center gap-12 rounded-16 px-16 py-10",
        selected ? "bg-m-primary-light opacity-100" : "active:bg-m-action",
      )}
    >
      {icon ? (
        <View className="w-28">
          <Icon n={icon} s={22} className={selected ? "text-brand-text" : "text-ink-2"} />
        </View>
      ) : null}
      <View className="min-w-0 flex-1 gap-2">
        {/* As wide as its text: a name in another script would go to the other side. */}
        <Text className="self-start font-medium text-16">{label}</Text>
        {description ? (
          <Text tone="secondary" className="text-13">
            {description}
          </Text>
        ) : null}
      </View>
      <View className="w-20">
        {selected ? <Icon n="ph-check" s={20} className="text-brand-text" /> : null}
      </View>
    </Pressable>
  );
}
