import { AI_SETTINGS_ID, aiSettingsOf, estimatesOf, flagFood } from "../ai-context";
import { foodsOf } from "../foods";
import type { Store } from "../store";
import { momentBefore } from "./calendar";

const ESTIMATES = [
  { name: "Chickpea pancake", category: "legumes", calories: 190, protein: 9, carbs: 24, fat: 6 },
  { name: "Acorn jelly", category: "snacks", calories: 45, carbs: 11 },
  { name: "كبة بالصينية", category: "meals", calories: 260, protein: 13, carbs: 25, fat: 12 },
  { name: "Grandmother's seven-vegetable stew with dumplings and smoked paprika" },
];

/** How the platform recognises foods, and what a superadmin finds waiting. */
export function fillAiContext(store: Store): void {
  aiSettingsOf(store).put({
    id: AI_SETTINGS_ID,
    activeProvider: "first",
    activeModel: "plates-2",
    identifyPromptTemplate:
      "Name every food on the picture in {locale}.\nFor each one, estimate its weight in grams.",
    fallbackPromptTemplate: "Estimate the nutrition of 100 g of {food}.",
    matchConfidenceThreshold: 0.82,
    rejectedSimilarityThreshold: 0.9,
    lowUsageWindowDays: 90,
    lowUsageMaxLogs: 2,
    lowUsageFlagBatchSize: 25,
    inputTokenPricePerMillion: 0.15,
    outputTokenPricePerMillion: 0.6,
    rateLimitMaxRequests: 10,
    rateLimitWindowMinutes: 15,
    imageScanDailyLimit: 20,
    monthlySpendCapUsd: 50,
    previewDailyAiLimit: 5,
  });
  for (const [index, { name, category, ...values }] of ESTIMATES.entries())
    estimatesOf(store).put({
      id: `estimate-${index + 1}`,
      name,
      category: category ?? null,
      status: "pending",
      createdAt: momentBefore(index, 12),
      estimatedNutrition: category ? { ...values, estimatedQuantityGrams: 180, servingUnit: "g" } : null,
    });
  const reasons = ["The calories look far too low", "Hardly anybody logs it"];
  for (const [index, { id }] of foodsOf(store).all().slice(20, 22).entries())
    flagFood(store, id, reasons[index] ?? "");
}
