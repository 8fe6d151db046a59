import { requestStartWorkout } from "@/frame/start-workout";
import { useRoutineStart } from "@/hooks/training/routine-start";
import { currentRoutePath } from "@/platform/route-memory";
import { useIsCovered } from "@/ui/sheet/SheetHost";

/** Refetches a workout and starts it, as the coach may have changed it since the tab was opened. */
export function useStartFromTab(path: "/day" | "/train", dayIndex: number | null) {
  const isCovered = useIsCovered();
  const { start, startingId } = useRoutineStart((routine) => {
    // Not if something else, or another tab, has been opened meanwhile.
    if (!isCovered() && currentRoutePath() === path) requestStartWorkout(routine, dayIndex);
  });
  return { start, isStarting: startingId !== null };
}
