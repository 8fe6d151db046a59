import { useState } from "react";
import { View } from "react-native";
import type { TrainingForm } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { useKeyboardHeight } from "@/platform/keyboard/keyboard";
import { Button } from "@/ui/Button";
import { StepFlow, type StepFlowStep } from "@/ui/StepFlow";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { TrainingDayTabs } from "./TrainingDayTabs";
import { type MetaField, TrainingPlanDetails } from "./TrainingPlanDetails";
import { AddActions, TrainingPlanRows, type TrainingPlanRowsProps } from "./TrainingPlanRows";

export interface TrainingPlanFormProps extends Omit<TrainingPlanRowsProps, "isRoomy"> {
  form: TrainingForm;
  activeDay: number;
  onActiveDayChange: (day: number) => void;
  onUpdateMeta: (field: MetaField, text: string) => void;
  onRenameDay: (day: number, name: string) => void;
  /** Without it no day can be added. */
  onAddDay?: () => void;
  onRemoveDay: (day: number) => void;
  namePlaceholder?: string;
  hideMeta?: boolean;
  /** Leads through the form in steps, unless its layout is "single". */
  stepped?: boolean;
  layout?: "single" | "stepped";
  fillHeight?: boolean;
  finishLabel?: string;
  onFinish?: () => unknown;
  finishDisabled?: boolean;
}

/** The form of a workout with one or several days. Its parent holds the state. */
export function TrainingPlanForm(props: TrainingPlanFormProps) {
  const { form, activeRows, hideMeta = false, stepped = false, layout = "stepped", onFinish } = props;
  const { t } = useI18n();
  const [step, setStep] = useState(0);
  const [isNameTouched, setIsNameTouched] = useState(false);
  const isKeyboardOpen = useKeyboardHeight() > 0;
  const isSingle = layout === "single";
  const isNameMissing = form.name.trim() === "";
  const finishLabel = props.finishLabel ?? t("save");

  const details = hideMeta ? null : (
    <TrainingPlanDetails
      form={form}
      namePlaceholder={props.namePlaceholder}
      showNameError={isNameMissing && isNameTouched}
      onNameLeft={() => setIsNameTouched(true)}
      onUpdateMeta={props.onUpdateMeta}
    />
  );
  const days = (
    <TrainingDayTabs
      activeDay={props.activeDay}
      onChange={props.onActiveDayChange}
      exercises={form.exercises}
      daysPerWeek={form.daysPerWeek}
      sessionNames={form.sessionNames}
      onAddDay={props.onAddDay}
      onRemoveDay={props.onRemoveDay}
      onRenameDay={props.onRenameDay}
    />
  );
  const rows = <TrainingPlanRows {...props} isRoomy={isSingle || stepped} />;
  const addActions = activeRows.length > 0 ? <AddActions {...props} /> : null;

  if (isSingle) {
    return (
      <View className="flex-1 gap-12">
        {details}
        {days}
        <SheetScroll className="flex-1" contentContainerClassName="grow pb-12">
          {rows}
        </SheetScroll>
        <View className="gap-8">
          {/* Above an open keyboard, they would leave room for two sets. */}
          {isKeyboardOpen ? null : addActions}
          {onFinish ? (
            <Button
              variant="contained"
              fullWidth
              disabled={props.finishDisabled}
              onPress={() => void onFinish()}
              className="rounded-full"
            >
              {finishLabel}
            </Button>
          ) : null}
        </View>
      </View>
    );
  }
  if (!stepped) {
    return (
      <View className="gap-16">
        {details}
        {days}
        {rows}
      </View>
    );
  }

  const steps: StepFlowStep[] = [
    { key: "days", label: t("plans.editor.stepDays"), content: days, nextLabel: t("plans.editDay") },
    {
      key: "exercises",
      label: t("plans.editor.stepExercises"),
      content: (
        <View className="grow gap-12">
          {rows}
          {addActions}
        </View>
      ),
      ...(onFinish && {
        nextLabel: finishLabel,
        onNext: async () => onFinish(),
        canAdvance: !props.finishDisabled,
      }),
    },
  ];
  if (details) {
    const label = t("plans.editor.stepDetails");
    steps.unshift({ key: "details", label, content: details, canAdvance: !isNameMissing });
  }
  return (
    <View className={props.fillHeight ? "flex-1" : "min-h-300"}>
      <StepFlow steps={steps} index={step} onIndexChange={setStep} fill={props.fillHeight ?? false} />
    </View>
  );
}
