import { useState } from "react";
import { View } from "react-native";
import { unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import { nextDayName } from "@/domain/training/program-making";
import type { Exercise, Program } from "@/domain/training/records";
import { failureText } from "@/hooks/failure-text";
import { useReadings } from "@/hooks/readings";
import { useNewDay } from "@/hooks/training/new-day";
import { useProgramDayStatuses } from "@/hooks/training/program-day-statuses";
import { useDeleteProgram, useProgram, useUpdateProgram } from "@/hooks/training/programs";
import { useRoutineStart } from "@/hooks/training/routine-start";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { useOpening } from "@/ui/use-opening";
import { AddExerciseSheet } from "./AddExerciseSheet";
import { CoverPickerSheet } from "./CoverPickerSheet";
import { type DayDetails, DayDetailsSheet } from "./DayDetailsSheet";
import { DayStatusCard } from "./DayStatusCard";
import { ProgramDayEditor } from "./ProgramDayEditor";
import { ProgramDayTabs } from "./ProgramDayTabs";
import type { ProgramDetailSheetProps } from "./ProgramDetailSheet";
import { ProgramFacts, ProgramTitleInput } from "./ProgramHead";
import { useDayOrder } from "./use-day-order";
import { useProgramMenu } from "./use-program-menu";
import { useProgramTitle } from "./use-program-title";

interface ProgramDetailProps extends ProgramDetailSheetProps {
  programId: string;
  selectedDayId: string | null;
  onSelectDay: (dayId: string) => void;
  /** The selected day has gone, or has a copy: that one, or for null the first one, is to be shown. */
  onDayChanged: (dayId: string | null) => void;
}

type Opened = "menu" | "choice" | "cover" | "details" | "exercises" | "dayMenu" | "sets" | "deletion";

const SWITCHABLE = 8;
const NO_START = () => undefined;

/** One opening of a program. */
export function ProgramDetail({
  open,
  programId,
  programList,
  clientId,
  DaySheet,
  selectedDayId,
  onSelectDay,
  onDayChanged,
  onClose,
  onStartRoutine,
  onDeleted,
  switchablePrograms = [],
  onSwitchProgram,
  onCreateProgram,
}: ProgramDetailProps) {
  const { t, locale } = useI18n();
  const { opened, open: show, close } = useOpening<Opened>();
  const [details, setDetails] = useState<DayDetails | null>(null);

  const reading = useProgram(programId, { enabled: open && Boolean(programId) });
  const ownReading = useReadings({ reading });
  const { isFailed, isUnknown, isRetrying, retry } = programId ? ownReading : (programList ?? ownReading);
  const program = unwrap(reading.data);
  const canEdit = program?.canEdit === true;
  const { days, move } = useDayOrder(programId, recordsIn(program?.routines));
  const day = days.find(({ id }) => id === selectedDayId) ?? days[0];
  const { statuses } = useProgramDayStatuses(days, { enabled: open, clientId });
  const { start, startingId } = useRoutineStart(onStartRoutine ?? NO_START);

  const title = useProgramTitle(programId, program);
  const untitled = t("mobile.planEditor.untitled");
  const nameOf = (one: Program | null) => tField(one?.title, locale) || untitled;
  const { mutateAsync: update } = useUpdateProgram({ tellFailure: "app.library.error" });
  const { mutate: remove } = useDeleteProgram({
    tellFailure: "app.library.error",
    onSuccess: () => void toast.success(t("app.library.program.deleted")),
  });
  const newDay = useNewDay(programId, days, {
    onSuccess: () => void toast.success(t("app.library.quick.dayAdded")),
    onError: (error) => void toast.error(failureText(error, t("app.library.error"))),
  });

  const defaultDayName = nextDayName(days, (n) => t("app.library.quick.dayName", { n }));
  const chooseExercises = (next: DayDetails) => {
    newDay.startAfresh();
    setDetails(next);
    show("exercises");
  };
  const saveDay = (exercises: Exercise[]) => {
    if (details) newDay.add({ ...details, exercises }, { onSuccess: close });
  };
  const selectCover = async (coverImage: string | null) => {
    await update({ id: programId, body: { coverImage } });
    close();
  };
  const deleteProgram = () => {
    close();
    title.drop();
    onDeleted?.();
    remove(programId);
  };

  const offered = switchablePrograms.slice(0, SWITCHABLE);
  const menu = useProgramMenu({
    programId,
    program,
    onSwitch: onSwitchProgram && offered.length > 1 ? () => show("choice") : undefined,
    onCreate: onCreateProgram,
    onDelete: () => show("deletion"),
  });

  const plan = () => {
    if (isFailed) return <LoadFailed text={t("app.library.error")} onRetry={retry} retrying={isRetrying} />;
    if (isUnknown || !program) return <CircularProgress size="large" className="py-40" />;
    return (
      <>
        <ProgramFacts
          program={program}
          dayCount={days.length}
          canEdit={canEdit}
          onChangeCover={() => show("cover")}
        />
        {day ? (
          <>
            <ProgramDayTabs
              days={days}
              activeDayId={day.id}
              canEdit={canEdit}
              busy={newDay.isAdding}
              onSelect={onSelectDay}
              onAddDay={() => show("details")}
              onOpenDayMenu={() => show("dayMenu")}
            />
            <DayStatusCard
              day={day}
              status={statuses.get(day.id ?? "")}
              hasStatus={clientId !== null}
              startingId={startingId}
              onStart={onStartRoutine && (() => start({ ...day, programId: day.programId ?? programId }))}
              onEditSets={DaySheet && canEdit ? () => show("sets") : undefined}
            />
            <ProgramDayEditor
              key={day.id}
              programId={programId}
              day={day}
              canEdit={canEdit}
              dayCount={days.length}
              dayIndex={days.indexOf(day)}
              dayMenuOpen={opened === "dayMenu"}
              onCloseDayMenu={close}
              onDayChanged={onDayChanged}
              onMoveDay={(step) => {
                onSelectDay(day.id ?? "");
                move(day.id ?? "", step);
              }}
            />
          </>
        ) : (
          <View className="items-center gap-12 py-24">
            <Text tone="secondary" className="text-center">
              {t("mobile.dayEditor.noDays")}
            </Text>
            {canEdit ? (
              <Button variant="contained" startIcon="ph-plus" onPress={() => show("details")}>
                {t("app.library.quick.addDay")}
              </Button>
            ) : null}
          </View>
        )}
      </>
    );
  };

  return (
    <>
      <SheetHead
        title={nameOf(program)}
        titleNode={canEdit ? <ProgramTitleInput value={title.text} onChange={title.change} /> : undefined}
        onClose={onClose}
        end={
          menu.length > 0 ? (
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
        {plan()}
      </SheetScroll>

      <Menu open={opened === "menu"} onClose={close} items={menu} />
      <Menu
        open={opened === "choice"}
        onClose={close}
        title={t("mobile.planEditor.choosePlan")}
        selectedValue={programId}
        items={offered.map((one) => ({
          value: one.id,
          icon: "ph-notebook",
          label: nameOf(one),
          onPress: () => onSwitchProgram?.(one.id ?? ""),
        }))}
      />
      <CoverPickerSheet
        open={opened === "cover"}
        value={program?.coverImage}
        onClose={close}
        onSelect={selectCover}
      />
      {DaySheet ? (
        <DaySheet
          open={opened === "sets"}
          routineId={day?.id ?? null}
          programTitle={nameOf(program)}
          clientId={clientId}
          onClose={close}
          onDeleted={() => {
            close();
            onDayChanged(null);
          }}
        />
      ) : null}
      <DayDetailsSheet
        open={opened === "details"}
        defaultName={defaultDayName}
        onClose={close}
        onNext={chooseExercises}
      />
      <AddExerciseSheet
        open={opened === "exercises"}
        title={details?.name || t("app.library.quick.addDay")}
        confirmLabel={(count) => t("app.library.quick.save", { count })}
        busy={newDay.isAdding}
        onClose={close}
        onConfirm={saveDay}
      />
      <ConfirmDialog
        open={opened === "deletion"}
        destructive
        title={t("app.library.program.delete")}
        body={t("app.library.program.deleteConfirm", { name: tField(program?.title, locale) })}
        confirmLabel={t("app.library.program.deleteConfirmYes")}
        cancelLabel={t("app.library.program.confirmNo")}
        onCancel={close}
        onConfirm={deleteProgram}
      />
    </>
  );
}
