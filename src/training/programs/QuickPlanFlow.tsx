import { failureText } from "@/data/device/failure-text";
import type { Program, Routine } from "@/domain/training/records";
import { useQuickPlan } from "@/hooks/training/quick-plan";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { feedback } from "@/ui/feedback";
import { toast } from "@/ui/notices/toast";
import { useRetainedValue } from "@/ui/use-retained-value";
import { AddExerciseSheet } from "./AddExerciseSheet";

export interface QuickPlanFlowProps {
  mode: "quick" | null;
  /** The new program gets a number that none of them has. Null while they are unknown. */
  programs?: readonly Program[] | null;
  onClose: () => void;
  /**
   * For a program that is only a draft: passes it on, and confirms once it is saved. Also called if the page has been
   * closed meanwhile.
   */
  passOn?: (program: Program, day: Routine | undefined) => unknown;
  onCreated?: (program: Program, day: Routine | undefined) => void;
}

export function tellPlanSaved(t: Translate): void {
  feedback("advance");
  toast.success(t("app.library.quick.created"));
}

/** Creates a training plan from a choice of exercises. */
export function QuickPlanFlow(props: QuickPlanFlowProps) {
  const { opening } = useRetainedValue(props.mode);
  return <QuickPlan key={opening} {...props} />;
}

function QuickPlan({ mode, programs = null, onClose, passOn, onCreated }: QuickPlanFlowProps) {
  const { t } = useI18n();
  const { mutate: create, isPending } = useQuickPlan(programs, {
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
