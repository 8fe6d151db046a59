import { useEffect, useEffectEvent, useState } from "react";
import { View } from "react-native";
import { asArray, unwrap } from "@/domain/replies";
import { previousSetRows } from "@/domain/training/exercise-history";
import { recordsIn } from "@/domain/training/lists";
import { groupRowsIntoBlocks } from "@/domain/training/superset-blocks";
import { useFlushDelayedSaves } from "@/hooks/delayed-save";
import { useQueryStatus } from "@/hooks/query-status";
import { useStableCallback } from "@/hooks/stable-callback";
import type { PendingRow } from "@/hooks/training/routine-cache";
import { useRoutine } from "@/hooks/training/routines";
import { useWorkoutLogs } from "@/hooks/training/workout-logs";
import { useI18n } from "@/i18n/provider";
import { AddExerciseSheet } from "@/training/programs/AddExerciseSheet";
import { CoverPickerSheet } from "@/training/programs/CoverPickerSheet";
import { CoverTile } from "@/training/programs/CoverTile";
import type { DaySheetProps } from "@/training/programs/ProgramDialogs";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { useLeave } from "@/ui/leaving/leave-guard";
import { toast } from "@/ui/notices/toast";
import { PlainTextInput } from "@/ui/PlainTextInput";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { RoutineExerciseRow } from "./RoutineExerciseRow";
import { RoutineMenu } from "./RoutineMenu";
import { SupersetPart } from "./SupersetPart";
import { useRoutineSaving, useRoutineTexts } from "./use-routine-texts";
import { useRowChanges } from "./use-row-changes";

export interface RoutineEditorProps extends DaySheetProps {
  routineId: string;
  canEdit?: boolean;
}

const LOGS = 60;

/** One opening of a routine. */
export function RoutineEditor({
  open,
  routineId,
  programTitle,
  canEdit = true,
  clientId,
  onClose,
  onDeleted,
}: RoutineEditorProps) {
  const { t } = useI18n();
  const { opened, open: show, close } = useDisclosure<"menu" | "cover">();

  const query = useRoutine(routineId);
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ query });
  const routine = unwrap(query.data);
  const rows: PendingRow[] = recordsIn(routine?.exercises);
  const done = useWorkoutLogs({ limit: LOGS, ...(clientId && { clientId }) }, { enabled: clientId !== null });
  const logs = asArray(done.data);

  const changes = useRowChanges(routineId, rows);
  const save = useRoutineSaving(routineId);
  const texts = useRoutineTexts(routine, (body) => changes.note(save(body), "texts"));
  const canType = canEdit && routine !== null;

  // Closes the editor after a response, unless something has been opened over it since.
  const leave = useStableCallback(() => {
    if (!opened && !changes.isAdding && !changes.replaced) onClose();
  });
  const askBefore = useLeave();
  // After the editor was closed, `storeAll` and `saveNow` show no messages.
  const isOpen = useStableCallback(() => open);
  const flushSaves = useFlushDelayedSaves();
  const tellNotAllSaved = () => toast.error(t("app.library.routine.notAllSaved"));
  const reportLostInput = useEffectEvent(async () => {
    const failuresBefore = changes.countFailures();
    // Lets the fields unmount first, which sends their text.
    await null;
    if (!(await flushSaves()) && changes.countFailures() === failuresBefore) tellNotAllSaved();
  });
  // Lost input is reported when the editor closes, and not again at the next opening.
  useEffect(() => () => void reportLostInput(), []);
  const [isStoring, setIsStoring] = useState(false);
  /** Resolves to true once everything shown here is stored. Otherwise shows a message and resolves to false. */
  const storeAll = async () => {
    const failuresBefore = changes.countFailures();
    texts.mergePending();
    setIsStoring(true);
    let isStored = await flushSaves();
    do {
      isStored =
        (await changes.areStored()) && isStored && (await changes.storeOrder()) && (await flushSaves());
      // On a slow line more may have been typed or chosen meanwhile.
    } while (isStored && changes.hasNewChanges());
    setIsStoring(false);
    // A refused request has shown its own message.
    if (!isStored && isOpen() && changes.countFailures() === failuresBefore) tellNotAllSaved();
    return isStored;
  };
  const saveNow = async () => {
    if (!(await storeAll()) || !isOpen()) return;
    toast.success(t("app.library.routine.saved"));
    leave();
  };
  const selectCover = async (coverImage: string | null) => {
    try {
      await changes.note(save({ coverImage }), "cover");
      close();
    } catch {
      // The former cover is back.
      changes.forget("cover");
    }
  };
  const forget = () => {
    texts.drop();
    changes.forgetAll();
    onDeleted();
  };

  const rowNode = (row: PendingRow, inGroup: boolean) => (
    <RoutineExerciseRow
      routineExercise={row}
      previousSets={previousSetRows(logs, row.exerciseId)}
      expanded={changes.isExpanded(row)}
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
    return groupRowsIntoBlocks(rows).flatMap((block) => {
      const members = block.type === "single" ? [block.row] : block.rows;
      return members.map((row, place) => (
        <SupersetPart key={changes.stableIdOf(row.id)} place={place} count={members.length}>
          {rowNode(row, members.length > 1)}
        </SupersetPart>
      ));
    });
  };

  return (
    <>
      <SheetHead
        title={
          (canEdit ? programTitle || texts.name : texts.name || programTitle) ||
          t("mobile.planEditor.untitled")
        }
        onBack={() => askBefore(onClose)}
        end={
          canEdit ? (
            <IconButton
              n="ph-dots-three"
              size={36}
              accessibilityLabel={t("common.more")}
              onPress={() => show("menu")}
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
              onPress={() => show("cover")}
              className="bg-m-action"
            />
            <PlainTextInput
              accessibilityLabel={t("app.library.routine.titlePlaceholder")}
              placeholder={t("app.library.routine.titlePlaceholder")}
              value={texts.name}
              editable={canType}
              onChangeText={texts.typeName}
              returnKeyType="done"
              className="min-h-44 min-w-0 flex-1 font-bold text-18"
            />
          </View>
        ) : (
          <Text variant="body-sm" tone="secondary">
            {t("app.library.routine.exerciseCount", { count: rows.length })}
          </Text>
        )}
        {canType || texts.description.trim() ? (
          <PlainTextInput
            multiline
            accessibilityLabel={t("app.library.routine.describePlaceholder")}
            placeholder={t("app.library.routine.describePlaceholder")}
            value={texts.description}
            editable={canType}
            onChangeText={texts.typeDescription}
            className="min-h-24 text-14"
          />
        ) : null}
        {exercises()}
      </SheetScroll>
      {canEdit ? (
        <View className="flex-row flex-wrap gap-10 pt-12 pb-8">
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
              loading={isStoring}
              disabled={isStoring}
              onPress={saveNow}
              className="shrink grow px-12"
            >
              {t("app.library.routine.menu.save")}
            </Button>
          ) : null}
        </View>
      ) : null}

      <RoutineMenu
        open={opened === "menu"}
        onClose={close}
        routineId={routineId}
        programId={routine?.programId}
        name={texts.name}
        onToggleAll={changes.toggleAll}
        isStoring={isStoring}
        onStore={storeAll}
        onDuplicated={leave}
        onDelete={forget}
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
    </>
  );
}
