import { coach } from "@/data/server/endpoints/coach";
import { useWrite } from "../core/write";

interface ExerciseSwap {
  oldExerciseName: string;
  newExerciseName: string;
}

/** Tells the coach which exercise a client has put in the place of a planned one. */
export const useReportExerciseSwap = () =>
  useWrite({ write: (swap: ExerciseSwap) => coach.logExerciseSwap(swap) });
