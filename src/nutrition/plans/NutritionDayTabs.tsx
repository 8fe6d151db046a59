import { ScrollView, View } from "react-native";
import { WEEK_DAY_TYPES } from "@/domain/nutrition/plan-week";
import type { WeekDayType } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Chip } from "@/ui/forms/Chip";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

export interface NutritionDayTabsProps {
  /** Any other value than a weekday selects none. */
  value: string;
  onChange: (day: WeekDayType) => void;
  /** One connected strip in place of seven chips. */
  segmented?: boolean;
}

function SegmentedDayTabs({ value, onChange }: NutritionDayTabsProps) {
  const { t } = useI18n();
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel={t("plans.nutritionEditor.dayTabs")}
      className="max-w-full rounded-12 border border-m-divider bg-m-paper"
    >
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        // A `ScrollView` clips touches, too: the padding makes room for the days' `hitSlop`.
        className="-my-2 grow-0"
        contentContainerClassName="grow py-2"
      >
        {WEEK_DAY_TYPES.map((day, index) => {
          const isSelected = day === value;
          return (
            <Pressable
              key={day}
              pressScale="none"
              hitSlop={{ top: 2, bottom: 2 }}
              accessibilityRole="tab"
              accessibilityState={{ selected: isSelected }}
              onPress={() => onChange(day)}
              className={cn(
                "min-h-40 min-w-42 grow items-center justify-center px-3",
                isSelected && "bg-m-primary/10",
                index === 0 && "rounded-s-11",
                index === WEEK_DAY_TYPES.length - 1 && "rounded-e-11",
              )}
            >
              <Text
                tone="inherit"
                className={cn(
                  "text-13",
                  isSelected ? "font-semibold text-brand-text" : "font-medium text-m-muted",
                )}
              >
                {t(`plans.nutritionEditor.dayShort.${day}`)}
              </Text>
            </Pressable>
          );
        })}
      </ScrollView>
    </View>
  );
}

/** Chooses the weekday of a plan that is edited. Only the strip can be scrolled, which large letters need. */
export function NutritionDayTabs({ segmented = false, ...props }: NutritionDayTabsProps) {
  const { t } = useI18n();
  const hasLargeLetters = useHasLargeFont();
  if (segmented || hasLargeLetters) return <SegmentedDayTabs {...props} />;
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel={t("plans.nutritionEditor.dayTabs")}
      className="w-full flex-row gap-4"
    >
      {WEEK_DAY_TYPES.map((day) => (
        <View key={day} className="shrink grow">
          <Chip
            size="small"
            accessibilityRole="tab"
            isTinted={day === props.value}
            label={t(`plans.nutritionEditor.dayShort.${day}`)}
            onPress={() => props.onChange(day)}
            className="justify-center self-stretch px-2"
          />
        </View>
      ))}
    </View>
  );
}
