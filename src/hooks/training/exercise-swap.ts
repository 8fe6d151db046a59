import { coach } from "@/data/server/endpoints/coach";
import { useWrite } from "../core/write";

interface ExerciseSwap {
  oldExerciseName: string;
  newExerciseName: string;
}

/** Reports to the coach which planned exercise the client has replaced, and by which one. */
export const useReportExerciseSwap = () =>
  useWrite({ write: (swap: ExerciseSwap) => coach.logExerciseSwap(swap) });
