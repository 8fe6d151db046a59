import { DEFAULT_DRINK_ID } from "@/domain/day/drinks";
import { useShellActions } from "@/frame/shell-context";
import { useDrinks } from "@/logging/drinks/use-drinks";
import type { DayKey } from "@/platform/today";

/** Adds plain water to a day with one tap. `logDrink` reports failures itself, so `addWater` never rejects. */
export function useQuickWaterLog({ isoDate }: { isoDate: DayKey }) {
  const { step } = useShellActions();
  const { logDrink } = useDrinks();
  const addWater = async (liters: number): Promise<void> => {
    const stepBack = () => step("water", -liters);
    step("water", liters);
    await logDrink(isoDate, { id: DEFAULT_DRINK_ID, liters }, stepBack).catch(stepBack);
  };
  return { addWater };
}
