import { useState } from "react";
import { View } from "react-native";
import { exerciseName } from "@/domain/training/exercise-name";
import { DEFAULT_REPS } from "@/domain/training/planned-sets";
import type { RoutineExercise } from "@/domain/training/records";
import {
  formatRestSeconds,
  MAX_REPS,
  MAX_SET_COUNT,
  REST_PRESET_SECONDS,
  repsLabel,
  repsOf,
  setCountOf,
} from "@/domain/training/row-summary";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ChoiceRow } from "@/ui/forms/ChoiceRow";
import { StepperInput } from "@/ui/StepperInput";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";

/**
 * Only the fields that were touched: a row with falling reps keeps them otherwise. A touched field is sent even with
 * its original value, as an earlier try may have stored another one.
 */
export interface ChangedSets {
  restSeconds?: RoutineExercise["restSeconds"];
  setCount?: number;
  reps?: number;
}

interface ExerciseSetsSheetProps {
  /** The sheet is open while there is one. */
  row: RoutineExercise | null;
  busy: boolean;
  onClose: () => void;
  /** The caller closes the sheet once this is saved. */
  onSave: (changed: ChangedSets) => void;
}

/** Edits the sets, the reps and the rest of a planned exercise. */
export function ExerciseSetsSheet({ row, ...props }: ExerciseSetsSheetProps) {
  const { shown, opening } = useRetainedValue(row);
  return shown && <SetsForm key={opening} open={row !== null} row={shown} {...props} />;
}

const RESTS = REST_PRESET_SECONDS.map(String);

function SetsForm({
  open,
  row,
  busy,
  onClose,
  onSave,
}: ExerciseSetsSheetProps & { open: boolean; row: RoutineExercise }) {
  const { t, locale } = useI18n();
  // The row at the time of opening: a refetch doesn't change the form.
  const [opened] = useState(row);
  const ownCount = setCountOf(opened);
  const [sets, setSets] = useState({
    setCount: Math.max(1, ownCount),
    reps: repsOf(opened)?.maximum ?? DEFAULT_REPS,
  });
  const [isChanged, setIsChanged] = useState(ownCount === 0);
  /** Undefined until it is touched. */
  const [chosenRest, setChosenRest] = useState<number | null>();
  const restSeconds = chosenRest === undefined ? (opened.restSeconds ?? null) : chosenRest;
  const chosen = JSON.stringify([sets, restSeconds]);
  const [proposed] = useState(chosen);

  const change = (part: Partial<typeof sets>) => {
    setSets((old) => ({ ...old, ...part }));
    setIsChanged(true);
  };
  const toggleRest = (rest: string) => setChosenRest(String(restSeconds) === rest ? null : Number(rest));
  const named = isChanged
    ? { sets: sets.setCount, reps: sets.reps }
    : { sets: ownCount, reps: repsLabel(opened) };

  return (
    <Sheet open={open} onClose={onClose} locked={busy}>
      <SheetHead
        title={exerciseName(row.exercise ?? {}, locale)}
        onClose={onClose}
        isUnsaved={chosen !== proposed}
        disabled={busy}
      />
      <View className="gap-12 border-border border-b pb-16">
        <CountLine
          label={t("mobile.dayEditor.setsField")}
          value={sets.setCount}
          max={MAX_SET_COUNT}
          onChange={(setCount) => change({ setCount })}
        />
        <CountLine
          label={t("mobile.dayEditor.repsField")}
          value={sets.reps}
          max={MAX_REPS}
          fastestStep={5}
          onChange={(reps) => change({ reps })}
        />
      </View>
      <View className="gap-24 pt-16">
        <ChoiceRow
          label={t("mobile.dayEditor.restField")}
          options={RESTS}
          value={String(restSeconds)}
          onChange={toggleRest}
          labelFor={formatRestSeconds}
        />
        <Button
          variant="contained"
          size="large"
          fullWidth
          loading={busy}
          onPress={() => onSave({ restSeconds: chosenRest, ...(isChanged && sets) })}
        >
          {t("mobile.dayEditor.saveSets", named)}
        </Button>
      </View>
    </Sheet>
  );
}

interface CountLineProps {
  label: string;
  value: number;
  max: number;
  fastestStep?: number;
  onChange: (value: number) => void;
}

function CountLine({ label, fastestStep = 1, ...stepper }: CountLineProps) {
  const { t } = useI18n();
  return (
    <View className="flex-row items-center justify-between gap-12">
      <Text variant="label" numberOfLines={1} adjustsFontSizeToFit className="min-w-0 flex-1">
        {label}
      </Text>
      <StepperInput
        {...stepper}
        min={1}
        step={1}
        fastStep={1}
        fastestStep={fastestStep}
        decimals={0}
        decreaseLabel={t("mobile.dayEditor.decrease", { label })}
        increaseLabel={t("mobile.dayEditor.increase", { label })}
      />
    </View>
  );
}
