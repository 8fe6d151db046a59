import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { DailyLogUpsert } from "@/domain/day/records";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, signedIn, wrapped } from "../app";
import { daysOf, dayTable, dayToWrite, type StoredMeal, storedDay, updateDay } from "../days";
import { foodsOf } from "../foods";
import { count, day, macros, numeric, text } from "../shapes";
import { todayOf } from "../today";

const entry = z.looseObject({ id: z.string().optional(), loggedAt: z.string().optional() });
const drink = entry.extend({ liters: numeric });

const upsertSchema = z.object({
  date: day.optional(),
  userId: text.optional(),
  energyLevel: numeric.optional(),
  sleepHours: numeric.optional(),
  moodScore: numeric.optional(),
  waterLiters: numeric.optional(),
  steps: numeric.optional(),
  stressLevel: numeric.optional(),
  notes: z.string().nullable().optional(),
  workoutDone: z.unknown().optional(),
  mealsFollowed: z.unknown().optional(),
  drinksCount: z.unknown().optional(),
  coffeeCups: numeric.optional(),
  feelTags: z.array(z.string()).nullable().optional(),
  feelNote: z.string().nullable().optional(),
  mindfulMinutes: numeric.optional(),
  cycle: z.looseObject({ period: z.boolean().optional() }).nullable().optional(),
  activityLog: entry.extend({ durationMin: numeric.optional(), kcal: numeric.optional() }).optional(),
  drinkLog: drink.optional(),
  drinks: z.array(drink).optional(),
  idempotencyKey: text.optional(),
} satisfies Record<keyof DailyLogUpsert | "userId", z.ZodType>);

const mealSchema = z.object({
  ...macros,
  date: day.optional(),
  timestamp: day.optional(),
  mealName: z.string().nullable().optional(),
  drinkName: z.string().nullable().optional(),
  mealTiming: z.string().nullable().optional(),
  foodId: z.string().nullable().optional(),
  food: z.looseObject({}).nullable().optional(),
  weight: numeric.optional(),
  ml: numeric.optional(),
  count: numeric.optional(),
  unit: z.string().nullable().optional(),
  planMealFoodId: z.string().nullable().optional(),
});

const logSchema = z.object({
  type: z.enum(["MEAL_COMPLETED", "DRINK_ADDED", "WATER_ADDED"]),
  payload: mealSchema,
});

export function registerDailyLogs({ api, store }: Platform): void {
  const applied = store.table<{ id: string }>("appliedKeys");
  const foods = foodsOf(store);
  const { readingOf, subjectOf } = createAccess({ store });

  api.get("/daily-logs", (c) => {
    const query = queryOf(c, z.object({ date: day.optional(), userId: text.optional() }));
    const [seen, userId] = readingOf(c, query.userId);
    return c.json(wrapped(storedDay(seen, userId, query.date ?? todayOf(c)) ?? null));
  });

  api.get("/daily-logs/history", (c) => {
    const query = queryOf(c, z.object({ days: count.optional(), userId: text.optional() }));
    return c.json(daysOf(...readingOf(c, query.userId)).slice(0, query.days || 30));
  });

  api.post("/daily-logs", async (c) => {
    const { date, userId: named, idempotencyKey, ...update } = await bodyOf(c, upsertSchema);
    const userId = subjectOf(c, named);
    const key = idempotencyKey && `${userId}:${idempotencyKey}`;
    const on = date ?? todayOf(c);
    if (key && applied.get(key)) return c.json(wrapped(dayToWrite(store, userId, on)));
    if (key) applied.put({ id: key });
    return c.json(wrapped(updateDay(store, userId, on, update as DailyLogUpsert)));
  });

  api.post("/nutrition-logs", async (c) => {
    const userId = signedIn(c);
    const { type, payload } = await bodyOf(c, logSchema);
    const on = payload.date ?? payload.timestamp ?? todayOf(c);
    const record = dayToWrite(store, userId, on);
    if (type === "WATER_ADDED") {
      const liters = Number(record.lifestyleMetrics?.waterLiters ?? 0) + 0.25 * (Number(payload.count) || 1);
      return c.json(wrapped(updateDay(store, userId, on, { waterLiters: liters })), 201);
    }
    const isDrink = type === "DRINK_ADDED";
    const food = foods.getWithDeleted(payload.foodId ?? "") ?? payload.food ?? null;
    const loggedAt = new Date().toISOString();
    const meal: StoredMeal = {
      id: randomUUID(),
      mealTiming: isDrink ? "drink" : payload.mealTiming || "snack",
      notes: (isDrink ? payload.drinkName : payload.mealName) || (isDrink ? "Drink" : "Unnamed Meal"),
      status: "approved",
      loggedAt,
      createdAt: loggedAt,
      foods: [
        {
          id: randomUUID(),
          foodId: payload.foodId ?? null,
          food,
          calories: Number(payload.calories ?? 0),
          protein: Number(payload.protein ?? 0),
          carbs: Number(payload.carbs ?? 0),
          fat: Number(payload.fat ?? 0),
          quantity: Number(isDrink ? payload.ml : payload.weight) || (isDrink ? 250 : 100),
          unit: payload.unit || (isDrink ? "ml" : "g"),
        },
      ],
    };
    dayTable(store).put({ ...record, mealLogs: [...record.mealLogs, meal] });
    return c.json(wrapped(meal), 201);
  });

  api.delete("/nutrition-logs/:id", (c) => {
    const userId = signedIn(c);
    const id = c.req.param("id");
    const record = found(
      dayTable(store).find((one) => one.userId === userId && one.mealLogs.some((meal) => meal.id === id)),
      "Meal log",
    );
    dayTable(store).put({ ...record, mealLogs: record.mealLogs.filter((meal) => meal.id !== id) });
    return c.json(wrapped({ id }));
  });
}
