import { useState } from "react";
import { ScrollView, View } from "react-native";
import {
  clampDaysPerWeek,
  groupExercisesByDay,
  TRAINING_DAYS_MAX,
  TRAINING_DAYS_MIN,
  type TrainingFormExercise,
  trainingDayDisplayName,
  trainingDayIndexes,
} from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { IconButton, type IconButtonProps } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useTabInView } from "@/ui/tabs/use-tab-in-view";
import { useRetainedValue } from "@/ui/use-retained-value";
import { RemovalDialog } from "./RemovalDialog";
import { type RenamedDay, RenameTrainingDaySheet } from "./RenameTrainingDaySheet";

export interface TrainingDayTabsProps {
  activeDay: number;
  onChange: (day: number) => void;
  /** The rows of all days. */
  exercises?: readonly TrainingFormExercise[];
  daysPerWeek?: string | number;
  sessionNames?: readonly string[];
  onAddDay?: () => void;
  onRemoveDay?: (day: number) => void;
  onRenameDay?: (day: number, name: string) => void;
}

interface RemovedDay {
  day: number;
  label: string;
  count: number;
}

/** The training days of a workout as tabs, with buttons to rename, add and remove them. */
export function TrainingDayTabs({
  activeDay,
  onChange,
  exercises = [],
  daysPerWeek = 3,
  sessionNames = [],
  onAddDay,
  onRemoveDay,
  onRenameDay,
}: TrainingDayTabsProps) {
  const { t } = useI18n();
  const [renamed, setRenamed] = useState<RenamedDay | null>(null);
  const [removed, setRemoved] = useState<RemovedDay | null>(null);
  const { shown: asked } = useRetainedValue(removed);
  const dayCount = clampDaysPerWeek(daysPerWeek);
  const { strip, measure } = useTabInView(activeDay, dayCount);
  const rowsByDay = groupExercisesByDay(exercises);

  return (
    <View className="flex-row items-center gap-8">
      <ScrollView
        {...strip}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        accessibilityRole="tablist"
        accessibilityLabel={t("plans.editor.dayTabs")}
        className="flex-1"
        contentContainerClassName="gap-8"
      >
        {trainingDayIndexes(dayCount).map((day) => {
          const isActive = day === activeDay;
          const label = trainingDayDisplayName(day, sessionNames, t);
          const count = rowsByDay[day]?.rows.length ?? 0;
          return (
            <View
              key={day}
              onLayout={measure(day)}
              className={cn(
                "min-h-44 flex-row items-center overflow-hidden rounded-12 border",
                isActive ? "border-brand bg-brand" : "border-border",
              )}
            >
              <Pressable
                pressScale="none"
                accessibilityRole="tab"
                aria-selected={isActive}
                onPress={() => onChange(day)}
                className="self-stretch max-w-200 justify-center px-16"
              >
                <Text
                  variant="label"
                  tone="inherit"
                  numberOfLines={1}
                  className={cn("font-semibold", isActive ? "text-on-brand" : "text-ink")}
                >
                  {label}
                  {count > 0 ? (
                    <Text variant="label" tone="inherit" className="opacity-70">{`  (${count})`}</Text>
                  ) : null}
                </Text>
              </Pressable>
              {isActive && onRenameDay ? (
                <TabAction
                  n="ph-pencil-simple"
                  accessibilityLabel={t("plans.editor.renameDay", { day: label })}
                  onPress={() => setRenamed({ day, name: sessionNames[day] ?? "" })}
                />
              ) : null}
              {isActive && onRemoveDay && dayCount > TRAINING_DAYS_MIN ? (
                <TabAction
                  n="ph-trash"
                  accessibilityLabel={t("plans.editor.removeDay", { day: label })}
                  onPress={() => setRemoved({ day, label, count })}
                />
              ) : null}
            </View>
          );
        })}
      </ScrollView>
      {onAddDay && dayCount < TRAINING_DAYS_MAX ? (
        <IconButton
          n="ph-plus"
          size={44}
          accessibilityLabel={t("plans.editor.addDay")}
          onPress={onAddDay}
          className="bg-m-action"
        />
      ) : null}
      {onRenameDay ? (
        <RenameTrainingDaySheet target={renamed} onClose={() => setRenamed(null)} onRename={onRenameDay} />
      ) : null}
      <RemovalDialog
        open={removed !== null}
        title={t("plans.editor.deleteDayTitle")}
        body={t(asked?.count ? "plans.editor.deleteDayConfirm" : "plans.editor.deleteDayConfirmEmpty", {
          day: asked?.label ?? "",
          count: asked?.count ?? 0,
        })}
        cancelLabel={t("no")}
        confirmLabel={t("yes")}
        onClose={() => setRemoved(null)}
        onConfirm={() => removed && onRemoveDay?.(removed.day)}
      />
    </View>
  );
}

const TabAction = (props: Pick<IconButtonProps, "n" | "accessibilityLabel" | "onPress">) => (
  <IconButton
    {...props}
    s={16}
    size={44}
    hitSlop={0}
    iconClassName="text-on-brand"
    className="rounded-none border-on-brand/30 border-s"
  />
);
