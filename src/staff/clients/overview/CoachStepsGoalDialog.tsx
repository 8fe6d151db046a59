import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { numberFormatFor } from "@/domain/formatters";
import { MOST_STEPS, STEPS_GOAL_PRESETS, typedStepsGoal } from "@/domain/staff/steps-goal";
import { useSetClientStepsGoal } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { Dialog } from "@/ui/Dialog";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

interface StepsGoalProps {
  open: boolean;
  onClose: () => void;
  clientId: string;
  /** The present goal; null for none, undefined as long as it isn't known. */
  value?: number | null;
}

function StepsGoalForm({ open, onClose, clientId, value }: StepsGoalProps) {
  const { t, locale } = useI18n();
  const [typed, setTyped] = useState<string | null>(null);
  const set = useSetClientStepsGoal({
    onSuccess: () => toast.success(t("coach.stepsGoal.saved")),
    onError: (error) => toast.error(failureText(error, t("coach.stepsGoal.saveFailed"))),
  });
  const number = numberFormatFor(locale);
  const text = typed ?? String(value ?? "");
  const goal = typedStepsGoal(text);
  const save = (targetSteps: number | null) => set.mutate({ clientId, targetSteps }, { onSuccess: onClose });
  return (
    <Dialog
      open={open}
      onClose={onClose}
      dismissable={!set.isPending}
      isSaving={set.isPending}
      title={t("coach.stepsGoal.title")}
      actions={
        <>
          {typeof value === "number" ? (
            <AdminButton
              variant="ghost"
              size="sm"
              className="me-auto px-8"
              disabled={set.isPending}
              onPress={() => save(null)}
            >
              {t("coach.stepsGoal.remove")}
            </AdminButton>
          ) : null}
          <View className="shrink flex-row flex-wrap justify-end gap-8">
            <AdminButton size="sm" disabled={set.isPending} onPress={onClose}>
              {t("common.cancel")}
            </AdminButton>
            <AdminButton
              variant="primary"
              size="sm"
              disabled={set.isPending || !goal}
              onPress={() => goal && save(goal)}
            >
              {t("common.save")}
            </AdminButton>
          </View>
        </>
      }
    >
      <View className="gap-14">
        <Text className="text-13 text-m-muted">{t("coach.stepsGoal.hint")}</Text>
        <TextField
          label={t("coach.stepsGoal.label")}
          value={text}
          onChangeText={setTyped}
          numeric
          decimal={false}
          autoFocus
          error={goal === undefined && t("coach.stepsGoal.invalid", { maximum: number.format(MOST_STEPS) })}
        />
        <View className="flex-row flex-wrap gap-8">
          {STEPS_GOAL_PRESETS.map((steps) => (
            <AdminButton
              key={steps}
              size="sm"
              variant={steps === goal ? "primary" : "secondary"}
              className="min-w-0 px-8"
              onPress={() => setTyped(String(steps))}
            >
              {number.format(steps)}
            </AdminButton>
          ))}
        </View>
      </View>
    </Dialog>
  );
}

/** Sets how many steps a day a client is to take. */
export function CoachStepsGoalDialog({ open, ...form }: StepsGoalProps) {
  const { shown, opening } = useRetainedValue(open);
  return shown && <StepsGoalForm key={opening} open={open} {...form} />;
}
