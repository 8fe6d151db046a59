import { View } from "react-native";
import { cn } from "../cn";
import { Icon } from "../Icon";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import type { MenuItem } from "./menu-item";

export interface MenuRowProps {
  item: MenuItem;
  selected: boolean;
  onPress: () => void;
}

export function MenuRow({ item, selected, onPress }: MenuRowProps) {
  const { label, icon, disabled, destructive, badge } = item;
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="menuitem"
      accessibilityState={{ selected, disabled: Boolean(disabled) }}
      disabled={disabled}
      onPress={onPress}
      className={cn("min-h-48 flex-row items-center px-20 active:bg-m-action", selected && "bg-m-primary/10")}
    >
      {icon ? (
        <Icon n={icon} s={20} className={cn("me-14", destructive ? "text-m-error" : "text-m-muted")} />
      ) : null}
      <Text className={cn("flex-1 text-16", destructive && "text-m-error")}>{label}</Text>
      {badge ? (
        <View className="ms-8 min-w-22 items-center rounded-full bg-m-primary px-7 py-2">
          <Text className="font-bold text-12 text-m-on-primary">{badge}</Text>
        </View>
      ) : null}
      {selected ? <Icon n="ph-check" s={18} className="ms-8 text-brand-text" /> : null}
    </Pressable>
  );
}
