import { useState } from "react";
import type { MealSlotOption } from "@/domain/nutrition/food-log";

/**
 * The planned meal that the title names; null where today's plan has no such meal. Of two meals with one name the
 * tapped one counts.
 */
export function useChosenSlot(mealSlots: readonly MealSlotOption[], meal: string) {
  const [tappedId, setTappedId] = useState<string | undefined>();
  const named = mealSlots.filter(({ mealKey }) => mealKey === meal);
  const fitting = named.length > 0 ? named : mealSlots.filter(({ mealTiming }) => mealTiming === meal);
  const chosen = fitting.find(({ id }) => id !== undefined && id === tappedId) ?? fitting[0] ?? null;
  return { chosen, tap: (slot: MealSlotOption) => setTappedId(slot.id) };
}
