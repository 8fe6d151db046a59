import { ScrollView, View } from "react-native";
import type { WorkoutPlanSlide } from "@/domain/training/active-plan";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ExercisePreviewList } from "./ExercisePreviewList";

interface WorkoutPlanDayListProps {
  plan: WorkoutPlanSlide | null;
  onActiveDayChange: (routineId: string, day: number) => void;
}

/** The days of a weekly workout, with the exercises of the one that is chosen. */
export function WorkoutPlanDayList({ plan, onActiveDayChange }: WorkoutPlanDayListProps) {
  const { t } = useI18n();
  const days = plan?.daySlides ?? [];
  const selected = days.find(({ dayOfWeek }) => dayOfWeek === plan?.activeDayOfWeek) ?? days[0];
  if (!plan || !selected) return null;
  const { items, hiddenExerciseCount } = selected;
  return (
    <View className="gap-12">
      {days.length > 1 ? (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          accessibilityRole="tablist"
          accessibilityLabel={t("app.day.trainingDayTabs")}
          // A scroll view clips touches, too: the padding makes room for the tabs' `hitSlop`.
          className="-my-2"
          contentContainerClassName="gap-8 py-2"
        >
          {days.map((day) => (
            <DayTab
              key={day.dayOfWeek}
              day={day}
              isSelected={day === selected}
              onPress={() => onActiveDayChange(plan.routineId ?? "", day.dayOfWeek)}
            />
          ))}
        </ScrollView>
      ) : null}
      {items.length === 0 ? (
        <Text variant="body-sm" tone="secondary">
          {t("app.fitness.noExercisesYet")}
        </Text>
      ) : (
        <ExercisePreviewList
          items={items}
          hiddenExerciseCount={hiddenExerciseCount}
          moreLabel={t("app.day.moreExercises", { count: hiddenExerciseCount })}
        />
      )}
    </View>
  );
}

interface DayTabProps {
  day: WorkoutPlanSlide["daySlides"][number];
  isSelected: boolean;
  onPress: () => void;
}

function DayTab({ day, isSelected, onPress }: DayTabProps) {
  const tone = isSelected ? "text-brand-text" : "text-m-muted";
  return (
    <Pressable
      pressScale="button"
      hitSlop={{ top: 2, bottom: 2 }}
      accessibilityRole="tab"
      aria-selected={isSelected}
      onPress={onPress}
      className={cn(
        "min-h-40 flex-row items-center gap-6 rounded-full border px-14",
        isSelected ? "border-transparent bg-brand-tint" : "border-border",
      )}
    >
      <Text tone="inherit" className={cn("font-semibold text-13", tone)}>
        {day.label}
      </Text>
      <View className="min-w-20 items-center rounded-full bg-m-action px-6">
        <Text tone="inherit" className={cn("font-medium text-11", tone)}>
          {day.exerciseCount}
        </Text>
      </View>
      {day.isToday ? <View className="size-6 rounded-full bg-brand" /> : null}
    </Pressable>
  );
}
