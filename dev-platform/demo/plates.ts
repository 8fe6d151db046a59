import type { FoodScanItem } from "@/domain/nutrition/records";

/** A food on a prepared plate. One that the library has is named by its id there and takes its values from it. */
export type PlateFood = FoodScanItem & { foodId?: string };

const seen = { detectedBy: "image", eaten: true };

/** Possible results of a photo analysis. The photo decides which one, so the same photo gives the same foods. */
export const PLATES: readonly (readonly PlateFood[])[] = [
  [
    { foodId: "food-chicken-breast", quantity: 150, unit: "g", estimatedQuantityGrams: 150, ...seen },
    { foodId: "food-white-rice-cooked", quantity: 1, unit: "cup", estimatedQuantityGrams: 200, ...seen },
    {
      name: "Herb yoghurt sauce",
      category: "sauces",
      quantity: 3,
      unit: "tbsp",
      estimatedQuantityGrams: 45,
      nutrition: { calories: 52, protein: 2.4, carbs: 3.1, fat: 3.4, fiber: 0.2, sugar: 2.6, sodium: 210 },
      pendingFoodItemId: "pending-herb-yoghurt-sauce",
      matchedFood: null,
      matchedExistingItem: false,
      isVerified: false,
      type: "ai_estimate",
      isEstimated: true,
      detectedBy: "image",
    },
    { foodId: "food-whole-wheat-bread", quantity: 50, unit: "g", estimatedQuantityGrams: 50, eaten: false },
  ],
  [
    { foodId: "food-egg", quantity: 2, unit: "eggs", estimatedQuantityGrams: 120, ...seen },
    { foodId: "food-toast", quantity: 2, unit: "slices", estimatedQuantityGrams: 50, ...seen },
    { foodId: "food-avocado", quantity: 80, unit: "g", estimatedQuantityGrams: 80, detectedBy: "both" },
    {
      foodId: "food-butter",
      quantity: 1,
      unit: "tsp",
      estimatedQuantityGrams: 5,
      visibility: "hidden",
      isEstimated: true,
    },
  ],
];
