import { useState } from "react";
import { hydrationLiters } from "@/domain/day/drinks";
import { unwrap } from "@/domain/replies";
import { useDailyLog, useHealthDay } from "@/hooks/day/daily-logs";
import { useCanLogExtraFood } from "@/hooks/logging-permissions";
import { hasBeenFetched } from "@/hooks/query-status";
import { useToday } from "@/platform/today";
import { type CountId, countAmountToDelta } from "./count-configs";
import { LogCountDialog } from "./LogCountDialog";
import type { LogCountDialogProps } from "./log-count";
import { useDrinks } from "./use-drinks";
import { useLogShake } from "./use-log-shake";

export interface LogCountBodyProps {
  countId: CountId;
  onStepCount: (id: CountId, delta: number) => void;
  onClose: () => void;
}

/** Logs a drink, or cups of coffee, to today. */
export function LogCountBody({ countId, onStepCount, onClose }: LogCountBodyProps) {
  const day = useToday();
  const log = useDailyLog({ date: day });
  const health = unwrap(useHealthDay(day).data);
  const { logDrink, logCups } = useDrinks();
  const logShake = useLogShake();
  const { canLogExtraFood } = useCanLogExtraFood();
  const [isSaving, setIsSaving] = useState(false);
  const liters = hasBeenFetched(log)
    ? hydrationLiters(unwrap(log.data)?.lifestyleMetrics, health?.waterLiters)
    : null;
  // Snapshot of the day's water before the save: the optimistic update includes the drink, which the dialog would add
  // once more.
  const [before, setBefore] = useState<{ liters: number | null } | null>(null);

  const save: LogCountDialogProps["onSave"] = async (_, amount, drinkId, option, shake) => {
    const delta = countAmountToDelta(countId, amount);
    if (!(delta > 0)) return;
    setIsSaving(true);
    setBefore({ liters });
    onStepCount(countId, delta);
    let takeBackShake: (() => Promise<void>) | undefined;
    try {
      if (drinkId) await logDrink(day, { id: drinkId, liters: delta, option }, () => void takeBackShake?.());
      else await logCups(day, delta);
      if (shake) takeBackShake = logShake(day, shake);
      onClose();
    } catch {
      // The error has been reported; the dialog keeps its values for a retry.
      onStepCount(countId, -delta);
      setBefore(null);
    }
    setIsSaving(false);
  };

  return (
    <LogCountDialog
      countId={countId}
      onClose={onClose}
      onSave={save}
      logsFood={canLogExtraFood}
      saving={isSaving}
      todayLiters={before ? before.liters : liters}
    />
  );
}
