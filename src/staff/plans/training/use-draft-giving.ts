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
 * A plan that was built for one client begins as a program of the coach. The client gets a copy, and the draft goes:
 * nothing of it is left in the coach's library. If it can't be given now, it stays for another try.
 */
export function useDraftGiving(clientId: string, onGiven: (programId: string | null) => void) {
  const { t } = useI18n();
  const [left, setLeft] = useState<Draft | null>(null);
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
      setLeft(draft);
    }
  };

  return {
    giveDraftProgramToClient,
    isGiving: isPending,
    /** The program that couldn't be given. */
    leftDraft: left?.program ?? null,
    forgetLeft: () => setLeft(null),
    /** It has been given after all. */
    finishLeft: (programId: string | null) => {
      if (left) finish(left, programId);
      setLeft(null);
    },
  };
}
