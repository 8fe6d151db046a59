import { mergeDailyLogNotes } from "@/domain/day/day-notes";
import { scaleFoodMacros } from "@/domain/nutrition/food-amounts";
import type { DailyLogUpsert } from "@/domain/records";
import { dayTable, dayToWrite, type StoredMeal } from "../days";
import { foodsOf } from "../foods";
import { DAY_TYPES, newMeal, plansOf, templatesOf } from "../nutrition-plans";
import { recipesOf } from "../resources/recipes";
import { planSupplementsOf, supplementsOf } from "../resources/supplements";
import type { Store } from "../store";
import { dayBefore, momentBefore, variation } from "./calendar";

// What people here eat: slot, name, then foods with their grams.
const MEALS: readonly (readonly [slot: string, hour: number, name: string, foods: Record<string, number>])[] =
  [
    [
      "breakfast",
      8,
      "Porridge with berries",
      { "food-rolled-oats": 60, "food-milk": 200, "food-blueberries": 80 },
    ],
    ["breakfast", 8, "Quark and banana", { "food-low-fat-quark": 250, "food-banana": 120, "food-honey": 10 }],
    [
      "lunch",
      13,
      "Chicken with rice",
      { "food-chicken-breast": 160, "food-white-rice-cooked": 200, "food-broccoli": 150 },
    ],
    ["lunch", 13, "Lentil soup and flatbread", { "food-lentil-soup": 350, "food-flatbread": 80 }],
    [
      "dinner",
      19,
      "Salmon with potatoes",
      { "food-salmon": 150, "food-potatoes-boiled": 250, "food-mixed-salad": 120 },
    ],
    [
      "dinner",
      19,
      "Pasta with beef",
      { "food-pasta-cooked": 220, "food-beef-mince-lean": 120, "food-tomato": 100 },
    ],
    ["snack", 16, "Apple and almonds", { "food-apple": 180, "food-almonds": 25 }],
  ];

/** Days with meals, drinks and moods; the present one has only begun. */
export function fillDays(store: Store, userId: string, count: number, hasCycle = false): void {
  const { between, chance, pick } = variation(userId.length * 6151);
  const foods = foodsOf(store);

  const mealOf = (before: number, [slot, hour, name, amounts]: (typeof MEALS)[number]): StoredMeal => ({
    id: `meal-${userId}-${before}-${slot}`,
    mealTiming: slot,
    notes: name,
    status: "approved",
    createdAt: momentBefore(before, hour, between(0, 45)),
    foods: Object.entries(amounts).map(([foodId, quantity], index) => {
      const food = foods.get(foodId) ?? null;
      const { calories, protein, carbs, fat } = scaleFoodMacros(food, quantity, "g");
      return {
        id: `${userId}-${before}-${slot}-${index}`,
        foodId,
        food,
        quantity,
        unit: "g",
        calories,
        protein,
        carbs,
        fat,
      };
    }),
  });

  for (let before = count - 1; before >= 0; before -= 1) {
    if (before > 1 && chance(0.08)) continue;
    const isToday = before === 0;
    const slots = isToday
      ? ["breakfast"]
      : ["breakfast", "lunch", "dinner", ...(chance(0.5) ? ["snack"] : [])];
    const meals = slots.map((slot) => mealOf(before, pick(MEALS.filter(([one]) => one === slot))));
    const glasses = isToday ? 3 : between(5, 10);
    const drinks = Array.from({ length: glasses }, (_, index) => ({
      id: "water",
      liters: 0.25,
      loggedAt: momentBefore(before, 8 + index),
    }));
    const coffee = { id: "coffee", liters: 0.2, cups: 1, loggedAt: momentBefore(before, 8, 30) };
    const periodDay = before % 28;
    const update: DailyLogUpsert = {
      drinks: [coffee, ...drinks],
      coffeeCups: 1,
      ...(!isToday && {
        feelTags: chance(0.3) ? [pick(["strong", "soreLegs", "sleptBadly", "hungry"])] : [],
      }),
      ...(hasCycle &&
        periodDay >= 8 &&
        periodDay <= 12 && { cycle: { period: true, flow: periodDay < 10 ? "light" : "medium" } }),
      ...(chance(0.2) && {
        activityLog: {
          id: "walk",
          nameKey: "app.activities.walk",
          met: 3.5,
          durationMin: 40,
          kcal: 150,
          loggedAt: momentBefore(before, 17),
        },
      }),
    };
    const record = dayToWrite(store, userId, dayBefore(before));
    const lifestyleMetrics = {
      waterLiters: Number((glasses * 0.25 + 0.2).toFixed(2)),
      sleepHours: between(6, 8.5, 1),
      ...(!isToday && { moodScore: between(2, 5), steps: between(4000, 12000) }),
      notes: mergeDailyLogNotes(null, update),
    };
    dayTable(store).put({
      ...record,
      lifestyleMetrics,
      mealLogs: meals,
      updatedAt: momentBefore(before, 20),
    });
  }
}

