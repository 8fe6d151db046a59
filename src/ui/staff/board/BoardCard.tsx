import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Num } from "../../Num";
import { Pressable } from "../../Pressable";
import { Text } from "../../Text";
import { GLASS_SURFACE_CLASSES } from "../glass-classes";

export interface BoardCardProps {
  icon?: IconName;
  title: string;
  count?: number;
  /** Makes the header pressable, but not the rows below it. */
  onPress?: () => void;
  /** Shown instead of the rows. */
  empty?: string | null | false;
  footer?: ReactNode;
  children?: ReactNode;
}

export const CountPill = ({ value }: { value: number }) => (
  <View className="min-w-24 items-center rounded-full bg-m-bg px-8 py-2">
    <Num className="text-center font-bold text-12">{value}</Num>
  </View>
);

/** A card of a staff dashboard: its header, and rows that ask for attention. */
export function BoardCard({ icon, title, count, onPress, empty, footer, children }: BoardCardProps) {
  const header = (
    <>
      {icon ? <Icon n={icon} s={17} className="text-m-muted" /> : null}
      <Text
        numberOfLines={1}
        // Inside a button, it is the button's label.
        accessibilityRole={onPress ? undefined : "header"}
        className="min-w-0 flex-1 font-semibold text-16"
      >
        {title}
      </Text>
      {count === undefined ? null : <CountPill value={count} />}
      {onPress ? <Icon n="ph-caret-right" s={16} className="text-m-muted" mirrorInRtl /> : null}
    </>
  );
  const look = "min-h-56 flex-row items-center gap-10 border-border border-b px-16 py-8";
  return (
    <View className={cn("overflow-hidden", GLASS_SURFACE_CLASSES)}>
      {onPress ? (
        <Pressable
          pressScale="none"
          onPress={onPress}
          className={cn(look, "-outline-offset-2 active:bg-m-action")}
        >
          {header}
        </Pressable>
      ) : (
        <View className={look}>{header}</View>
      )}
      {empty ? <Text className="p-16 text-14 text-m-muted">{empty}</Text> : children}
      {footer}
    </View>
  );
}
