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
  /** How many are in it; 1 for an exercise that stands for itself. */
  count: number;
  children: ReactNode;
}

/**
 * Around each exercise. Those that are done without a rest between them stand on one card, and each has its part of it:
 * so an exercise that joins others, or leaves them, is never drawn anew, and keeps what is typed in it.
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
        // Only cards have room between them.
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
