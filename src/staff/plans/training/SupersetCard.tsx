import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

/** The middle of a row's head, where its dot stands. */
const DOT_AT = 36;
const LINE = "absolute start-12 w-2 bg-m-primary";

/** Exercises that are done without a rest between them, on one card. */
export function SupersetCard({ rows }: { rows: readonly { id: string; content: ReactNode }[] }) {
  const { t, isRtl } = useI18n();
  return (
    <View className="overflow-hidden rounded-16 border border-m-primary bg-m-paper">
      <View className="flex-row items-center gap-6 bg-brand-tint px-12 py-6">
        <Icon n="ph-link" s={14} className="text-brand-text" />
        <Text className={cn("font-semibold text-12 text-brand-text uppercase", !isRtl && "tracking-wide6")}>
          {t("app.library.exercise.supersetBadge")}
        </Text>
      </View>
      {rows.map(({ id, content }, index) => (
        <View key={id} className={cn("ps-16", index > 0 && "border-m-divider border-t")}>
          {index > 0 ? <View className={LINE} style={{ top: 0, height: DOT_AT }} /> : null}
          {index < rows.length - 1 ? <View className={LINE} style={{ top: DOT_AT, bottom: 0 }} /> : null}
          <View className="absolute start-9 size-8 rounded-full bg-m-primary" style={{ top: DOT_AT - 4 }} />
          {content}
        </View>
      ))}
    </View>
  );
}
