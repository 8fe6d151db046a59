import type { Food } from "@/domain/nutrition/records";
import { FoodFinder, type FoodFinderProps } from "./FoodFinder";
import { FoodLogDetail } from "./FoodLogDetail";
import { FoodStepGate } from "./FoodStepGate";

export interface FoodLogSearchBodyProps extends FoodFinderProps {
  /** Shown in place of the search. */
  selectedFood?: Food | null;
  onSlotChange?: (slot: string) => void;
}

/** Where food is found and logged. Who opens a food and comes back finds the search as it was typed. */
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
