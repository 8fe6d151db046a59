import { useState } from "react";
import { View } from "react-native";
import { failureStatus } from "@/data/device/failure-kinds";
import { measureProblem } from "@/domain/health/measure-problem";
import { createdIdOf } from "@/hooks/core/created-id";
import { useAddMeasurement } from "@/hooks/day/measurements";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { today } from "@/platform/today";
import { isSavedOffline } from "@/sync/queued-write-result";
import { DateTimeField } from "@/ui/forms/DateTimeField";
import { Icon } from "@/ui/Icon";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Field, Label } from "@/ui/staff/Field";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";
import { MEASUREMENT_FIELDS, NOTHING_MEASURED, placeholderOf, typedMeasurements } from "./measurement-form";
import { PhotoStep } from "./PhotoStep";
import { StepMarker } from "./StepMarker";

interface CoachProgressLogDialogProps {
  clientId: string;
  open: boolean;
  onClose: () => void;
}

const isRefused = (error: Error) => failureStatus(error) === 403 || /403|Forbidden/.test(error.message);

function LogSteps({ clientId, open, onClose }: CoachProgressLogDialogProps) {
  const { t } = useI18n();
  const [date, setDate] = useState<string>(today);
  const [texts, setTexts] = useState(NOTHING_MEASURED);
  /** Set once the first step is done. */
  const [measured, setMeasured] = useState<{ id: string | null } | null>(null);
  const add = useAddMeasurement({
    onSuccess: (answer) =>
      isSavedOffline(answer)
        ? toast.success(t("offline.queuedToast"), { description: t("progress.sections.measurements") })
        : toast.success(t("progress.toast.success")),
    onError: (error) =>
      toast.error(t(isRefused(error) ? "progress.toast.forbidden" : "progress.toast.failed")),
  });

  const isTyped = Object.values(texts).some((text) => text.trim() !== "");
  const isWrong = MEASUREMENT_FIELDS.some((field) => measureProblem(field, texts[field], t) !== null);

  const save = () => {
    const figures = typedMeasurements(texts);
    if (!figures) toast.error(t("progress.toast.enterMeasurement"));
    else
      add.mutate(
        { clientId, date, ...figures },
        { onSuccess: (answer) => setMeasured({ id: createdIdOf(answer) }) },
      );
  };

  const footer = measured ? (
    <View className="flex-row gap-10">
      <AdminButton variant="ghost" onPress={onClose}>
        {t("progress.logWizard.skipPhotos")}
      </AdminButton>
      {/* The `key` makes it a new button, which ignores a double tap on "Next: Photos". */}
      <AdminButton key="done" variant="primary" startIcon="ph-check" onPress={onClose}>
        {t("progress.logWizard.saveDone")}
      </AdminButton>
    </View>
  ) : (
    <View className="flex-row gap-10">
      <AdminButton variant="ghost" onPress={onClose}>
        {t("common.cancel")}
      </AdminButton>
      <AdminButton
        variant="primary"
        endIcon={<Icon n="ph-arrow-right" s={20} mirrorInRtl />}
        disabled={add.isPending || isWrong}
        onPress={save}
      >
        {t(add.isPending ? "common.saving" : "progress.logWizard.nextPhotos")}
      </AdminButton>
    </View>
  );

  return (
    <AdminModal
      open={open}
      onClose={onClose}
      isUnsaved={isTyped && !measured}
      title={t(measured ? "progress.logWizard.photosTitle" : "progress.metrics.logTitle")}
      footer={footer}
    >
      <View accessibilityLabel={t("progress.logWizard.stepsLabel")} className="flex-row items-center gap-8">
        <StepMarker number={1} label={t("progress.logWizard.stepMetrics")} isActive={!measured} />
        <Icon n="ph-caret-right" s={14} className="text-m-muted" mirrorInRtl />
        <StepMarker number={2} label={t("progress.logWizard.stepPhotos")} isActive={Boolean(measured)} />
      </View>
      {measured ? (
        <PhotoStep clientId={clientId} measurementId={measured.id} day={date} />
      ) : (
        <>
          <Field>
            <Label>{t("progress.metrics.date")}</Label>
            <DateTimeField
              value={date}
              onChange={setDate}
              maximumDate={new Date(now())}
              disabled={add.isPending}
              className="min-h-48 justify-center rounded-8 px-16"
            />
          </Field>
          <View className="flex-row flex-wrap justify-between gap-y-12">
            {MEASUREMENT_FIELDS.map((field) => (
              <TextField
                key={field}
                numeric
                label={t(`progress.metrics.${field}`)}
                placeholder={t(placeholderOf(field))}
                value={texts[field]}
                onChangeText={(text) => setTexts((before) => ({ ...before, [field]: text }))}
                error={measureProblem(field, texts[field], t) ?? false}
                editable={!add.isPending}
                className="w-[48.5%]"
              />
            ))}
          </View>
        </>
      )}
    </AdminModal>
  );
}

/** Logs a client's measurements, then photos if wanted. Its state is reset for each opening. */
export function CoachProgressLogDialog({ open, ...rest }: CoachProgressLogDialogProps) {
  const { shown, opening } = useRetainedValue(open);
  return shown && <LogSteps key={opening} open={open} {...rest} />;
}
