import { type ComponentType, useState } from "react";
import { stableIdOf } from "@/data/device/programs/stable-ids";
import { nextDayName } from "@/domain/training/program-making";
import type { Exercise, Program, Routine } from "@/domain/training/records";
import type { useNewDay } from "@/hooks/training/new-day";
import type { WorkoutsOf } from "@/hooks/training/program-day-statuses";
import { useDeleteProgram, useUpdateProgram } from "@/hooks/training/programs";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Menu } from "@/ui/menu/Menu";
import type { MenuItem } from "@/ui/menu/menu-item";
import { toast } from "@/ui/notices/toast";
import type { useDisclosure } from "@/ui/use-disclosure";
import { AddExerciseSheet } from "./AddExerciseSheet";
import { CoverPickerSheet } from "./CoverPickerSheet";
import { type DayDetails, DayDetailsSheet } from "./DayDetailsSheet";

export interface DaySheetProps {
  open: boolean;
  routineId: string | null;
  programTitle?: string | null;
  /** Whose last workouts are shown: null for nobody's, by default the user's own. */
  clientId?: WorkoutsOf;
  onClose: () => void;
  /** Called when the user has decided, before the routine is gone. */
  onDeleted: () => void;
}

/** "dayMenu" is rendered by `ProgramDayEditor`. */
export type ProgramDialog =
  "menu" | "choice" | "cover" | "details" | "exercises" | "dayMenu" | "sets" | "deletion";

export interface ProgramDialogsProps {
  dialogs: ReturnType<typeof useDisclosure<ProgramDialog>>;
  programId: string;
  program: Program | null;
  nameOf: (program: Program | null) => string;
  menu: readonly MenuItem[];
  days: readonly Routine[];
  /** The selected day. */
  day: Routine | undefined;
  newDay: ReturnType<typeof useNewDay>;
  /** Whose workouts say which day is up next: null for nobody's, by default the user's own. */
  clientId?: WorkoutsOf;
  /** Edits one day down to its single sets: for coaches. */
  DaySheet?: ComponentType<DaySheetProps>;
  /** Called to show another day: a copy of the selected one, or for null the first one. */
  onDayChanged: (dayId: string | null) => void;
  /** Called when the user has decided, before the program is gone. */
  onDeleted?: () => void;
  switchablePrograms?: readonly Program[];
  onSwitchProgram?: (programId: string) => void;
}

/** The dialogs over a program's page, one at a time. */
export function ProgramDialogs({
  dialogs: { opened, open: show, close },
  programId,
  program,
  nameOf,
  menu,
  days,
  day,
  newDay,
  clientId,
  DaySheet,
  onDayChanged,
  onDeleted,
  switchablePrograms = [],
  onSwitchProgram,
}: ProgramDialogsProps) {
  const { t, locale } = useI18n();
  const [details, setDetails] = useState<DayDetails | null>(null);
  const [entered, setEntered] = useState<DayDetails | null>(null);
  const { mutateAsync: update } = useUpdateProgram({ tellFailure: "app.library.error" });
  const { mutate: remove } = useDeleteProgram({
    tellFailure: "app.library.error",
    onSuccess: () => void toast.success(t("app.library.program.deleted")),
  });

  const chooseExercises = (next: DayDetails) => {
    setDetails(next);
    setEntered(null);
    show("exercises");
  };
  const backToDetails = () => {
    setEntered(details);
    show("details");
  };
  const leaveDay = () => {
    newDay.startAfresh();
    setEntered(null);
    close();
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
    onDeleted?.();
    remove(programId);
  };

  return (
    <>
      <Menu open={opened === "menu"} onClose={close} items={menu} />
      <Menu
        open={opened === "choice"}
        onClose={close}
        title={t("mobile.planEditor.choosePlan")}
        selectedValue={stableIdOf(programId)}
        items={switchablePrograms.map((one) => ({
          value: stableIdOf(one.id),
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
        defaultName={nextDayName(days, (n) => t("app.library.quick.dayName", { n }))}
        entered={entered}
        onClose={leaveDay}
        onNext={chooseExercises}
      />
      <AddExerciseSheet
        open={opened === "exercises"}
        title={details?.name || t("app.library.quick.addDay")}
        confirmLabel={(count) => t("app.library.quick.save", { count })}
        busy={newDay.isAdding}
        onClose={backToDetails}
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
