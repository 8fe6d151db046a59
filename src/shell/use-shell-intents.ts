import { useEffect } from "react";
import { closeLogSheet } from "@/frame/log-sheet-routes";
import { buildRoutineSessionPayload } from "@/frame/session-routine";
import type { ShellActions } from "@/frame/shell-context";
import { clearStartWorkoutRequest, useStartWorkoutRequest } from "@/frame/start-workout";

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
