import { randomUUID } from "node:crypto";
import { z } from "zod";
import { planFoodMacros } from "@/domain/nutrition/plan-meals";
import type { MacroFields, NutritionPlan, PlanMeal, PlanMealFood } from "@/domain/nutrition/records";
import { foodsOf } from "./foods";
import { type FieldsOf, localizedText, numeric, text } from "./shapes";
import type { Store } from "./store";

export type StoredMealFood = PlanMealFood & { id: string; foodId: string };
export type StoredPlanMeal = Omit<PlanMeal, "foods"> & { id: string; foods: StoredMealFood[] };
export type StoredPlan = Omit<NutritionPlan, "meals"> & {
  id: string;
  createdById: string;
  createdAt: string;
  meals: StoredPlanMeal[];
};

export const DAY_TYPES = [
  "monday",
  "tuesday",
  "wednesday",
  "thursday",
  "friday",
  "saturday",
  "sunday",
  "everyday",
] as const;

export const mealFoodSchema = z.object({
  foodId: text,
  quantity: numeric.optional(),
  unit: z.string().nullable().optional(),
} satisfies FieldsOf<PlanMealFood, "food" | "pending" | keyof MacroFields>);

export const mealSchema = z.object({
  name: text,
  dayType: z.enum(DAY_TYPES).default("everyday"),
  mealTiming: z.string().default("08:00"),
  targetCalories: numeric.optional(),
  targetProtein: numeric.optional(),
  targetCarbs: numeric.optional(),
  targetFat: numeric.optional(),
  notes: z.string().nullable().optional(),
  foods: z.array(mealFoodSchema).default([]),
} satisfies FieldsOf<PlanMeal, "mealKey">);

export const planSchema = z.object({
  name: localizedText,
  description: z.string().nullable().optional(),
  durationWeeks: numeric.optional(),
  daysPerWeek: numeric.optional(),
  meals: z.array(mealSchema).default([]),
} satisfies FieldsOf<
  NutritionPlan,
  | "clientId"
  | "coachId"
  | "status"
  | "startDate"
  | "endDate"
  | "notes"
  | "isActive"
  | "targetCalories"
  | "targetProtein"
  | "targetCarbs"
  | "targetFat"
>);

export const plansOf = (store: Store) => store.table<StoredPlan>("plans");
export const templatesOf = (store: Store) => store.table<StoredPlan>("planTemplates");

export const newMealFood = ({
  foodId,
  quantity = 100,
  unit = "g",
}: z.output<typeof mealFoodSchema>): StoredMealFood => ({
  id: randomUUID(),
  foodId,
  quantity,
  unit,
});

export const newMeal = ({ foods, ...meal }: z.input<typeof mealSchema>): StoredPlanMeal => ({
  dayType: "everyday",
  mealTiming: "08:00",
  ...meal,
  id: randomUUID(),
  foods: (foods ?? []).map(newMealFood),
});

export const copiedMeal = (meal: StoredPlanMeal, fields: Partial<StoredPlanMeal> = {}): StoredPlanMeal => ({
  ...meal,
  ...fields,
  id: randomUUID(),
  foods: meal.foods.map((food) => ({ ...food, id: randomUUID() })),
});

/** A plan as the API returns it: each planned food with its record from the library, its calories and macros. */
export function shownPlan(store: Store, plan: StoredPlan): NutritionPlan {
  const library = foodsOf(store);
  return {
    ...plan,
    meals: plan.meals.map((meal) => ({
      ...meal,
      foods: meal.foods.map((food) => shownMealFood(library, food)),
    })),
  };
}

/** A person's active plans as the API returns them, the newest first. */
export const activePlansOf = (store: Store, clientId: string): NutritionPlan[] =>
  plansOf(store)
    .filter((plan) => plan.clientId === clientId && plan.status === "active")
    .reverse()
    .map((plan) => shownPlan(store, plan));

export function shownMealFood(library: ReturnType<typeof foodsOf>, planned: StoredMealFood): PlanMealFood {
  const food = library.getWithDeleted(planned.foodId) ?? null;
  const { calories, protein, carbs, fat } = planFoodMacros({ ...planned, food });
  return { ...planned, food, calories, protein, carbs, fat };
}
