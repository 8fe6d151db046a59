import { useEffect, useRef } from "react";
import { View } from "react-native";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "../cn";
import { Icon } from "../Icon";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import type { MenuItem } from "./menu-item";

export interface MenuRowProps {
  item: MenuItem;
  selected: boolean;
  /** Found by type-ahead: takes the focus. */
  isFound: boolean;
  /** Without it the row is as high as its text. */
  height?: number;
  onPress: () => void;
}

export function MenuRow({ item, selected, isFound, height, onPress }: MenuRowProps) {
  const { label, detail, icon, disabled, destructive, isIrreversible, badge } = item;
  const row = useRef<View>(null);
  useEffect(() => {
    if (isFound) row.current?.focus();
  }, [isFound]);
  return (
    <Pressable
      ref={row}
      pressScale="none"
      isIrreversible={isIrreversible}
      accessibilityRole="menuitem"
      accessibilityState={{ selected, disabled: Boolean(disabled) }}
      disabled={disabled}
      onPress={onPress}
      className={cn("min-h-48 flex-row items-center px-20 active:bg-m-action", selected && "bg-m-primary/10")}
      style={height === undefined ? undefined : { height }}
    >
      {icon ? (
        <Icon n={icon} s={20} className={cn("me-14", destructive ? "text-m-error" : "text-m-muted")} />
      ) : null}
      <View className="min-w-0 flex-1">
        <Text
          numberOfLines={height === undefined ? undefined : detail ? 1 : 2}
          className={cn("text-16", destructive && "text-m-error")}
          style={{ textAlign: ALIGN_TO_START }}
        >
          {label}
        </Text>
        {detail ? (
          <Text numberOfLines={1} className="text-13 text-m-muted" style={{ textAlign: ALIGN_TO_START }}>
            {detail}
          </Text>
        ) : null}
      </View>
      {badge ? (
        <View className="ms-8 min-w-22 items-center rounded-full bg-m-primary px-7 py-2">
          <Text className="font-bold text-12 text-m-on-primary">{badge}</Text>
        </View>
      ) : null}
      {selected ? <Icon n="ph-check" s={18} className="ms-8 text-brand-text" /> : null}
    </Pressable>
  );
}
