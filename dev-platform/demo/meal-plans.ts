import { emptyCreateForm, encodeCalculatorMeta, previewTargets } from "@/domain/nutrition/calculator-form";
import { buildMealSlotDefs } from "@/domain/nutrition/meal-slots";
import { dayTypeFromIso } from "@/domain/nutrition/plan-meals";
import { ALL_ALLOWED, permissionsOf } from "../coaching";
import { dayTable, dayToWrite, type StoredMeal } from "../days";
import { conversationWith } from "../messages";
import { DAY_TYPES, newMeal, plansOf, type StoredPlanMeal, templatesOf } from "../nutrition-plans";
import { adherenceOf, profilesOf } from "../resources/nutrition";
import { planSupplementsOf, supplementsOf } from "../resources/supplements";
import type { Row, Store } from "../store";
import { dayBefore, momentBefore, variation } from "./calendar";
import { BIG_MEALS, type DemoMeal, MEALS, mealNamed, mealOf } from "./meals";

const WEEK = DAY_TYPES.slice(0, 7);

/** What is planned for a slot of a weekday; Monday is 0. */
function plannedMeal(slot: string, weekday: number, meals = MEALS): DemoMeal {
  const choices = meals.filter(([one]) => one === slot);
  return choices[weekday % choices.length] as DemoMeal;
}

const SLOTS = ["breakfast", "lunch", "dinner"];

const mealsOn = (dayType: (typeof DAY_TYPES)[number], weekday = 0, meals = MEALS) =>
  SLOTS.map((slot) => {
    const [, hour, name, amounts] = plannedMeal(slot, weekday, meals);
    const foods = Object.entries(amounts).map(([foodId, quantity]) => ({ foodId, quantity, unit: "g" }));
    return newMeal({ name, dayType, mealTiming: `${String(hour).padStart(2, "0")}:00`, foods });
  });

const weekOfMeals = (meals = MEALS) => WEEK.flatMap((dayType, weekday) => mealsOn(dayType, weekday, meals));

const followedSince = momentBefore(20, 9);

const outlineBy = (createdById: string) => ({
  name: "Balanced week",
  description: null,
  durationWeeks: 8,
  daysPerWeek: 7,
  createdById,
  createdAt: followedSince,
  updatedAt: followedSince,
});

const planOf = (clientId: string, coachId: string, meals: StoredPlanMeal[]) => ({
  ...outlineBy(coachId),
  id: `plan-${clientId}`,
  status: "active",
  isActive: true,
  startDate: followedSince,
  clientId,
  coachId,
  meals,
});

/** A week's meals from the coach, with supplements; the coach keeps the template. */
export function fillMealPlan(store: Store, clientId: string, coachId: string): void {
  templatesOf(store).put({ ...outlineBy(coachId), id: `template-${coachId}`, meals: weekOfMeals(BIG_MEALS) });
  plansOf(store).put(planOf(clientId, coachId, weekOfMeals(BIG_MEALS)));
  for (const id of ["creatine", "vitamin-d", "omega3"]) {
    const supplement = supplementsOf(store).get(`supplement-${id}`);
    const { dosage, timing } = supplement ?? {};
    planSupplementsOf(store).put({
      id: `${clientId}-${id}`,
      clientId,
      coachId,
      supplementId: `supplement-${id}`,
      dosage,
      timing,
      notes: null,
    });
  }
}

/** Ticks off the planned meals of the last days, except for a few, and today's breakfast. */
export function followMealPlan(store: Store, clientId: string, count: number): void {
  const { chance } = variation(clientId.length * 4099);
  const plan = plansOf(store).get(`plan-${clientId}`);
  for (let before = count - 1; before >= 0; before -= 1) {
    const logDate = dayBefore(before);
    const dayType = dayTypeFromIso(logDate);
    const day = dayToWrite(store, clientId, logDate);
    if (!plan || !day.lifestyleMetrics) continue;
    const eaten = SLOTS.flatMap((slot, place) => {
      if (before === 0 ? place > 0 : chance(0.1)) return [];
      const planned = plan.meals.filter((meal) => meal.dayType === dayType)[place];
      const meal = plannedMeal(slot, WEEK.indexOf(dayType), BIG_MEALS);
      return [{ planned, log: mealOf(store, clientId, before, meal) }];
    });
    dayTable(store).put({ ...day, mealLogs: eaten.map(({ log }) => log) });
    const records = eaten.flatMap(({ planned, log }) =>
      (planned?.foods ?? []).map(({ id }) => ({
        planMealFoodId: id,
        status: "accepted" as const,
        mealLogId: log.id,
      })),
    );
    adherenceOf(store).put({
      id: `${clientId}:${logDate}`,
      userId: clientId,
      logDate,
      planId: plan.id,
      records,
    });
  }
}

