import { useEffect } from "react";
import { closeLogSheet } from "@/frame/log-sheet-routes";
import { liveWorkout } from "@/frame/session-routine";
import type { ShellActions } from "@/frame/shell-context";
import { clearStartWorkoutRequest, useStartWorkoutRequest } from "@/frame/start-workout";

/** Opens a requested workout, also one that was requested before the shell was mounted. */
export function useShellIntents({ patch, locale }: { patch: ShellActions["patch"]; locale: string }): void {
  const request = useStartWorkoutRequest();

  useEffect(() => {
    if (!request) return;
    const { routine, dayIndex } = request;
    clearStartWorkoutRequest();
    closeLogSheet();
    patch(liveWorkout(routine, { locale, dayIndex }));
  }, [request, patch, locale]);
}
