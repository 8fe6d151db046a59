import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

/** The middle of a row's head, where its dot stands. */
const DOT_AT = 36;
const LINE = "absolute start-12 w-2 bg-m-primary";

interface SupersetPartProps {
  /** The place in its superset. */
  place: number;
  /** The size of its superset; 1 for a single exercise. */
  count: number;
  children: ReactNode;
}

/**
 * Wraps each exercise. The card of a superset consists of its exercises' parts, so that an exercise that joins or
 * leaves one isn't remounted and keeps what is typed in it.
 */
export function SupersetPart({ place, count, children }: SupersetPartProps) {
  const { t, isRtl } = useI18n();
  const isGrouped = count > 1;
  const isFirst = place === 0;
  const isLast = place === count - 1;
  return (
    <View
      className={cn(
        isGrouped && "overflow-hidden border-m-primary border-x bg-m-paper",
        isGrouped && isFirst && "rounded-t-16 border-t",
        isGrouped && isLast && "rounded-b-16 border-b",
        // Removes the list's gap within a card.
        !isFirst && "-mt-12",
      )}
    >
      {isGrouped && isFirst ? (
        <View className="flex-row items-center gap-6 bg-brand-tint px-12 py-6">
          <Icon n="ph-link" s={14} className="text-brand-text" />
          <Text className={cn("font-semibold text-12 text-brand-text uppercase", !isRtl && "tracking-wide6")}>
            {t("app.library.exercise.supersetBadge")}
          </Text>
        </View>
      ) : null}
      <View className={cn(isGrouped && "ps-16", !isFirst && "border-m-divider border-t")}>
        {isFirst ? null : <View className={LINE} style={{ top: 0, height: DOT_AT }} />}
        {isLast ? null : <View className={LINE} style={{ top: DOT_AT, bottom: 0 }} />}
        {isGrouped ? (
          <View className="absolute start-9 size-8 rounded-full bg-m-primary" style={{ top: DOT_AT - 4 }} />
        ) : null}
        {children}
      </View>
    </View>
  );
}
