import { type Ref, useImperativeHandle, useRef } from "react";
import { type TextInput, View } from "react-native";
import { isUnreadable } from "@/domain/numbers";
import type { PreviousSet } from "@/domain/training/exercise-history";
import { isBodyweightEquipment } from "@/domain/training/exercise-taxonomy";
import type { SessionExercise, SessionSetRow } from "@/domain/training/session";
import type { SetPatch } from "@/domain/training/session-edits";
import { formatKilograms } from "@/domain/training/workout-format";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { SetDoneButton } from "./SetDoneButton";
import { SetNumberInput, useSetNumberWidth } from "./SetNumberInput";

export interface SessionSetTableProps {
  exercise: SessionExercise;
  /** What was done last time, set by set. */
  previousSets: readonly PreviousSet[];
  onChangeSet: (setIndex: number, patch: SetPatch) => void;
  onToggleSet: (setIndex: number) => void;
  /** The first field whose text is no number. */
  unreadable?: Ref<TextInput | null>;
}

/** With a large font, last time's set doesn't fit beside the fields, and is shown below them. */
const useColumns = () => {
  const { isRtl } = useI18n();
  const previous = useHasLargeFont() ? null : "min-w-0 flex-1";
  return { set: isRtl ? "w-60" : "w-44", previous, done: "w-40" };
};

/** Each set with what was done last time, what is done now, and a check. */
export function SessionSetTable({
  exercise,
  previousSets,
  onChangeSet,
  onToggleSet,
  unreadable,
}: SessionSetTableProps) {
  const { t } = useI18n();
  const columns = useColumns();
  const figureWidth = useSetNumberWidth();
  const hasWeight = !isBodyweightEquipment(exercise.equipment);
  const firstUnreadable = exercise.setRows.findIndex(
    ({ reps, weightKg }) => isUnreadable(reps) || (hasWeight && isUnreadable(weightKg)),
  );
  return (
    <View>
      <View className="flex-row items-center justify-between gap-4 pb-4">
        <ColumnHead className={columns.set}>{t("app.workoutSession.colSet")}</ColumnHead>
        {columns.previous ? (
          <ColumnHead className={columns.previous}>{t("app.workoutSession.colPrevious")}</ColumnHead>
        ) : null}
        {hasWeight ? <ColumnHead width={figureWidth}>{t("app.workoutSession.colKg")}</ColumnHead> : null}
        <ColumnHead width={figureWidth}>{t("app.workoutSession.colReps")}</ColumnHead>
        <View className={columns.done} />
      </View>
      {exercise.setRows.map((set, index) => (
        <SetLine
          key={set.localId || index}
          set={set}
          number={index + 1}
          previous={previousSets[index]}
          hasWeight={hasWeight}
          unreadable={index === firstUnreadable ? unreadable : undefined}
          onChange={(patch) => onChangeSet(index, patch)}
          onToggle={() => onToggleSet(index)}
        />
      ))}
    </View>
  );
}

interface ColumnHeadProps {
  className?: string;
  width?: number;
  children: string;
}

function ColumnHead({ className, width, children }: ColumnHeadProps) {
  const { isRtl } = useI18n();
  return (
    <Text
      tone="secondary"
      numberOfLines={1}
      className={cn("text-center font-semibold text-11 uppercase", className)}
      style={{ width, letterSpacing: isRtl ? 0 : 0.8 }}
    >
      {children}
    </Text>
  );
}

interface SetLineProps {
  set: SessionSetRow;
  number: number;
  previous: PreviousSet | undefined;
  hasWeight: boolean;
  unreadable: SessionSetTableProps["unreadable"];
  onChange: (patch: SetPatch) => void;
  onToggle: () => void;
}

function SetLine({ set, number, previous, hasWeight, unreadable, onChange, onToggle }: SetLineProps) {
  const { t } = useI18n();
  const columns = useColumns();
  const weightInput = useRef<TextInput>(null);
  const repsInput = useRef<TextInput>(null);
  useImperativeHandle<TextInput | null, TextInput | null>(unreadable, () =>
    hasWeight && isUnreadable(set.weightKg) ? weightInput.current : repsInput.current,
  );
  const isDone = set.completed === true;
  const weight = formatKilograms(previous?.weightKg);
  const last = previous && t("app.workoutSession.previousSetValue", { weight, reps: previous.reps });
  // An empty field of a checked set counts as 0. Last time's figure as its placeholder would look like a result.
  const hint = (figure: string) => (isDone ? "0" : figure);
  return (
    <View className={cn("min-h-48 border-border border-t", isDone && "bg-success/12")}>
      <View
        className={cn("grow flex-row items-center justify-between gap-4", !columns.previous && "min-h-48")}
      >
        <Text className={cn("text-center font-semibold text-15", columns.set)} style={TABULAR_NUMS}>
          {number}
        </Text>
        {columns.previous ? (
          <Text
            tone="secondary"
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.65}
            className={cn("text-center text-14", columns.previous)}
            style={TABULAR_NUMS}
          >
            {last ?? "—"}
          </Text>
        ) : null}
        {hasWeight ? (
          <SetNumberInput
            ref={weightInput}
            next={repsInput}
            value={set.weightKg ?? set.weight}
            onChange={(text) => onChange({ weightKg: text, weight: text })}
            label={t("app.workoutSession.setWeightLabel", { count: number })}
            placeholder={hint(weight)}
            done={isDone}
          />
        ) : null}
        <SetNumberInput
          ref={repsInput}
          value={set.reps}
          onChange={(reps) => onChange({ reps })}
          label={t("app.workoutSession.setRepsLabel", { count: number })}
          placeholder={hint(String(previous?.reps ?? 0))}
          done={isDone}
        />
        <View className={cn("items-center", columns.done)}>
          <SetDoneButton
            isDone={isDone}
            onToggle={onToggle}
            accessibilityLabel={t("app.workoutSession.markSetDone", { count: number })}
          />
        </View>
      </View>
      {last && !columns.previous ? (
        <Text tone="secondary" className="px-8 pb-8 text-14" style={TABULAR_NUMS}>
          {t("app.library.exercise.lastTime", { value: last })}
        </Text>
      ) : null}
    </View>
  );
}
