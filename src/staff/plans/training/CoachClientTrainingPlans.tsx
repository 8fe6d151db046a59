import { useEffect, useEffectEvent } from "react";
import { failureCode } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { numberOrZero } from "@/domain/numbers";
import { asArray, localizedName } from "@/domain/replies";
import type { CoachClient } from "@/domain/staff/records";
import { type PlanEntry, planEntriesOf } from "@/domain/training/client-plans";
import type { Program, Routine } from "@/domain/training/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useStableCallback } from "@/hooks/stable-callback";
import { CLIENT_ROUTINES } from "@/hooks/training/plan-copies";
import { useDeleteProgramWithDays, usePrograms } from "@/hooks/training/programs";
import { COACH_LIBRARY, COACH_PROGRAMS } from "@/hooks/training/quick-plan";
import { useDeleteRoutine, useRoutines } from "@/hooks/training/routines";
import { useI18n } from "@/i18n/provider";
import { ProgramDetailSheet } from "@/training/programs/ProgramDetailSheet";
import { QuickPlanFlow } from "@/training/programs/QuickPlanFlow";
import { ButtonRow } from "@/ui/ButtonRow";
import { LoadFailed } from "@/ui/LoadFailed";
import { useAfterClosing } from "@/ui/menu/use-after-closing";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { Panel } from "@/ui/staff/Panel";
import { TemplatePickerModal } from "@/ui/staff/TemplatePickerModal";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ClientPlan } from "./ClientPlan";
import { CoachAssignRoutineModal, type PlanToGive } from "./CoachAssignRoutineModal";
import { RoutineEditorSheet } from "./RoutineEditorSheet";
import { useDraftGiving } from "./use-draft-giving";

interface CoachClientTrainingPlansProps {
  client: CoachClient;
  /** Opens the choice of templates whenever it turns true. */
  openAssign?: boolean;
  onAssignOpened?: () => void;
}

type NamedPlan = PlanEntry & { name: string };

const dayCountOf = (program: Program): number => numberOrZero(program._count?.routines);

/** A client's training plans: copies of their own, which the coach assigns, edits and deletes. */
export function CoachClientTrainingPlans({
  client,
  openAssign = false,
  onAssignOpened,
}: CoachClientTrainingPlansProps) {
  const { t } = useI18n();
  const { id: clientId = "", name: clientName } = client;
  const { isOpen: isBuilding, open: build, close: closeBuilding } = useDisclosure();
  const { isOpen: isPicking, open: pick, close: closePicker } = useDisclosure();
  const { opened: template, open: give, close: closeTemplate } = useDisclosure<PlanToGive>();
  const { opened: programId, open: openProgram, close: closeProgram } = useDisclosure<string>();
  const { opened: routine, open: openRoutine, close: closeRoutine } = useDisclosure<Routine>();
  const { opened: toDelete, open: askToDelete, close: closeQuestion } = useDisclosure<NamedPlan>();
  const afterClosing = useAfterClosing();

  const list = useRoutines({ assignedToId: clientId, limit: CLIENT_ROUTINES }, { enabled: clientId !== "" });
  const own = usePrograms(COACH_PROGRAMS, { enabled: clientId !== "" });
  const { isUnknown, isFailed, failures, isRetrying, retry } = useQueryStatus({ list, own });
  const entries = planEntriesOf(asArray(list.data));
  const programs = asArray(own.data);

  const isFree = [programId, routine, template, toDelete].every((open) => open === null) && !isPicking;
  // Not if something else has been opened meanwhile.
  const openAfterClosing = useStableCallback((id: string | null) => {
    if (id && isFree) afterClosing.choose(() => openProgram(id));
  });
  const draft = useDraftGiving(clientId, openAfterClosing);

  const startPicking = useEffectEvent(() => {
    pick(true);
    onAssignOpened?.();
  });
  useEffect(() => {
    if (openAssign) startPicking();
  }, [openAssign]);

  const edit = ({ programId: of, days }: PlanEntry) => {
    if (of) openProgram(of);
    else if (days[0]) openRoutine(days[0]);
  };

  const plans = () => {
    if (isFailed)
      return (
        <LoadFailed
          text={failureText(failures.list ?? failures.own, t("coach.plans.loadError"))}
          onRetry={() => void retry()}
          retrying={isRetrying}
        />
      );
    if (isUnknown)
      return (
        <>
          <AdminSkeleton height={56} />
          <AdminSkeleton height={56} />
        </>
      );
    if (entries.length === 0)
      return (
        <Text tone="secondary" className="text-14">
          {t("coach.clientDetail.noTrainingPlans")}
        </Text>
      );
    return entries.map((entry) => (
      <ClientPlan
        key={entry.key}
        entry={entry}
        programs={programs}
        onEdit={() => edit(entry)}
        onDelete={(name) => askToDelete({ ...entry, name })}
      />
    ));
  };

  return (
    <Panel title={t("coach.clientDetail.trainingHeading")}>
      <ButtonRow>
        <AdminButton
          size="sm"
          variant="primary"
          startIcon="ph-copy"
          onPress={() => pick(true)}
          className="px-8"
        >
          {t("coach.clientDetail.assignTraining")}
        </AdminButton>
        <AdminButton
          size="sm"
          startIcon="ph-plus"
          loading={draft.isGiving}
          disabled={draft.isGiving}
          onPress={() => build(true)}
          className="px-8"
        >
          {t("coach.clientDetail.createTraining")}
        </AdminButton>
      </ButtonRow>
      {plans()}

      <QuickPlanFlow
        mode={isBuilding ? "quick" : null}
        programs={own.data === undefined ? null : programs}
        onClose={closeBuilding}
        passOn={draft.giveDraftProgramToClient}
        onCreated={closeBuilding}
      />
      <ProgramDetailSheet
        open={programId !== null}
        programId={programId}
        clientId={clientId}
        DaySheet={RoutineEditorSheet}
        onClose={closeProgram}
        onDeleted={closeProgram}
      />
      <RoutineEditorSheet
        open={routine !== null}
        routineId={routine?.id ?? null}
        clientId={clientId}
        onClose={closeRoutine}
        onDeleted={closeRoutine}
      />
      <ProgramTemplates
        open={isPicking}
        clientName={clientName ?? ""}
        onClose={closePicker}
        onPick={(picked) => {
          closePicker();
          afterClosing.choose(() => give(picked));
        }}
      />
      <CoachAssignRoutineModal
        kind="program"
        plan={template}
        open={template !== null}
        lockedClientId={clientId}
        lockedClientName={clientName ?? ""}
        onClose={closeTemplate}
      />
      <CoachAssignRoutineModal
        isDraft
        kind="program"
        plan={draft.failedDraft}
        open={draft.failedDraft !== null}
        lockedClientId={clientId}
        lockedClientName={clientName ?? ""}
        onClose={draft.dropFailedDraft}
        onAssigned={draft.finishFailedDraft}
      />
      <PlanDeletion plan={toDelete} onClose={closeQuestion} />
    </Panel>
  );
}

