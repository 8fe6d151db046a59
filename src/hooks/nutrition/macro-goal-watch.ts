import { useRef } from "react";
import {
  activeMealPlanFrom,
  crossedGoals as crossedGoalsOf,
  type GoalMacro,
  targetsForDay,
} from "@/domain/nutrition/day-targets";
import { sumMealLogsMacros } from "@/domain/nutrition/macros";
import type { MacroFields, Macros } from "@/domain/nutrition/records";
import { asArray, unwrap } from "@/domain/replies";
import { type DayKey, useToday } from "@/platform/today";
import { useDailyLog } from "../day/daily-logs";
import { useNutritionProfile } from "./nutrition";
import { useActivePlans } from "./plans";

export interface MacroGoalWatch {
  eaten: Macros;
  targets: Macros;
  /**
   * The goals that an amount reaches for the first time today. Call it right after starting to log the amount: once
   * that is part of `eaten`, it would count twice.
   */
  crossedGoals: (added: MacroFields, day?: DayKey) => GoalMacro[];
}

/** Today's food and targets, for a screen that logs food. */
export function useMacroGoalWatch({ enabled = true }: { enabled?: boolean } = {}): MacroGoalWatch {
  const today = useToday();
  const log = useDailyLog({ date: today }, { enabled });
  const profile = useNutritionProfile({ enabled });
  const plans = useActivePlans(null, { enabled });
  const celebrated = useRef<{ day: DayKey; macros: Set<GoalMacro> }>({ day: today, macros: new Set() });

  const eaten = sumMealLogsMacros(asArray(unwrap(log.data)?.mealLogs));
  const { targets } = targetsForDay({
    plan: activeMealPlanFrom(plans.data),
    profile: profile.data,
    isoDate: today,
  });

  const crossedGoals = (added: MacroFields, day: DayKey = today): GoalMacro[] => {
    if (day !== today) return [];
    if (celebrated.current.day !== today) celebrated.current = { day: today, macros: new Set() };
    const { macros } = celebrated.current;
    const crossed = crossedGoalsOf({ eaten, targets, added, celebrated: macros });
    for (const macro of crossed) macros.add(macro);
    return crossed;
  };
  return { eaten, targets, crossedGoals };
}
