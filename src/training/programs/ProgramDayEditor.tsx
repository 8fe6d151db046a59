import { useState } from "react";
import { View } from "react-native";
import { numberOrZero } from "@/domain/numbers";
import { exerciseName } from "@/domain/training/exercise-name";
import type { Exercise, Routine } from "@/domain/training/records";
import { totalSetsOf } from "@/domain/training/row-summary";
import { supersetLettersOf } from "@/domain/training/superset-links";
import { workoutSummaryLine } from "@/domain/training/workout-format";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { LoadFailed } from "@/ui/LoadFailed";
import { Menu } from "@/ui/menu/Menu";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { AddExerciseSheet } from "./AddExerciseSheet";
import { DayNameDialog } from "./DayNameDialog";
import type { EditedRow } from "./ExerciseRow";
import { ExerciseRowList } from "./ExerciseRowList";
import { type ChangedSets, ExerciseSetsSheet } from "./ExerciseSetsSheet";
import { useDayChanges } from "./use-day-changes";
import { useDayMenu } from "./use-day-menu";

export interface ProgramDayEditorProps {
  programId: string;
  /** As the program lists it. Its id has to be the editor's `key`, as another day needs a new editor. */
  day: Routine;
  canEdit: boolean;
  dayCount: number;
  dayIndex?: number;
  dayMenuOpen?: boolean;
  onCloseDayMenu: () => void;
  /** Called to show another day: a copy of this one, or for null the first one. */
  onDayChanged: (dayId: string | null) => void;
  /** Without it the day can't be moved. */
  onMoveDay?: ((step: -1 | 1) => void) | null;
}

type Opened = "name" | "deletion" | "adding";

