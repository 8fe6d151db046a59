import { useState } from "react";
import type { FoodScanResult } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { Case, useCalls } from "@/ui/workbench/Case";
import { FoodTextComposer } from "./FoodTextComposer";
import { HybridCaptureView } from "./HybridCaptureView";
import { MealBreakdownView } from "./MealBreakdownView";
import { useHybridScan } from "./use-hybrid-scan";

const LONG = "Wholegrain oat porridge with blueberries, hazelnuts and a spoonful of maple syrup";
const NUTRITION = { calories: 240, protein: 12, carbs: 31, fat: 7 };
const MEAL: FoodScanResult = {
  items: [
    { name: LONG, estimatedQuantityGrams: 320, nutrition: NUTRITION, isVerified: true, detectedBy: "image" },
    {
      name: "Egg",
      quantity: 2,
      unit: "eggs",
      estimatedQuantityGrams: 110,
      nutrition: NUTRITION,
      type: "ai_estimate",
    },
    { name: "Butter", quantity: 1, unit: "tsp", nutrition: NUTRITION, visibility: "hidden" },
    { name: `${LONG}, left on the plate`, nutrition: NUTRITION, eaten: false },
  ],
};
const SLOTS = ["breakfast", "lunch", "dinner"] as const;

function Breakdown() {
  const calls = useCalls();
  const [slot, setSlot] = useState<string>("lunch");
  return (
    <MealBreakdownView
      result={MEAL}
      mealSlots={SLOTS.map((mealKey) => ({
        id: mealKey,
        mealKey,
        dayType: "monday",
        label: mealKey,
      }))}
      fallbackMealTiming={slot}
      onSlotChange={setSlot}
      onConfirm={({ mealTiming, items }) => calls("onConfirm")(`${mealTiming}: ${items.length}`)}
    />
  );
}

function WithoutPhoto() {
  const calls = useCalls();
  const { locale } = useI18n();
  const hybridScan = useHybridScan({ locale });
  return (
    <HybridCaptureView
      hybridScan={hybridScan}
      onCapture={calls("onCapture")}
      onImport={calls("onImport")}
      onAnalyze={calls("onAnalyze")}
    />
  );
}

/** The views before and after the analysis of a meal. */
export default function AiScanBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="breakdown">
        <Breakdown />
      </Case>
      <Case name="without a photo">
        <WithoutPhoto />
      </Case>
      <Case name="inline">
        <FoodTextComposer onSubmit={calls("onSubmit")} />
      </Case>
      <Case name="busy">
        <FoodTextComposer layout="voice" busy />
      </Case>
    </>
  );
}
