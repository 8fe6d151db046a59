import { useState } from "react";
import { typicalProteinShakeMacros } from "@/domain/day/drinks";
import { typedFigure } from "@/domain/numbers";
import type { Macros } from "@/domain/nutrition/records";

export const SHAKE_MACROS = ["calories", "protein", "carbs", "fat"] as const;
export type ShakeMacro = (typeof SHAKE_MACROS)[number];

/** A shake's macros: the usual values of its powder, unless others are typed. */
export function useShake(powder: string | null) {
  const [scoops, setScoops] = useState(1);
  const [typed, setTyped] = useState<Partial<Record<ShakeMacro, string>>>({});
  const typical = typicalProteinShakeMacros(powder, scoops);
  const textOf = (macro: ShakeMacro) => typed[macro] ?? String(typical[macro]);
  const amountOf = (macro: ShakeMacro) => typedFigure(textOf(macro), macro === "calories" ? 0 : 1);
  const isReadable = (macro: ShakeMacro) => amountOf(macro) !== undefined;
  const values: Macros = {
    calories: amountOf("calories") ?? 0,
    protein: amountOf("protein") ?? 0,
    carbs: amountOf("carbs") ?? 0,
    fat: amountOf("fat") ?? 0,
  };
  return {
    scoops,
    isTyped: Object.keys(typed).length > 0,
    textOf,
    values,
    isReadable,
    /** All fields are valid; otherwise nothing can be logged. */
    isComplete: SHAKE_MACROS.every(isReadable),
    type: (macro: ShakeMacro, text: string) => setTyped({ ...typed, [macro]: text }),
    /** Discards typed values, because they belong to the previous powder and number of scoops. */
    restart: (next = scoops) => {
      setScoops(next);
      setTyped({});
    },
  };
}

export type Shake = ReturnType<typeof useShake>;
