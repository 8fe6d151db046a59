import { useState } from "react";
import { View } from "react-native";
import type { WorkoutLog } from "@/domain/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { previousSetRows } from "@/domain/training/exercise-history";
import { recordsIn } from "@/domain/training/lists";
import { descriptionPatch, flushPatch, titlePatch } from "@/domain/training/routine-edits";
import { groupRowsIntoBlocks } from "@/domain/training/superset-blocks";
import { useDelayedSave } from "@/hooks/delayed-save";
import { useReadings } from "@/hooks/readings";
import { useSteadyCallback } from "@/hooks/steady-callback";
import type { PendingRow } from "@/hooks/training/routine-cache";
import { useCloneRoutine, useDeleteRoutine, useRoutine } from "@/hooks/training/routines";
import { useWorkoutLogs } from "@/hooks/training/workout-logs";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { AddExerciseSheet } from "@/training/programs/AddExerciseSheet";
import { CoverPickerSheet } from "@/training/programs/CoverPickerSheet";
import { CoverTile } from "@/training/programs/CoverTile";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { PlainTextInput } from "@/ui/PlainTextInput";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import type { RoutineEditorSheetProps } from "./RoutineEditorSheet";
import { RoutineExerciseRow } from "./RoutineExerciseRow";
import { SupersetCard } from "./SupersetCard";
import { useRoutineSaving, useRowChanges } from "./use-routine-changes";

type RoutineEditorProps = Omit<RoutineEditorSheetProps, "open"> & { routineId: string };

const PAUSE = 600;
const LOGS = 60;
const TELL = { tellFailure: "app.library.error" } as const;

