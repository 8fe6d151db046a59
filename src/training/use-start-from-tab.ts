import { requestStartWorkout } from "@/frame/start-workout";
import { useRoutineStart } from "@/hooks/training/routine-start";
import { isInUse } from "@/platform/in-use";
import { currentRoutePath } from "@/platform/route-memory";

/** Begins a workout as the coach has it now, not as it was when the tab was opened. */
export function useStartFromTab(path: "/day" | "/train", dayIndex: number | null) {
  const { start } = useRoutineStart((routine) => {
    // Whoever has opened something else meanwhile, or gone to another tab, stays there.
    if (!isInUse() && currentRoutePath() === path) requestStartWorkout(routine, dayIndex);
  });
  return start;
}