/** The exercises of a program's day. Each change is saved at once. */
export function ProgramDayEditor({
  programId,
  day,
  canEdit,
  dayCount,
  dayIndex = 0,
  dayMenuOpen = false,
  onCloseDayMenu,
  onDayChanged,
  onMoveDay,
}: ProgramDayEditorProps) {
  const { t, locale } = useI18n();
  const changes = useDayChanges(programId, day.id ?? "");
  const { rows, queryStatus, isBusy } = changes;
  const [isEditing, setIsEditing] = useState(false);
  const { opened, open: show, close } = useDisclosure<Opened>();
  const [rowToRemove, setRowToRemove] = useState<EditedRow | null>(null);
  const { opened: rowInSets, open: editSets, close: closeSets } = useDisclosure<EditedRow>();
  const { opened: rowToReplace, open: chooseInstead, close: closeChoice } = useDisclosure<EditedRow>();
  const [isCopying, setIsCopying] = useState(false);
  const name = tField(day.name, locale);
  const listedCount = numberOrZero(day._count?.exercises);

  const rename = async (next: string) => {
    if (await changes.rename(next)) close();
  };
  const duplicate = async () => {
    setIsCopying(true);
    const copyId = await changes.duplicate(t("mobile.dayEditor.copyName", { name }));
    setIsCopying(false);
    if (copyId) onDayChanged(copyId);
  };
  const deleteDay = async () => {
    const isDeleted = await changes.remove();
    close();
    if (isDeleted) onDayChanged(null);
  };
  // After a refusal the picker stays open with its choice.
  const addExercises = async (picked: Exercise[]) => {
    if (await changes.addExercises(picked)) close();
  };
  const replace = async (picked: Exercise) => {
    if (rowToReplace && (await changes.replaceExercise(rowToReplace, picked))) closeChoice();
  };
  const removeRow = () => {
    setRowToRemove(null);
    if (rowToRemove) void changes.removeExercise(rowToRemove);
  };
  const saveSets = async (changed: ChangedSets) => {
    if (rowInSets && (await changes.saveSets(rowInSets, changed))) closeSets();
  };

  const menu = useDayMenu({
    dayIndex,
    dayCount,
    isBusy,
    canDelete: changes.routine?.origin !== "self" && dayCount > 1,
    onRename: () => show("name"),
    onMove: onMoveDay,
    onDuplicate: duplicate,
    onDelete: () => show("deletion"),
  });

  const card = "items-center justify-center rounded-12 bg-m-paper px-16 py-24";
  const body = () => {
    if (queryStatus.isFailed)
      return (
        <LoadFailed
          text={t("app.library.error")}
          onRetry={queryStatus.retry}
          retrying={queryStatus.isRetrying}
        />
      );
    if (queryStatus.isUnknown)
      return (
        <View className={card}>
          <CircularProgress />
        </View>
      );
    if (rows.length === 0)
      return (
        <View className={card}>
          <Text tone="secondary">{t("mobile.dayEditor.noExercises")}</Text>
        </View>
      );
    return (
      <ExerciseRowList
        rows={rows}
        letters={supersetLettersOf(rows)}
        canEdit={canEdit && isEditing}
        isDragEnabled={canEdit && isEditing && changes.canReorder}
        isActionBusy={isBusy}
        onReorder={changes.reorder}
        onEdit={editSets}
        onReplace={chooseInstead}
        onToggleSuperset={changes.toggleSuperset}
        onRemove={setRowToRemove}
      />
    );
  };

  return (
    <View className="gap-12">
      {queryStatus.isUnknown ? null : (
        <View className="min-h-36 flex-row items-center justify-between gap-8">
          <View className="shrink flex-row items-center gap-8">
            <Text variant="body-sm" tone="secondary" className="shrink">
              {workoutSummaryLine(rows.length, totalSetsOf(rows), t)}
            </Text>
            {/* The only sign that the day is being copied. */}
            {isCopying ? <CircularProgress /> : null}
          </View>
          {canEdit && rows.length > 0 ? (
            <Button
              size="small"
              variant={isEditing ? "contained" : "tonal"}
              selected={isEditing}
              startIcon={isEditing ? "ph-check" : "ph-pencil-simple"}
              onPress={() => setIsEditing(!isEditing)}
              className="rounded-full"
            >
              {t(isEditing ? "common.done" : "common.edit")}
            </Button>
          ) : null}
        </View>
      )}
      {body()}
      {canEdit && !queryStatus.isUnknown && (isEditing || rows.length === 0) ? (
        <Button
          startIcon="ph-plus"
          fullWidth
          disabled={isBusy}
          onPress={() => show("adding")}
          className="border border-m-primary border-dashed"
        >
          {t("app.library.routine.addExercise")}
        </Button>
      ) : null}

      <Menu open={dayMenuOpen} onClose={onCloseDayMenu} title={name} items={menu} />
      <DayNameDialog
        open={opened === "name"}
        initialName={name}
        busy={isBusy}
        onClose={close}
        onSave={rename}
      />
      <ConfirmDialog
        open={opened === "deletion"}
        destructive
        title={t("mobile.dayEditor.deleteDayTitle", { name })}
        body={t("mobile.dayEditor.deleteDayBody", {
          count: queryStatus.isUnknown ? listedCount : rows.length,
        })}
        confirmLabel={t("mobile.dayEditor.delete")}
        busy={isBusy}
        onCancel={close}
        onConfirm={deleteDay}
      />
      <ConfirmDialog
        open={rowToRemove !== null}
        destructive
        title={t("mobile.dayEditor.removeExerciseTitle")}
        body={exerciseName(rowToRemove?.exercise ?? {}, locale)}
        busy={isBusy}
        onCancel={() => setRowToRemove(null)}
        onConfirm={removeRow}
      />
      <ExerciseSetsSheet row={rowInSets} busy={isBusy} onClose={closeSets} onSave={saveSets} />
      <AddExerciseSheet
        open={opened === "adding"}
        title={t("mobile.dayEditor.addToDay", { name })}
        busy={isBusy}
        onClose={close}
        onConfirm={addExercises}
      />
      <AddExerciseSheet
        mode="replace"
        open={rowToReplace !== null}
        initialBodyParts={rowToReplace?.exercise?.bodyPart ? [rowToReplace.exercise.bodyPart] : []}
        busy={isBusy}
        onClose={closeChoice}
        onConfirm={replace}
      />
    </View>
  );
}
