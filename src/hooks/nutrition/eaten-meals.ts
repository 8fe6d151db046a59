import type { AdherenceRecord } from "@/domain/nutrition/records";
import { randomId } from "@/platform/random";
import type { DayKey } from "@/platform/today";
import { mutateTogether, type PartOfChange } from "../core/mutate-with-outbox";
import { useWrite, type WriteOptions } from "../core/write";
import type { NutritionLogRequest } from "../device/days";

export type MealPayload = NonNullable<NutritionLogRequest["payload"]>;

interface NewMeal {
  payload: MealPayload;
  /** The planned food that it ticks off. */
  ticks?: string;
  /** The log whose place it takes: what was ticked off by that one stays ticked off. */
  inPlaceOf?: string;
}

/** A change of what was eaten on a day, with the ticks that follow from it. */
export interface MealChange {
  date: DayKey;
  add?: readonly NewMeal[];
  /** Logs that go, once the new ones are there. */
  remove?: readonly string[];
  /** Planned foods that are left out. */
  skip?: readonly string[];
  /** Planned foods that are open again. */
  reopen?: readonly string[];
}

/** The writes of a change, and the ids that the new meals have in them. */
export function partsOfMealChange({ date, add = [], remove = [], skip = [], reopen = [] }: MealChange) {
  const meals = add.map((meal) => ({ ...meal, id: randomId("outbox") }));
  const newLogs = meals.map(({ id }) => id);
  const set: AdherenceRecord[] = [
    ...meals.flatMap(({ ticks, id }) =>
      ticks ? [{ planMealFoodId: ticks, status: "accepted" as const, mealLogId: id }] : [],
    ),
    ...skip.map((planMealFoodId) => ({ planMealFoodId, status: "skipped" as const })),
  ];
  const moved = remove.map((from) => ({
    from,
    to: meals.find(({ inPlaceOf }) => inPlaceOf === from)?.id ?? null,
  }));
  const ticks = randomId("outbox");
  const parts: PartOfChange[] = [
    ...meals.map(({ id, payload }) => ({
      id,
      type: "nutrition.log" as const,
      body: { type: "MEAL_COMPLETED", payload: { ...payload, date: `${date}T12:00:00.000Z` } },
    })),
    {
      id: ticks,
      type: "nutrition.setAdherence",
      body: { date, set, clear: [...reopen], moved, newLogs },
    },
    ...remove.map((id) => ({
      type: "nutrition.deleteLog" as const,
      body: { id, newLogs },
      after: [ticks],
    })),
  ];
  return { parts, newLogs };
}

/**
 * Changes what was eaten, also without a connection. All of it shows at once and arrives or fails together; the answer
 * names the new meals.
 */
export async function changeMeals(change: MealChange): Promise<string[]> {
  const { parts, newLogs } = partsOfMealChange(change);
  await mutateTogether(parts);
  return newLogs;
}

export const useChangeMeals = (options?: WriteOptions<MealChange, string[]>) =>
  useWrite({ write: (change: MealChange) => changeMeals(change) }, options);

/** Deletes a log. A planned food that it ticked off is open again. */
export const useRemoveMeal = (options?: WriteOptions<{ date: DayKey; id: string }, string[]>) =>
  useWrite(
    { write: ({ date, id }: { date: DayKey; id: string }) => changeMeals({ date, remove: [id] }) },
    options,
  );
