import { listOutbox, syncedServerIdFor } from "@/data/device/outbox";
import { utcNoonOf } from "@/domain/dates";
import type { AdherenceRecord } from "@/domain/nutrition/records";
import { randomId } from "@/platform/random";
import type { DayKey } from "@/platform/today";
import { recordOfEntry } from "@/sync/changes/record-ids";
import {
  mutateOnceWhole,
  mutateTogether,
  mutateWithOutbox,
  type PartOfChange,
} from "@/sync/mutate-with-outbox";
import type { NutritionLogRequest } from "@/sync/on-device/days";
import { queuedResult } from "@/sync/queue/first-tries";
import { isQueued } from "@/sync/queued-write-result";
import { useWrite, type WriteOptions } from "../core/write";

export type MealPayload = NonNullable<NutritionLogRequest["payload"]>;

interface NewMeal {
  payload: MealPayload;
  /** The planned food that it ticks off. */
  ticks?: string;
  /** The log that it replaces: what that one ticked off stays ticked off. */
  inPlaceOf?: string;
}

/** A change of what was eaten on a day, with the ticks that follow from it. */
export interface MealChange {
  date: DayKey;
  add?: readonly NewMeal[];
  /** Logs to delete, once the new ones are there. */
  remove?: readonly string[];
  /** Planned foods to mark as skipped. */
  skip?: readonly string[];
  /** Planned foods to untick. */
  reopen?: readonly string[];
}

const mealRequest = (date: DayKey, payload: MealPayload): NutritionLogRequest => ({
  type: "MEAL_COMPLETED",
  payload: { ...payload, date: utcNoonOf(date) },
});

/** The writes of a change, and the entry ids of its new meals. */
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
  const ticks = {
    id: randomId("outbox"),
    type: "nutrition.setAdherence" as const,
    body: { date, set, clear: [...reopen], moved, newLogs },
  };
  const deletions = remove.map((id) => ({
    id: randomId("outbox"),
    type: "nutrition.deleteLog" as const,
    body: { id, newLogs },
  }));
  // If meals are only deleted, that doesn't depend on their ticks, which most don't have. Otherwise the deletions
  // depend on the ticks.
  const isOnlyDeleted = set.length + reopen.length + meals.length === 0;
  const parts: PartOfChange[] = isOnlyDeleted
    ? [...deletions, { ...ticks, after: deletions.map(({ id }) => id) }]
    : [
        ...meals.map(({ id, payload }) => ({
          id,
          type: "nutrition.log" as const,
          body: mealRequest(date, payload),
        })),
        ticks,
        ...deletions.map((deletion) => ({ ...deletion, after: [ticks.id] })),
      ];
  return { parts, newLogs };
}

/**
 * Changes what was eaten, also offline: one optimistic update, whose parts are queued atomically. Returns the outbox
 * entry ids of the new meals.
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

export interface EatenFood {
  payload: MealPayload;
  /** The planned food that it ticks off. */
  ticks?: string | null;
}

interface FoodOfDay extends EatenFood {
  date: DayKey;
  /** The complete food, if the library is still being asked for it. */
  whole?: Promise<EatenFood>;
}

/**
 * Logs one food, queued atomically with its tick, and returns the new meal. If only the tick is refused, the meal
 * stays. With `whole`, the tick follows once the food is complete.
 */
export async function logEatenFood({ date, payload, ticks, whole }: FoodOfDay): Promise<unknown> {
  const request = mealRequest(date, payload);
  const id = randomId("outbox");
  const tickOf = (planMealFoodId: string): PartOfChange => ({
    type: "nutrition.setAdherence",
    body: { date, set: [{ planMealFoodId, status: "accepted", mealLogId: id }] },
    after: [id],
  });
  if (whole) {
    const completed = whole.then((food) => {
      // The library may have found the food, and the plan may contain it.
      if (food.ticks) void mutateTogether([tickOf(food.ticks)]).catch(() => undefined);
      return mealRequest(date, food.payload);
    });
    return mutateOnceWhole("nutrition.log", request, completed, id);
  }
  if (!ticks) return mutateWithOutbox("nutrition.log", request);
  try {
    await mutateTogether([{ id, type: "nutrition.log", body: request }, tickOf(ticks)]);
  } catch (error) {
    if (!recordOfEntry(id)) throw error;
  }
  const record = recordOfEntry(id);
  return record ? { id: record } : queuedResult(id);
}

export const useLogEatenFood = (options?: WriteOptions<FoodOfDay>) =>
  useWrite({ write: logEatenFood }, options);

/** Whether a queued meal has been refused since. The user has been told already. */
export async function wasRefusedSince(answer: unknown): Promise<boolean> {
  if (!isQueued(answer)) return false;
  const { outboxEntryId: id } = answer;
  const isWaiting = (await listOutbox()).some((entry) => entry.id === id);
  return !isWaiting && (await syncedServerIdFor(id)) === null;
}
