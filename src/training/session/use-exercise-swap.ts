import { useState } from "react";
import { exerciseName, sessionExerciseName } from "@/domain/training/exercise-name";
import type { Exercise } from "@/domain/training/records";
import type { SessionExercise } from "@/domain/training/session";
import { useCanSwapExercise } from "@/hooks/logging-permissions";
import { useReportExerciseSwap } from "@/hooks/training/exercise-swap";
import { useI18n } from "@/i18n/provider";

/** Replaces a planned exercise by another one, if the coach allows it, and reports that to the coach. */
export function useExerciseSwap(
  exercises: readonly SessionExercise[],
  onSwap: (key: string, picked: Exercise) => void,
) {
  const { locale } = useI18n();
  const { canSwapExercise, hasCoach } = useCanSwapExercise();
  const { mutate: report } = useReportExerciseSwap();
  const [key, setKey] = useState<string | null>(null);
  const planned = exercises.find((exercise) => exercise.key === key) ?? null;

  const pick = (picked: Exercise) => {
    if (!planned || !picked.id || !canSwapExercise) return;
    const [oldExerciseName, newExerciseName] = [
      sessionExerciseName(planned, locale),
      exerciseName(picked, locale),
    ];
    if (hasCoach && planned.exerciseId !== picked.id && oldExerciseName && newExerciseName)
      report({ oldExerciseName, newExerciseName });
    onSwap(planned.key, picked);
  };

  return {
    ask: canSwapExercise ? setKey : undefined,
    picker: {
      open: planned !== null,
      defaultBodyPart: planned?.bodyPart || null,
      excludeExerciseId: planned?.exerciseId || null,
      onPick: pick,
      onClose: () => setKey(null),
    },
  };
}
