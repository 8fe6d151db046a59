import type { Food } from "@/domain/nutrition/records";
import { FoodFinder, type FoodFinderProps } from "./FoodFinder";
import { FoodLogDetail } from "./FoodLogDetail";
import { FoodStepGate } from "./FoodStepGate";

export interface FoodLogSearchBodyProps extends FoodFinderProps {
  /** Shown in place of the search. */
  selectedFood?: Food | null;
  onSlotChange?: (slot: string) => void;
}

/** Finds and logs food. The typed search is restored after a food was opened. */
export function FoodLogSearchBody({ selectedFood, onSlotChange, ...step }: FoodLogSearchBodyProps) {
  return (
    <FoodStepGate>
      {selectedFood ? (
        <FoodLogDetail {...step} food={selectedFood} onSlotChange={onSlotChange} />
      ) : (
        <FoodFinder {...step} />
      )}
    </FoodStepGate>
  );
}