const CALCULATED = {
  ...emptyCreateForm(),
  weightKg: "82",
  heightCm: "183",
  ageYears: "38",
  goal: "weightLoss",
};

/** A week as the calculator makes it, with Monday's breakfast filled in. */
function calculatedWeek(): StoredPlanMeal[] {
  const targets = previewTargets(CALCULATED);
  const slots = buildMealSlotDefs(CALCULATED.mealsPerDay, CALCULATED.snacksPerDay);
  const week = WEEK.flatMap((dayType) =>
    slots.map(({ mealKey, label, share }) =>
      newMeal({
        name: label,
        dayType,
        mealTiming: mealKey,
        targetCalories: Math.round(targets.kcal * share),
        targetProtein: Math.round(targets.protein * share),
        targetCarbs: Math.round(targets.carbs * share),
        targetFat: Math.round(targets.fat * share),
      }),
    ),
  );
  const [breakfast, ...others] = week as [StoredPlanMeal, ...StoredPlanMeal[]];
  const foods = mealsOn("monday")[0]?.foods ?? [];
  return [{ ...breakfast, foods }, ...others];
}

/** More of a coach's templates: calculated for a body, with meals for every day, and with two meals of one name. */
export function fillTemplates(store: Store, coachId: string): void {
  const snack = (foodId: string) =>
    newMeal({
      name: "Snack",
      dayType: "monday",
      mealTiming: "snack",
      foods: [{ foodId, quantity: 100, unit: "g" }],
    });
  const templates = [
    {
      id: "template-cut",
      name: "Twelve weeks of weight loss with a late breakfast",
      description: encodeCalculatorMeta(CALCULATED),
      meals: calculatedWeek(),
    },
    { id: "template-every-day", name: "One menu for busy weeks", meals: mealsOn("everyday") },
    {
      id: "template-snacks",
      name: "Two snacks",
      meals: [...mealsOn("monday"), snack("food-apple"), snack("food-almonds")],
    },
  ];
  for (const template of templates) templatesOf(store).put({ ...outlineBy(coachId), ...template });
}

const BODY = { gender: "other", ageYears: 34, heightCm: 174, weightKg: 70, mealsPerDay: 3, snacksPerDay: 1 };

/** Clients with unusual plans, slots or logs. */
export function fillPlanCases(store: Store): void {
  const coachId = "user-daniel";
  for (const id of ["user-ben", "user-yusuf", "user-rosa", "user-tom", "user-ida"])
    profilesOf(store).put({ ...BODY, id, goal: "maintenance", activityLevel: "intermediate" });
  for (const id of ["user-rosa", "user-tom", "user-ida"]) {
    permissionsOf(store).put({ id, ...ALL_ALLOWED, canEditFoodPlan: false });
    conversationWith(store, id, coachId);
  }
  const dayType = dayTypeFromIso(dayBefore(0));
  const logToday = (userId: string, mealLogs: StoredMeal[]) =>
    dayTable(store).put({ ...dayToWrite(store, userId, dayBefore(0)), mealLogs });

  const snack = (foodId: string, quantity: number) =>
    newMeal({ name: "Snack", dayType, mealTiming: "snack", foods: [{ foodId, quantity, unit: "g" }] });
  const namesakes = [snack("food-apple", 180), snack("food-almonds", 25)];
  plansOf(store).put(planOf("user-ben", "user-ben", [...weekOfMeals(), ...namesakes]));

  const slots = store.table<Row & { ramadanMode: boolean; mealSlotLabels: object }>("mealSlotPreferences");
  slots.put({ id: "user-yusuf", ramadanMode: true, mealSlotLabels: { breakfast: "Before dawn" } });
  logToday("user-yusuf", [mealOf(store, "user-yusuf", 0, mealNamed("Lentil soup and flatbread"))]);

  const allButToday = weekOfMeals().filter((meal) => meal.dayType !== dayType);
  plansOf(store).put(planOf("user-tom", coachId, allButToday));

  const { meals } = plansOf(store).put(planOf("user-rosa", coachId, mealsOn("everyday")));
  const breakfast = mealOf(store, "user-rosa", 0, plannedMeal("breakfast", 0));
  const extra = mealOf(store, "user-rosa", 0, mealNamed("Apple and almonds"));
  logToday("user-rosa", [
    { ...breakfast, status: "rejected" },
    { ...extra, mealTiming: "lunch", status: "pending_review" },
  ]);
  const ticked = meals[0]?.foods ?? [];
  adherenceOf(store).put({
    id: `user-rosa:${dayBefore(0)}`,
    userId: "user-rosa",
    logDate: dayBefore(0),
    planId: null,
    records: ticked.map(({ id }) => ({ planMealFoodId: id, status: "accepted", mealLogId: breakfast.id })),
  });
}
