import { useEffect } from "react";
import { closeLogSheet } from "./log-sheet-routes";
import { buildRoutineSessionPayload } from "./session-routine";
import type { ShellActions } from "./shell-context";
import { clearStartWorkoutRequest, useStartWorkoutRequest } from "./start-workout";

/** Opens the live workout that somebody asked for, also when they asked before there was a shell. */
export function useShellIntents({ patch, locale }: { patch: ShellActions["patch"]; locale: string }): void {
  const request = useStartWorkoutRequest();

  useEffect(() => {
    if (!request) return;
    const { routine, dayIndex } = request;
    clearStartWorkoutRequest();
    closeLogSheet();
    patch({
      sheet: "workoutSession",
      workoutRoutine: buildRoutineSessionPayload(routine, { locale, dayIndex }),
      fabOpen: false,
    });
  }, [request, patch, locale]);
}
