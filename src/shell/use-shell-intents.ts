import { useEffect } from "react";
import { closeLogSheet } from "@/frame/log-sheet-routes";
import { liveWorkout } from "@/frame/session-routine";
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
    patch(liveWorkout(routine, { locale, dayIndex }));
  }, [request, patch, locale]);
}
