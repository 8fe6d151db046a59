import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";

export interface ChoiceOption<Id extends string> {
  id: Id;
  label: string;
  description?: string;
  icon?: IconName;
}

interface ChoiceListSheetProps<Id extends string> {
  open: boolean;
  onClose?: () => void;
  title: string;
  options: readonly ChoiceOption<Id>[];
  selectedId: string;
  onSelect: (id: Id) => void;
}

interface ChoiceProps {
  option: ChoiceOption<string>;
  selected: boolean;
  onPress: () => void;
}

function Choice({ option: { label, description, icon }, selected, onPress }: ChoiceProps) {
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="radio"
      accessibilityState={{ selected, checked: selected }}
      onPress={onPress}
      className={cn(
        "min-h-56 flex-row items-center gap-12 rounded-16 px-16 py-10",
        selected ? "bg-m-selected" : "active:bg-m-action",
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

/** A short list with a check mark on what is set now. Choosing leaves it open: its owner closes it. */
export function ChoiceListSheet<Id extends string>({
  open,
  onClose,
  title,
  options,
  selectedId,
  onSelect,
}: ChoiceListSheetProps<Id>) {
  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={title} onClose={onClose} />
      <View accessibilityRole="radiogroup" accessibilityLabel={title} className="gap-4 pb-16">
        {options.map((option) => (
          <Choice
            key={option.id}
            option={option}
            selected={option.id === selectedId}
            onPress={() => onSelect(option.id)}
          />
        ))}
      </View>
    </Sheet>
  );
}
