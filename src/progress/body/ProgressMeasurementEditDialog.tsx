import { useRef, useState } from "react";
import { type TextInput, View } from "react-native";
import { parseDayKey } from "@/domain/dates";
import { BODY_MAP_SITES } from "@/domain/day/body-map-sites";
import { measureProblem } from "@/domain/health/measure-problem";
import { isDayTaken, isNewestWeighing, type MeasurementDay } from "@/domain/health/measurement-days";
import { enteredNumber, typedMeasure } from "@/domain/numbers";
import { fieldText } from "@/domain/nutrition/calculator-form";
import { useCorrectMeasurementDay } from "@/hooks/day/measurement-days";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { focusForTyping } from "@/platform/keyboard/keyboard";
import { today } from "@/platform/today";
import { cn } from "@/ui/cn";
import { FieldMessages } from "@/ui/FieldMessages";
import { DateTimeField } from "@/ui/forms/DateTimeField";
import { toast } from "@/ui/notices/toast";
import { FormSheet } from "@/ui/sheet/FormSheet";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";

interface EditorProps {
  measurements: readonly MeasurementDay[];
  clientId?: string;
  onClose: () => void;
}

const FIELDS = ["weight", ...BODY_MAP_SITES.map(({ field }) => field)] as const;

type Field = (typeof FIELDS)[number];
type Texts = Record<Field, string>;

const textsOf = (day: MeasurementDay) =>
  Object.fromEntries(FIELDS.map((field) => [field, fieldText(day[field])])) as Texts;

function EditForm({
  open,
  day,
  measurements,
  clientId,
  onClose,
}: EditorProps & { open: boolean; day: MeasurementDay }) {
  const { t } = useI18n();
  const [stored] = useState(() => textsOf(day));
  const [texts, setTexts] = useState(stored);
  const [storedDate] = useState(() => parseDayKey(day.date) ?? today());
  const [date, setDate] = useState(storedDate);
  const [isChecked, setIsChecked] = useState(false);
  const inputs = useRef<Partial<Record<Field, TextInput | null>>>({});
  const correct = useCorrectMeasurementDay({
    onSuccess: () => toast.success(t("app.progress.measurementUpdated")),
    onError: () => toast.error(t("app.progress.measurementUpdateFailed")),
  });

  // Untouched values are sent back unchanged, even invalid ones.
  const isTouched = (field: Field) => texts[field] !== stored[field];
  const problemIn = (field: Field) => (isTouched(field) ? measureProblem(field, texts[field], t) : null);
  const valueIn = (field: Field) => (isTouched(field) ? typedMeasure(texts[field]) : day[field]) ?? null;
  const numberField = (field: Field, label: string) => (
    <TextField
      ref={(input) => {
        inputs.current[field] = input;
      }}
      numeric
      label={label}
      value={texts[field]}
      onChangeText={(text) => setTexts((before) => ({ ...before, [field]: text }))}
      error={(isChecked && problemIn(field)) || false}
    />
  );

  const isSent = correct.isPending || correct.isSuccess;
  // Once the change is sent, the optimistic update is already on the new day.
  const isTaken = !isSent && isDayTaken(date, day, measurements);

  const save = () => {
    setIsChecked(true);
    const invalidField = FIELDS.find(problemIn);
    // The field may be out of view, and "Save" would seem to do nothing.
    if (invalidField) focusForTyping(inputs.current[invalidField] ?? null);
    if (isTaken || invalidField) return;
    const values = Object.fromEntries(FIELDS.map((field) => [field, valueIn(field)]));
    const profileWeight = isNewestWeighing(day, measurements) ? enteredNumber(values.weight) : null;
    correct.mutate({ day, date, values, clientId, profileWeight }, { onSuccess: onClose });
  };

  return (
    <FormSheet
      open={open}
      onClose={onClose}
      title={t("app.progress.editMeasurement")}
      primaryLabel={t("save")}
      primaryLoading={correct.isPending}
      isUnsaved={!isSent && (date !== storedDate || FIELDS.some(isTouched))}
      onPrimary={save}
    >
      <View className="gap-16">
        <Text variant="body-sm" tone="secondary">
          {t("app.progress.editMeasurementHint")}
        </Text>
        {numberField("weight", t("app.progress.colWeight"))}
        <View>
          <DateTimeField
            value={date}
            onChange={setDate}
            maximumDate={new Date(now())}
            accessibilityLabel={t("app.progress.colDate")}
            className={cn("min-h-48 justify-center rounded-8 px-16", isTaken && "border-2 border-danger")}
          />
          <FieldMessages error={isTaken && t("app.progress.dayTaken")} />
        </View>
        <View className="flex-row flex-wrap gap-x-12 gap-y-16">
          {BODY_MAP_SITES.map(({ field }) => (
            <View key={field} className="grow basis-2/5">
              {numberField(field, t(`progress.bodyMap.sites.${field}`))}
            </View>
          ))}
        </View>
      </View>
    </FormSheet>
  );
}

/** Corrects a day of check-ins. */
export function ProgressMeasurementEditDialog({
  entry,
  ...rest
}: EditorProps & {
  /** The day to correct, or none. */
  entry: MeasurementDay | null;
}) {
  const { shown, opening } = useRetainedValue(entry);
  return shown && <EditForm key={opening} open={entry !== null} day={shown} {...rest} />;
}
