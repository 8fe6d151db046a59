import { useRef, useState } from "react";
import { type TextInput, View } from "react-native";
import { offlineTextOr } from "@/data/device/failure-text";
import { measureProblem } from "@/domain/health/measure-problem";
import { useAddMeasurement } from "@/hooks/day/measurements";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { focusForTyping } from "@/platform/keyboard/keyboard";
import { today } from "@/platform/today";
import { isSavedOffline } from "@/sync/queued-write-result";
import { Button } from "@/ui/Button";
import { DateTimeField } from "@/ui/forms/DateTimeField";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { TextField } from "@/ui/TextField";
import { DialogActions } from "../DialogActions";
import { DialogTitle } from "../DialogTitle";

const FIELDS = [
  { name: "waist", label: "waist", placeholder: "86" },
  { name: "chest", label: "chest", placeholder: "104" },
  { name: "arms", label: "arm", placeholder: "37.5" },
] as const;

const EMPTY = { waist: "", chest: "", arms: "" };

/** Body measurements of a day. Each opening starts empty, with today's date. */
export function MeasurementForm({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  const [date, setDate] = useState<string>(today);
  const [texts, setTexts] = useState(EMPTY);
  const [isChecked, setIsChecked] = useState(false);
  const inputs = useRef<Record<string, TextInput | null>>({});
  const add = useAddMeasurement({
    onSuccess: (answer) =>
      isSavedOffline(answer)
        ? toast.success(t("offline.queuedToast"), { description: t("progress.sections.measurements") })
        : toast.success(t("app.dialog.measure.saved")),
    onError: (error) => toast.error(offlineTextOr(error, t("app.dialog.measure.saveError"))),
  });

  useUnsaved(
    Object.values(texts).some((text) => text.trim() !== ""),
    add.isPending,
  );

  const save = () => {
    setIsChecked(true);
    const invalidField = FIELDS.find(({ name }) => measureProblem(name, texts[name], t));
    // Focuses the invalid field: it may be scrolled out of view, and "Save" would seem to do nothing.
    if (invalidField) return focusForTyping(inputs.current[invalidField.name] ?? null);
    const { waist, chest, arms } = texts;
    add.mutate(
      { date, waist: waist || null, chest: chest || null, arms: arms || null },
      { onSuccess: onClose },
    );
  };

  return (
    <>
      <DialogTitle>{t("app.dialog.measure.title")}</DialogTitle>
      <View {...lockedWhile(add.isPending)} className="gap-16">
        <DateTimeField
          value={date}
          onChange={setDate}
          maximumDate={new Date(now())}
          accessibilityLabel={t("app.dialog.measure.date")}
          className="min-h-48 justify-center rounded-8 px-16"
        />
        {FIELDS.map(({ name, label, placeholder }) => (
          <TextField
            key={name}
            ref={(input) => {
              inputs.current[name] = input;
            }}
            numeric
            label={t(`app.dialog.measure.${label}`)}
            placeholder={placeholder}
            value={texts[name]}
            onChangeText={(text) => setTexts({ ...texts, [name]: text })}
            error={(isChecked && measureProblem(name, texts[name], t)) || false}
          />
        ))}
      </View>
      <DialogActions>
        <Button variant="contained" size="large" fullWidth disabled={add.isPending} onPress={save}>
          {t("app.dialog.common.save")}
        </Button>
        <Button color="inherit" fullWidth onPress={onClose}>
          {t("app.dialog.common.cancel")}
        </Button>
      </DialogActions>
    </>
  );
}