/** One opening of a routine. */
export function RoutineEditor({
  routineId,
  programTitle,
  canEdit = true,
  clientId,
  onClose,
  onDeleted,
}: RoutineEditorProps) {
  const { t, locale } = useI18n();
  const [opened, setOpened] = useState<"menu" | "cover" | "deletion" | null>(null);
  const close = () => setOpened(null);

  const reading = useRoutine(routineId);
  const { isFailed, isUnknown, isRetrying, retry } = useReadings({ reading });
  const routine = unwrap(reading.data);
  const rows: PendingRow[] = recordsIn(routine?.exercises);
  const done = useWorkoutLogs({ limit: LOGS, ...(clientId && { clientId }) }, { enabled: clientId !== null });
  const logs = asArray(done.data as Reply<WorkoutLog[]>);

  const changes = useRowChanges(routineId, rows);
  const { save, saveAsync, isSaving } = useRoutineSaving(routineId);
  // What nobody has typed in follows the routine.
  const [typedName, setTypedName] = useState<string | null>(null);
  const [typedDescription, setTypedDescription] = useState<string | null>(null);
  const name = useDelayedSave(PAUSE);
  const description = useDelayedSave(PAUSE);
  const unsaved = useDelayedSave(null);
  const shownName = typedName ?? tField(routine?.name, locale);
  const shownDescription = typedDescription ?? routine?.description ?? "";
  const canType = canEdit && routine !== null;

  const typeName = (text: string) => {
    setTypedName(text);
    const body = titlePatch(text);
    if (body) name.saveLater(() => saveAsync(body));
  };
  const typeDescription = (text: string) => {
    setTypedDescription(text);
    description.saveLater(() => saveAsync(descriptionPatch(text)));
  };
  const dropTexts = () => {
    name.drop();
    description.drop();
    unsaved.drop();
  };
  const typed = flushPatch({ title: typedName, description: typedDescription });
  const saveTyped = useSteadyCallback(async () => typed && saveAsync(typed));
  const saveNow = () => {
    dropTexts();
    const finish = () => {
      toast.success(t("app.library.routine.saved"));
      onClose();
    };
    // If it fails, the sheet stays open, and its texts go out when it is left.
    if (typed) save(typed, { onSuccess: finish, onError: () => unsaved.saveLater(saveTyped) });
    else finish();
  };
  const selectCover = async (coverImage: string | null) => {
    await saveAsync({ coverImage });
    close();
  };

  const clone = useCloneRoutine(TELL);
  const duplicate = () =>
    clone.mutate(
      { id: routineId, body: { name: t("app.library.routine.copyName", { name: shownName }) } },
      {
        onSuccess: () => {
          toast.success(t("app.library.routine.duplicated"));
          onClose();
        },
      },
    );
  const { mutate: remove } = useDeleteRoutine({
    ...TELL,
    onSuccess: () => void toast.success(t("app.library.routine.deleted")),
  });
  const deleteRoutine = () => {
    close();
    dropTexts();
    changes.forgetAll();
    onDeleted();
    remove(routineId);
  };

  const rowNode = (row: PendingRow, inGroup: boolean) => (
    <RoutineExerciseRow
      key={row.id}
      routineExercise={row}
      previousSets={previousSetRows(logs, row.exerciseId)}
      expanded={changes.expandedIds.includes(row.id ?? "")}
      canEdit={canEdit}
      inGroup={inGroup}
      busy={changes.removingId === row.id}
      handlers={changes.handlers}
    />
  );
  const exercises = () => {
    if (isFailed)
      return <LoadFailed text={t("app.library.error")} onRetry={() => void retry()} retrying={isRetrying} />;
    if (isUnknown) return <CircularProgress size="large" className="py-40" />;
    return groupRowsIntoBlocks(rows).map((block) =>
      block.type === "single" ? (
        rowNode(block.row, false)
      ) : (
        <SupersetCard
          key={block.groupId}
          rows={block.rows.map((row) => ({ id: row.id ?? "", content: rowNode(row, true) }))}
        />
      ),
    );
  };

  const untitled = t("mobile.planEditor.untitled");
  return (
    <>
      <SheetHead
        title={(canEdit ? programTitle || shownName : shownName || programTitle) || untitled}
        onBack={onClose}
        end={
          canEdit ? (
            <IconButton
              n="ph-dots-three"
              size={36}
              accessibilityLabel={t("common.more")}
              onPress={() => setOpened("menu")}
            />
          ) : null
        }
      />
      <SheetScroll className="-mx-16 flex-1" contentContainerClassName="gap-12 px-16 pt-8 pb-24">
        {canEdit ? (
          <View className="flex-row items-center gap-12">
            <CoverTile
              cover={routine?.coverImage}
              disabled={!canType}
              onPress={() => setOpened("cover")}
              className="bg-m-action"
            />
            <PlainTextInput
              accessibilityLabel={t("app.library.routine.titlePlaceholder")}
              placeholder={t("app.library.routine.titlePlaceholder")}
              value={shownName}
              editable={canType}
              onChangeText={typeName}
              returnKeyType="done"
              className="min-h-44 min-w-0 flex-1 font-bold text-18"
            />
          </View>
        ) : (
          <Text variant="body-sm" tone="secondary">
            {t("app.library.routine.exerciseCount", { count: rows.length })}
          </Text>
        )}
        {canType || shownDescription.trim() ? (
          <PlainTextInput
            multiline
            accessibilityLabel={t("app.library.routine.describePlaceholder")}
            placeholder={t("app.library.routine.describePlaceholder")}
            value={shownDescription}
            editable={canType}
            onChangeText={typeDescription}
            className="min-h-24 text-14"
          />
        ) : null}
        {exercises()}
      </SheetScroll>
      {canEdit ? (
        <View className="flex-row gap-10 pt-12 pb-8">
          <Button
            size="large"
            variant={rows.length > 0 ? "outlined" : "contained"}
            startIcon="ph-plus"
            disabled={!canType || changes.isPicking}
            onPress={changes.openPicker}
            className="shrink grow px-12"
          >
            {t("app.library.routine.addExercise")}
          </Button>
          {rows.length > 0 ? (
            <Button
              size="large"
              variant="contained"
              startIcon="ph-check"
              loading={isSaving}
              disabled={isSaving}
              onPress={saveNow}
              className="shrink grow px-12"
            >
              {t("app.library.routine.menu.save")}
            </Button>
          ) : null}
        </View>
      ) : null}

      <Menu
        open={opened === "menu"}
        onClose={close}
        items={[
          {
            value: "expand",
            icon: "ph-caret-down",
            label: t("app.library.routine.menu.expand"),
            onPress: changes.toggleAll,
          },
          {
            value: "duplicate",
            icon: "ph-copy",
            label: t("app.library.routine.menu.duplicate"),
            disabled: clone.isPending,
            onPress: duplicate,
          },
          {
            value: "delete",
            icon: "ph-trash",
            label: t("app.library.routine.menu.delete"),
            destructive: true,
            onPress: () => setOpened("deletion"),
          },
        ]}
      />
      <CoverPickerSheet
        open={opened === "cover"}
        value={routine?.coverImage}
        onClose={close}
        onSelect={selectCover}
      />
      <AddExerciseSheet
        open={changes.isAdding}
        busy={changes.isPicking}
        onClose={changes.closePicker}
        onConfirm={changes.pick}
      />
      <AddExerciseSheet
        mode="replace"
        open={changes.replaced !== null}
        initialBodyParts={changes.replaced?.exercise?.bodyPart ? [changes.replaced.exercise.bodyPart] : []}
        busy={changes.isPicking}
        onClose={changes.closePicker}
        onConfirm={(exercise) => changes.pick([exercise])}
      />
      <ConfirmDialog
        open={opened === "deletion"}
        destructive
        title={t("app.library.routine.menu.delete")}
        body={t("coach.plans.deleteConfirm", { name: shownName || untitled })}
        confirmLabel={t("delete")}
        cancelLabel={t("cancel")}
        onCancel={close}
        onConfirm={deleteRoutine}
      />
    </>
  );
}
