import { useEffect, useEffectEvent, useState } from "react";
import { asArray } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { isOwnProgram, ownProgramOf } from "@/domain/training/training-poster";
import { useCurrentUser } from "@/hooks/me";
import { useQueryStatus } from "@/hooks/query-status";
import { followProgram, useFollowedProgram } from "@/hooks/training/followed-program";
import { useOwnPrograms } from "@/hooks/training/own-plans";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { ProgramDetailSheet } from "./ProgramDetailSheet";
import { QuickPlanFlow } from "./QuickPlanFlow";

export interface TrainingPlanHostProps {
  open: boolean;
  onClose: () => void;
  /** The program to begin with; by default the one that the client trains. */
  initialProgramId?: string | null;
  /** Begins with a new plan. */
  startMode?: "quick" | null;
  onStartRoutine: (routine: Routine) => void;
  canCreatePrograms?: boolean;
}

/** What is shown instead of the default program: another one, or the creation of a new plan. */
interface View {
  chosenId: string | null;
  /** A new object for each plan. If `isFirst`, there is nothing to go back to. */
  quick: { isFirst: boolean } | null;
}

const DEFAULT_VIEW: View = { chosenId: null, quick: null };

/** A client's training plan: the program they follow, another of theirs, or a new one. */
export function TrainingPlanHost({
  open,
  onClose,
  initialProgramId = null,
  startMode = null,
  onStartRoutine,
  canCreatePrograms = true,
}: TrainingPlanHostProps) {
  const { t } = useI18n();
  const viewerId = useCurrentUser()?.id;
  const list = useOwnPrograms({ enabled: open });
  const followed = useFollowedProgram(asArray(list.data));
  const queryStatus = useQueryStatus({ list });
  const [wasOpen, setWasOpen] = useState(false);
  const [view, setView] = useState(DEFAULT_VIEW);
  const { chosenId, quick } = view;
  const beginQuickPlan = (isFirst: boolean) => setView({ chosenId, quick: { isFirst } });
  if (open !== wasOpen) {
    setWasOpen(open);
    if (open)
      setView(
        startMode === "quick" && canCreatePrograms
          ? { ...DEFAULT_VIEW, quick: { isFirst: true } }
          : DEFAULT_VIEW,
      );
  }

  // Public programs of others are none of the client's own.
  const programs = asArray(list.data).filter((program) => isOwnProgram(program, viewerId));
  const defaultProgram = ownProgramOf(programs, viewerId, followed) ?? programs[0];
  const programId = chosenId ?? initialProgramId ?? defaultProgram?.id ?? null;

  const hasNone = open && quick === null && programId === null && !queryStatus.isUnknown;
  // A stale list that is being refetched can't say yet that a new plan is needed.
  if (hasNone && canCreatePrograms && !list.isFetching) beginQuickPlan(true);
  const closeWithoutPlan = useEffectEvent(() => {
    toast.info(t("app.workout.templatesCoachedEmpty"));
    onClose();
  });
  const hasNothingToShow = hasNone && !canCreatePrograms;
  useEffect(() => {
    if (hasNothingToShow) closeWithoutPlan();
  }, [hasNothingToShow]);

  const leaveQuickPlan = () => {
    if (quick?.isFirst || programId === null) onClose();
    else setView({ chosenId, quick: null });
  };
  const switchTo = (id: string) => {
    setView({ chosenId: id, quick: null });
    followProgram({ programId: id, amongIds: programs.map((program) => program.id) });
  };
  // Not if the creation of the plan has been closed meanwhile.
  const showNewProgram = ({ id }: Program) =>
    setView((now) => (now.quick === quick ? { chosenId: id ?? null, quick: null } : now));

  return (
    <>
      <QuickPlanFlow
        mode={open && quick !== null ? "quick" : null}
        programs={queryStatus.isUnknown ? null : programs}
        onClose={leaveQuickPlan}
        onCreated={showNewProgram}
      />
      <ProgramDetailSheet
        open={open && quick === null && !hasNothingToShow}
        programId={programId}
        programList={queryStatus}
        onClose={onClose}
        onStartRoutine={onStartRoutine}
        onDeleted={onClose}
        switchablePrograms={programs}
        onSwitchProgram={switchTo}
        onCreateProgram={canCreatePrograms ? () => beginQuickPlan(false) : undefined}
      />
    </>
  );
}
