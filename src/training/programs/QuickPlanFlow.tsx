import type { Program, Routine } from "@/domain/training/records";
import { failureText } from "@/hooks/failure-text";
import type { ProgramParams } from "@/hooks/training/programs";
import { useQuickPlan } from "@/hooks/training/quick-plan";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { feedback } from "@/ui/feedback";
import { toast } from "@/ui/notices/toast";
import { useOpened } from "@/ui/use-opened";
import { AddExerciseSheet } from "./AddExerciseSheet";

export interface QuickPlanFlowProps {
  mode: "quick" | null;
  /** The new program gets a number that none of them has. Null while they are unknown. */
  programs?: readonly Program[] | null;
  /** Where the programs come from that a second try looks through for its own; as a client reads them if not said. */
  among?: ProgramParams;
  onClose: () => void;
  /**
   * The program is only a draft: this passes it on, and says that it is saved once it is. It is called for somebody who
   * has left the page meanwhile, too.
   */
  passOn?: (program: Program, day: Routine | undefined) => unknown;
  onCreated?: (program: Program, day: Routine | undefined) => void;
}

export function tellPlanSaved(t: Translate): void {
  feedback("advance");
  toast.success(t("app.library.quick.created"));
}

/** Some exercises are picked, and there is a training plan. */
export function QuickPlanFlow(props: QuickPlanFlowProps) {
  const { opening } = useOpened(props.mode);
  return <QuickPlan key={opening} {...props} />;
}

function QuickPlan({ mode, programs = null, among, onClose, passOn, onCreated }: QuickPlanFlowProps) {
  const { t } = useI18n();
  const { mutate: create, isPending } = useQuickPlan(programs, {
    among,
    onSuccess: ({ program, routine }) => {
      if (passOn) void passOn(program, routine);
      else tellPlanSaved(t);
    },
    onError: (error) => void toast.error(failureText(error, t("app.library.error"))),
  });
  return (
    <AddExerciseSheet
      open={mode === "quick"}
      title={t("app.library.quick.newWorkout")}
      confirmLabel={(count) => t("app.library.quick.save", { count })}
      busy={isPending}
      onClose={onClose}
      onConfirm={(exercises) =>
        create(exercises, { onSuccess: ({ program, routine }) => onCreated?.(program, routine) })
      }
    />
  );
}
