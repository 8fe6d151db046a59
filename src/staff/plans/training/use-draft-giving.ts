import { useState } from "react";
import { localizedName, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { useAssignProgram, useDeleteProgramWithDays } from "@/hooks/training/programs";
import { useI18n } from "@/i18n/provider";
import { tellPlanSaved } from "@/training/programs/QuickPlanFlow";

interface Draft {
  program: Program;
  day: Routine | undefined;
}

/**
 * Gives a client a plan that was built for them alone. It is created as a program of the coach (the draft), copied to
 * the client, then deleted from the coach's library. If copying fails, the draft is kept for a retry.
 */
export function useDraftGiving(clientId: string, onGiven: (programId: string | null) => void) {
  const { t } = useI18n();
  const [failed, setFailed] = useState<Draft | null>(null);
  const { mutateAsync: assign, isPending } = useAssignProgram({ tellFailure: "app.library.error" });
  const { mutate: remove } = useDeleteProgramWithDays({ tellFailure: "app.library.error" });

  const cleanUp = ({ program, day }: Draft) =>
    remove({ programId: program.id ?? "", dayIds: day?.id ? [day.id] : [] });

  const finish = (draft: Draft, programId: string | null) => {
    cleanUp(draft);
    tellPlanSaved(t);
    onGiven(programId);
  };

  const giveDraftProgramToClient = async (program: Program, day: Routine | undefined) => {
    if (!program.id || !clientId) return;
    const draft = { program, day };
    try {
      const copy = await assign({ programId: program.id, clientId, title: localizedName(program.title) });
      finish(draft, unwrap(copy)?.programId ?? null);
    } catch {
      setFailed(draft);
    }
  };

  return {
    giveDraftProgramToClient,
    isGiving: isPending,
    /** The program that couldn't be given. */
    failedDraft: failed?.program ?? null,
    dropFailedDraft: () => setFailed(null),
    /** Call this once a retry has worked. */
    finishFailedDraft: (programId: string | null) => {
      if (failed) finish(failed, programId);
      setFailed(null);
    },
  };
}
