import { useState } from "react";
import { typicalProteinShakeMacros } from "@/domain/day/drinks";
import { numberOrZero } from "@/domain/numbers";
import type { Macros } from "@/domain/records";

export const SHAKE_MACROS = ["calories", "protein", "carbs", "fat"] as const;
export type ShakeMacro = (typeof SHAKE_MACROS)[number];

/** What a shake holds: the usual values of its powder, until somebody types others. */
export function useShake(powder: string | null) {
  const [scoops, setScoops] = useState(1);
  const [typed, setTyped] = useState<Partial<Record<ShakeMacro, string>>>({});
  const typical = typicalProteinShakeMacros(powder, scoops);
  const textOf = (macro: ShakeMacro) => typed[macro] ?? String(typical[macro]);
  const amountOf = (macro: ShakeMacro) => Math.max(0, numberOrZero(textOf(macro)));
  const values: Macros = {
    calories: amountOf("calories"),
    protein: amountOf("protein"),
    carbs: amountOf("carbs"),
    fat: amountOf("fat"),
  };
  return {
    scoops,
    textOf,
    values,
    type: (macro: ShakeMacro, text: string) => setTyped({ ...typed, [macro]: text }),
    /** What was typed belongs to the powder and the scoops for which it was typed. */
    restart: (next = scoops) => {
      setScoops(next);
      setTyped({});
    },
  };
}

export type Shake = ReturnType<typeof useShake>;
