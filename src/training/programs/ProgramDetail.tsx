import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { isSameId, stableIdOf } from "@/data/device/programs/stable-ids";
import { unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { Program, Routine } from "@/domain/training/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useNewDay } from "@/hooks/training/new-day";
import { useProgramDayStatuses } from "@/hooks/training/program-day-statuses";
import { useProgram } from "@/hooks/training/programs";
import { useRoutineStart } from "@/hooks/training/routine-start";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { DayStatusCard } from "./DayStatusCard";
import { ProgramDayEditor } from "./ProgramDayEditor";
import { ProgramDayTabs } from "./ProgramDayTabs";
import { type ProgramDialog, ProgramDialogs, type ProgramDialogsProps } from "./ProgramDialogs";
import { ProgramFacts, ProgramTitleInput } from "./ProgramHead";
import { useDayOrder } from "./use-day-order";
import { useProgramMenu } from "./use-program-menu";
import { useProgramTitle } from "./use-program-title";

type DialogPropNames =
  "clientId" | "DaySheet" | "onDayChanged" | "onDeleted" | "switchablePrograms" | "onSwitchProgram";

export interface ProgramDetailProps extends Pick<ProgramDialogsProps, DialogPropNames> {
  open: boolean;
  programId: string;
  /** The state of the list that says which program to show: if it couldn't be fetched, the page says so. */
  programList?: ReturnType<typeof useQueryStatus>;
  selectedDayId: string | null;
  onSelectDay: (dayId: string) => void;
  onClose: () => void;
  /** Called to start a day's workout, with the routine and its exercises. */
  onStartRoutine?: (routine: Routine) => void;
  onCreateProgram?: () => void;
}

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
  const dialogs = useDisclosure<ProgramDialog>();
  const { opened, open: show, close } = dialogs;

  const query = useProgram(programId, { enabled: open && Boolean(programId) });
  const ownStatus = useQueryStatus({ query });
  const { isFailed, isUnknown, isRetrying, retry } = programId ? ownStatus : (programList ?? ownStatus);
  const program = unwrap(query.data);
  const canEdit = program?.canEdit === true;
  const { days, move } = useDayOrder(programId, recordsIn(program?.routines));
  const day = days.find(({ id }) => isSameId(id, selectedDayId)) ?? days[0];
  const { statuses } = useProgramDayStatuses(days, { enabled: open, clientId });
  const { start, startingId } = useRoutineStart(onStartRoutine ?? NO_START);

  const title = useProgramTitle(programId, program);
  const untitled = t("mobile.planEditor.untitled");
  const nameOf = (one: Program | null) => tField(one?.title, locale) || untitled;
  const newDay = useNewDay(programId, days, {
    onSuccess: () => void toast.success(t("app.library.quick.dayAdded")),
    onError: (error) => void toast.error(failureText(error, t("app.library.error"))),
  });

  const menu = useProgramMenu({
    programId,
    program,
    onSwitch: onSwitchProgram && switchablePrograms.length > 1 ? () => show("choice") : undefined,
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
              onOpenDayMenu={() => {
                // Selects the day, so that a copy of another day that arrives later doesn't replace it.
                onSelectDay(day.id ?? "");
                show("dayMenu");
              }}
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
              key={stableIdOf(day.id)}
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

      <ProgramDialogs
        dialogs={dialogs}
        programId={programId}
        program={program}
        nameOf={nameOf}
        menu={menu}
        days={days}
        day={day}
        newDay={newDay}
        clientId={clientId}
        DaySheet={DaySheet}
        onDayChanged={onDayChanged}
        onDeleted={() => {
          title.drop();
          onDeleted?.();
        }}
        switchablePrograms={switchablePrograms}
        onSwitchProgram={onSwitchProgram}
      />
    </>
  );
}
