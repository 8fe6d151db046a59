import { requestStartWorkout } from "@/frame/start-workout";
import { useRoutineStart } from "@/hooks/training/routine-start";
import { currentRoutePath } from "@/platform/route-memory";
import { useIsCovered } from "@/ui/sheet/SheetHost";

/** Begins a workout as the coach has it now, not as it was when the tab was opened. */
export function useStartFromTab(path: "/day" | "/train", dayIndex: number | null) {
  const isCovered = useIsCovered();
  const { start, startingId } = useRoutineStart((routine) => {
    // Whoever has opened something else meanwhile, or gone to another tab, stays there.
    if (!isCovered() && currentRoutePath() === path) requestStartWorkout(routine, dayIndex);
  });
  return { start, isStarting: startingId !== null };
}
