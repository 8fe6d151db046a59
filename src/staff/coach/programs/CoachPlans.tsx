import { failureText } from "@/data/device/failure-text";
import { numberOrZero } from "@/domain/numbers";
import { asArray, localizedName } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { Program } from "@/domain/training/records";
import { isNonNetworkError, useQueryStatus } from "@/hooks/query-status";
import { useDeleteProgram, usePrograms } from "@/hooks/training/programs";
import { COACH_LIBRARY } from "@/hooks/training/quick-plan";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { ProgramDetailSheet } from "@/training/programs/ProgramDetailSheet";
import { QuickPlanFlow } from "@/training/programs/QuickPlanFlow";
import { useAfterClosing } from "@/ui/menu/use-after-closing";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { CoachLibraryTable } from "@/ui/staff/lists/CoachLibraryTable";
import type { LibraryColumn } from "@/ui/staff/lists/library-column";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { useAdminFab } from "../../frame/screen-header";
import { CoachAssignRoutineModal } from "../../plans/training/CoachAssignRoutineModal";
import { RoutineEditorSheet } from "../../plans/training/RoutineEditorSheet";

type LibraryProgram = Program & { id: string };

const dayCountOf = ({ _count, routines }: Program): number =>
  numberOrZero(_count?.routines ?? recordsIn(routines).length);

const columnsIn = (t: Translate): LibraryColumn<LibraryProgram>[] => [
  {
    key: "routines",
    label: t("plans.editor.stepDays"),
    sortValue: dayCountOf,
    format: (program) => t("mobile.coachMobile.daysCount", { count: dayCountOf(program) }),
  },
];

/** The programs that a coach keeps, to give clients copies of them. */
export function CoachPlans() {
  const { t, locale } = useI18n();
  const list = usePrograms(COACH_LIBRARY);
  const { isUnknown, isFailed, failures, retry } = useQueryStatus({ list });
  const programs = asArray(list.data).flatMap((program) =>
    program.id ? [{ ...program, id: program.id }] : [],
  );
  const { isOpen: isCreating, open: create, close: closeCreation } = useDisclosure();
  const { opened: openId, open: openProgram, close: closeProgram } = useDisclosure<string>();
  const { opened: toAssign, open: assign, close: closeAssignment } = useDisclosure<Program>();
  const { opened: toDelete, open: askToDelete, close: closeQuestion } = useDisclosure<LibraryProgram>();
  const { shown: deleted } = useRetainedValue(toDelete);
  const afterClosing = useAfterClosing();
  const deletion = useDeleteProgram({ tellFailure: "app.library.error" });
  useAdminFab({ label: t("app.library.quick.newWorkout"), onPress: () => create(true) });

  const titleOf = ({ title }: Program) => localizedName(title, locale);
  const loadError = t("coach.plans.loadError");
  return (
    <>
      <CoachLibraryTable
        icon="ph-barbell"
        rows={programs}
        loading={isUnknown && !isFailed}
        loadError={isFailed ? failureText(failures.list, loadError) : null}
        onRetry={retry}
        emptyMessage={t("mobile.coachMobile.emptyTraining")}
        searchPlaceholder={t("coach.plans.searchProgramsPlaceholder")}
        getTitle={titleOf}
        columns={columnsIn(t)}
        onOpen={({ id }) => openProgram(id)}
        getActions={(program) => [
          {
            key: "assign",
            label: t("coach.assignRoutine.assign"),
            icon: "ph-user-plus",
            disabled: dayCountOf(program) === 0,
            onClick: () => assign(program),
          },
          {
            key: "open",
            label: t("coach.plans.see"),
            icon: "ph-pencil-simple",
            onClick: () => openProgram(program.id),
          },
          {
            key: "delete",
            label: t("delete"),
            icon: "ph-trash",
            tone: "red",
            onClick: () => askToDelete(program),
          },
        ]}
      />
      {isNonNetworkError(list.error ?? undefined) && !isFailed ? (
        <Text role="alert" tone="inherit" className="pt-8 text-14 text-m-error">
          {failureText(list.error, loadError)}
        </Text>
      ) : null}

      <QuickPlanFlow
        mode={isCreating ? "quick" : null}
        programs={isUnknown ? null : programs}
        onClose={closeCreation}
        onCreated={({ id }) => {
          if (closeCreation() && id) afterClosing.choose(() => openProgram(id));
        }}
      />
      <ProgramDetailSheet
        open={openId !== null}
        programId={openId}
        clientId={null}
        DaySheet={RoutineEditorSheet}
        onClose={closeProgram}
        onDeleted={closeProgram}
      />
      <CoachAssignRoutineModal
        kind="program"
        plan={toAssign}
        open={toAssign !== null}
        onClose={closeAssignment}
      />
      <DeleteConfirmModal
        open={toDelete !== null}
        onClose={closeQuestion}
        onConfirm={() => toDelete && deletion.mutate(toDelete.id, { onSuccess: closeQuestion })}
        pending={deletion.isPending}
        locked={deletion.isPending}
        title={t("delete")}
        message={deleted ? titleOf(deleted) : ""}
      />
    </>
  );
}
