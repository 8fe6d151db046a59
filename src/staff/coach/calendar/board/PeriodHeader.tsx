import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Chip } from "@/ui/forms/Chip";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface PeriodHeaderProps {
  monthTitle: string;
  isMonthOpen: boolean;
  onToggleMonth: () => void;
  onToday: () => void;
  onPrev: () => void;
  onNext: () => void;
}

/** The month, which opens its grid, and buttons to page through time. */
export function PeriodHeader({
  monthTitle,
  isMonthOpen,
  onToggleMonth,
  onToday,
  onPrev,
  onNext,
}: PeriodHeaderProps) {
  const { t } = useI18n();
  const hasLargeLetters = useHasLargeFont();
  const title = (
    <Pressable
      pressScale="none"
      aria-expanded={isMonthOpen}
      onPress={onToggleMonth}
      className="min-h-44 min-w-0 flex-1 flex-row items-center gap-6 px-4"
    >
      <Text numberOfLines={2} className="shrink font-bold text-18 capitalize">
        {monthTitle}
      </Text>
      <Icon n={isMonthOpen ? "ph-caret-up" : "ph-caret-down"} s={14} className="text-m-muted" />
    </Pressable>
  );
  const controls = (
    <View className="flex-row items-center gap-6">
      <IconButton
        countsEachTap
        n="ph-caret-left"
        mirrorInRtl
        className="bg-m-action"
        iconClassName="text-m-text"
        accessibilityLabel={t("coach.calendar.prevPeriod")}
        onPress={onPrev}
      />
      {hasLargeLetters ? <View className="flex-1" /> : title}
      <Chip label={t("adminx.todayBtn")} onPress={onToday} className="self-center" />
      <IconButton
        countsEachTap
        n="ph-caret-right"
        mirrorInRtl
        className="bg-m-action"
        iconClassName="text-m-text"
        accessibilityLabel={t("coach.calendar.nextPeriod")}
        onPress={onNext}
      />
    </View>
  );
  if (!hasLargeLetters) return controls;
  return (
    <View>
      <View className="flex-row">{title}</View>
      {controls}
    </View>
  );
}
