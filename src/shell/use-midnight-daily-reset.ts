import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import { queryKeys } from "@/data/server/query-keys";
import { onNewDay } from "@/platform/today";

const { dailyLogsAll, nutritionAll, supplementLogsAll, workoutLogsAll } = queryKeys;

/** Invalidates the day's records when a new day begins, also one that began while the phone slept. */
export function useMidnightDailyReset(onReset: () => void): void {
  const client = useQueryClient();
  const turnOver = useEffectEvent(() => {
    onReset();
    for (const queryKey of [dailyLogsAll, nutritionAll, supplementLogsAll, workoutLogsAll])
      void client.invalidateQueries({ queryKey });
  });
  useEffect(() => onNewDay(() => turnOver()), []);
}