const SUPPLEMENTS = [
  ["creatine", "Creatine monohydrate", "Kreatin", "creatine", "5 g", "anytime"],
  ["omega3", "Omega-3", "Omega-3", "omega3", "2 capsules", "with_meal"],
  ["vitamin-d", "Vitamin D3", "Vitamin D3", "vitamins", "1000 IU", "morning"],
  ["magnesium", "Magnesium", "Magnesium", "minerals", "300 mg", "evening"],
  ["whey", "Whey protein", "Molkenprotein", "protein", "30 g", "post_workout"],
  ["caffeine", "Caffeine", "Koffein", "pre-workout", "200 mg", "pre_workout"],
  ["zinc", "Zinc", "Zink", "minerals", "15 mg", "evening"],
  ["iron", "Iron", "Eisen", "minerals", "14 mg", "morning"],
] as const;

export function fillLibrary(store: Store): void {
  for (const [id, en, de, category, dosage, timing] of SUPPLEMENTS) {
    supplementsOf(store).put({
      id: `supplement-${id}`,
      name: { en, de },
      category,
      dosage,
      timing,
      description: null,
      imageUrl: null,
    });
  }
  const foods = foodsOf(store);
  for (const [slot, , title, amounts] of MEALS) {
    const ingredients = Object.entries(amounts).flatMap(([foodId, quantity]) => {
      const food = foods.get(foodId);
      return food ? [{ ...food, foodId, quantity, unit: "g" }] : [];
    });
    const totals = ingredients.map((food) => scaleFoodMacros(food, food.quantity, "g"));
    const sum = (field: "calories" | "protein" | "carbs" | "fat") =>
      Math.round(totals.reduce((total, one) => total + one[field], 0));
    recipesOf(store).put({
      id: `recipe-${title.toLowerCase().replace(/[^a-z]+/g, "-")}`,
      createdById: null,
      title,
      category: slot,
      servings: 1,
      totalTime: slot === "dinner" ? 35 : 15,
      difficulty: "easy",
      calories: sum("calories"),
      protein: sum("protein"),
      carbs: sum("carbs"),
      fat: sum("fat"),
      ingredients: ingredients.map(
        ({ foodId, name, quantity, unit, calories, protein, carbs, fat, servingSize }) => ({
          foodId,
          name,
          quantity,
          unit,
          calories,
          protein,
          carbs,
          fat,
          servingSize,
        }),
      ),
      instructions: [
        { step: 1, text: "Prepare the ingredients." },
        { step: 2, text: "Cook, season and serve." },
      ],
      isPrivate: false,
      status: "approved",
    });
  }
}

const weekOfMeals = () =>
  DAY_TYPES.slice(0, 7).flatMap((dayType, index) =>
    ["breakfast", "lunch", "dinner"].map((slot) => {
      const choices = MEALS.filter(([one]) => one === slot);
      const [, hour, name, amounts] = choices[index % choices.length] ?? ["", 8, slot, {}];
      const foods = Object.entries(amounts).map(([foodId, quantity]) => ({ foodId, quantity, unit: "g" }));
      return newMeal({ name, dayType, mealTiming: `${String(hour).padStart(2, "0")}:00`, foods });
    }),
  );

/** A week's meals from the coach, with supplements; the coach keeps the template. */
export function fillMealPlan(store: Store, clientId: string, coachId: string): void {
  const times = { createdAt: momentBefore(20, 9), updatedAt: momentBefore(20, 9) };
  const plan = {
    ...times,
    name: "Balanced week",
    description: null,
    durationWeeks: 8,
    daysPerWeek: 7,
    createdById: coachId,
  };
  templatesOf(store).put({ ...plan, id: `template-${coachId}`, meals: weekOfMeals() });
  const active = { status: "active", isActive: true, startDate: times.createdAt, clientId, coachId };
  plansOf(store).put({ ...plan, ...active, id: `plan-${clientId}`, meals: weekOfMeals() });
  for (const id of ["creatine", "vitamin-d", "omega3"]) {
    const supplement = supplementsOf(store).get(`supplement-${id}`);
    const { dosage, timing } = supplement ?? {};
    planSupplementsOf(store).put({
      id: `${clientId}-${id}`,
      clientId,
      supplementId: `supplement-${id}`,
      dosage,
      timing,
      notes: null,
    });
  }
}
