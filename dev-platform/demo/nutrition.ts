import { mergeDailyLogNotes } from "@/domain/day/day-notes";
import type { DailyLogUpsert } from "@/domain/day/records";
import { scaleFoodMacros } from "@/domain/nutrition/food-amounts";
import { dayTable, dayToWrite } from "../days";
import { foodsOf } from "../foods";
import { recipesOf } from "../resources/recipes";
import { supplementsOf } from "../resources/supplements";
import type { Store } from "../store";
import { dayBefore, doneBefore, variation } from "./calendar";
import { MEALS, mealOf } from "./meals";
import { SUPPLEMENTS } from "./supplements";

/** Days with meals, drinks and moods; the present one has only begun. */
export function fillDays(store: Store, userId: string, count: number, hasCycle = false): void {
  const { between, chance, pick } = variation(userId.length * 6151);
  for (let before = count - 1; before >= 0; before -= 1) {
    if (before > 1 && chance(0.08)) continue;
    const isToday = before === 0;
    const slots = isToday
      ? ["breakfast"]
      : ["breakfast", "lunch", "dinner", ...(chance(0.5) ? ["snack"] : [])];
    const meals = slots.map((slot) => {
      const meal = pick(MEALS.filter(([one]) => one === slot));
      return mealOf(store, userId, before, meal, between(0, 45));
    });
    const glasses = isToday ? 3 : between(5, 10);
    const drinks = Array.from({ length: glasses }, (_, index) => ({
      id: "water",
      liters: 0.25,
      loggedAt: doneBefore(before, 8 + index),
    }));
    const coffee = { id: "coffee", liters: 0.2, cups: 1, loggedAt: doneBefore(before, 8, 30) };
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
          loggedAt: doneBefore(before, 17),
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
      updatedAt: doneBefore(before, 20),
    });
  }
}

export function fillLibrary(store: Store): void {
  supplementsOf(store).replaceAll(SUPPLEMENTS);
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
