import { useRef } from "react";
import { View } from "react-native";
import { RIR_OPTIONS, RIR_UNSET, type SetValues, setRowsOrLegacy } from "@/domain/training/planned-sets";
import type { RoutineExercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { Select } from "@/ui/forms/Select";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { NumberCell, type Typing } from "./NumberCell";
import { useSetLines } from "./use-set-lines";

export interface SetTableProps {
  routineExercise: RoutineExercise;
  /** Resolves once the change is stored, with false if it was refused, with null if there was no connection. */
  onUpdateSet: (setId: string, change: SetValues) => Promise<unknown>;
  onAddSet: () => void;
  onDeleteSet: (setId: string) => void;
  /** Whether a set has been removed since, or the exercise with it. */
  isRemoved?: (setId: string) => boolean;
  canEdit?: boolean;
  busy?: boolean;
}

const NUMBER = "w-24";
const RIR = "w-48";
const REMOVE = "w-36";
const RIR_CHOICES = RIR_OPTIONS.map((value) => ({ value: value as string, label: value }));

/** The planned sets of an exercise. Weights are kilograms here, whatever else is shown in pounds. */
export function SetTable({
  routineExercise,
  onUpdateSet,
  onAddSet,
  onDeleteSet,
  isRemoved = () => false,
  canEdit = true,
  busy = false,
}: SetTableProps) {
  const { t } = useI18n();
  const sets = setRowsOrLegacy(routineExercise);
  const lineOf = useSetLines(sets.map(({ id = "" }) => id));
  const typings = useRef(new Map<string, Typing & { line: number }>());
  // A tap on a button doesn't blur the active cell, so typed numbers are committed first.
  const afterTyping = (act: () => void) => () => {
    for (const { commit } of typings.current.values()) commit();
    act();
  };
  const remove = (id: string) => {
    // Otherwise unreadable text would stay pending.
    for (const { line, forget } of typings.current.values()) if (line === lineOf(id)) forget();
    onDeleteSet(id);
  };
  const weight = t("app.library.exercise.weight");
  const reps = t("app.library.exercise.reps");
  const rir = t("app.library.exercise.rir");
  return (
    <View className="gap-6">
      <View className="flex-row items-center gap-8">
        <ColumnLabel label="#" className={NUMBER} />
        <ColumnLabel label={`${weight} (${t("common.kg")})`} className="flex-1" />
        <ColumnLabel label={reps} className="flex-1" />
        <ColumnLabel label={rir} className={RIR} />
        <View className={REMOVE} />
      </View>
      {sets.map((set, index) => {
        const { id = "" } = set;
        const number = index + 1;
        const line = lineOf(id);
        const cell = (field: string) => ({
          name: `${field} of ${id}`,
          isRemoved: () => isRemoved(id),
          readOnly: !canEdit,
          placeholder: "—",
          accessibilityLabel: `${field} ${number}`,
          onTyping: (typing: Typing) => void typings.current.set(`${field} ${line}`, { ...typing, line }),
        });
        return (
          // Not by id: the server's response gives a new set another one, maybe while somebody types in it.
          <View key={line} className="flex-row items-center gap-8">
            <Text tone="secondary" className={cn(NUMBER, "text-center text-14")} style={TABULAR_NUMS}>
              {number}
            </Text>
            <NumberCell
              {...cell(weight)}
              value={set.weight}
              onCommit={(value) => onUpdateSet(id, { weight: value })}
            />
            <NumberCell
              {...cell(reps)}
              decimal={false}
              value={set.reps}
              onCommit={(value) => onUpdateSet(id, { reps: value })}
            />
            <Select
              accessibilityLabel={`${rir} ${number}`}
              value={set.rir || RIR_UNSET}
              options={RIR_CHOICES}
              renderValue={String}
              showCaret={false}
              disabled={!canEdit}
              onChange={(value) => void onUpdateSet(id, { rir: value === RIR_UNSET ? null : value })}
              className={cn(RIR, "min-h-44 justify-center rounded-8 bg-m-action")}
              textClassName="text-15"
            />
            {canEdit ? (
              <IconButton
                n="ph-x"
                s={16}
                size={36}
                accessibilityLabel={`${t("app.library.exercise.deleteSet")} ${number}`}
                iconClassName="text-m-error"
                disabled={busy || sets.length === 1}
                onPress={afterTyping(() => remove(id))}
              />
            ) : (
              <View className={REMOVE} />
            )}
          </View>
        );
      })}
      {canEdit ? (
        <Button
          countsEachTap
          size="small"
          startIcon="ph-plus"
          disabled={busy}
          onPress={afterTyping(onAddSet)}
          className="self-start"
        >
          {t("app.library.exercise.addSet")}
        </Button>
      ) : null}
    </View>
  );
}

function ColumnLabel({ label, className }: { label: string; className: string }) {
  return (
    <Text tone="secondary" numberOfLines={1} className={cn("text-center text-12", className)}>
      {label}
    </Text>
  );
}
