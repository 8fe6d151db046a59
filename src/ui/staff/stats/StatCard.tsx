import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { groupedNumber } from "../../grouped-number";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Text } from "../../Text";
import { GLASS_SURFACE_CLASSES } from "../glass-classes";

export interface StatCardProps {
  icon?: IconName;
  label: string;
  /** Text as the person's language writes it. A bare number is grouped as in lists and exports. */
  value: ReactNode;
}

/** A figure that shares its row with others. */
export function StatCard({ icon, label, value }: StatCardProps) {
  return (
    <View className={cn("min-w-0 flex-1 p-14", GLASS_SURFACE_CLASSES)}>
      <View className="flex-row items-center gap-6">
        {icon ? <Icon n={icon} s={14} className="text-m-muted" /> : null}
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.8}
          className="min-w-0 flex-1 text-12 text-m-muted"
        >
          {label}
        </Text>
      </View>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        className="mt-8 font-semibold text-20 text-m-text"
        style={{ letterSpacing: -0.5 }}
      >
        {typeof value === "number" ? groupedNumber(value) : value}
      </Text>
    </View>
  );
}