interface ProgramTemplatesProps {
  open: boolean;
  clientName: string;
  onClose: () => void;
  onPick: (program: PlanToGive) => void;
}

/** The coach's programs that a client can get a copy of. */
function ProgramTemplates({ open, clientName, onClose, onPick }: ProgramTemplatesProps) {
  const { t, locale } = useI18n();
  const list = usePrograms(COACH_LIBRARY, { enabled: open });
  const { isUnknown, isFailed, failures, retry } = useQueryStatus({ list });
  const templates = asArray(list.data).flatMap((program) =>
    program.id && dayCountOf(program) > 0
      ? [{ ...program, id: program.id, name: localizedName(program.title, locale) }]
      : [],
  );
  return (
    <TemplatePickerModal
      open={open}
      onClose={onClose}
      title={t("coach.clientDetail.pickTrainingTemplate")}
      hint={t("coach.clientDetail.pickTrainingTemplateHint", { name: clientName })}
      loading={isUnknown && !isFailed}
      loadError={isFailed ? failureText(failures.list, t("coach.plans.loadError")) : null}
      onRetry={retry}
      emptyText={t("coach.assignRoutine.noTemplates")}
      templates={templates}
      subtitleFor={(program) => t("app.library.program.routineCount", { count: dayCountOf(program) })}
      onPick={onPick}
    />
  );
}

interface PlanDeletionProps {
  plan: NamedPlan | null;
  onClose: () => void;
}

/** Asks before a client's plan is deleted; a program takes its days along. */
function PlanDeletion({ plan, onClose }: PlanDeletionProps) {
  const { t } = useI18n();
  const { shown } = useRetainedValue(plan);
  const tell = (error: Error) => {
    const isClients = failureCode(error) === "PLAN_OWNED_BY_CLIENT";
    toast.error(
      isClients ? t("coach.training.editor.clientOwnedPlan") : failureText(error, t("app.library.error")),
    );
  };
  const routine = useDeleteRoutine({ onError: tell });
  const program = useDeleteProgramWithDays({ onError: tell });
  const remove = () => {
    const dayIds = plan?.days.flatMap(({ id }) => id ?? []) ?? [];
    if (plan?.programId) program.mutate({ programId: plan.programId, dayIds }, { onSettled: onClose });
    else if (dayIds[0]) routine.mutate(dayIds[0], { onSettled: onClose });
  };
  return (
    <DeleteConfirmModal
      open={plan !== null}
      onClose={onClose}
      onConfirm={remove}
      pending={routine.isPending || program.isPending}
      locked={routine.isPending || program.isPending}
      title={t("coach.plans.deleteTitle")}
      message={shown ? t("coach.plans.deleteConfirm", { name: shown.name }) : ""}
    />
  );
}
