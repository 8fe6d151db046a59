import type { DayKey } from "@/platform/today";
import { mutateWithOutbox } from "../core/mutate-with-outbox";
import { REFRESH } from "../core/refresh";
import { useWrite, type WriteOptions } from "../core/write";
import type { NutritionLogRequest } from "../device/days";
import { deleteMeal } from "./nutrition";

export type MealPayload = NonNullable<NutritionLogRequest["payload"]>;

interface NewMeal {
  payload: MealPayload;
  /** The planned food that it ticks off. */
  ticks?: string;
  /** The log whose place it takes: a planned food that was ticked off by that one stays ticked off. */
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

async function changeMeals({
  date,
  add = [],
  remove = [],
  skip = [],
  reopen = [],
}: MealChange): Promise<string[]> {
  const ids: string[] = [];
  const sent = add.map(
    ({ payload }, index) =>
      new Promise<unknown>((settle, refuse) => {
        const request = { type: "MEAL_COMPLETED", payload: { ...payload, date: `${date}T12:00:00.000Z` } };
        mutateWithOutbox("nutrition.log", request, {
          onStored: (id) => {
            ids[index] = id;
          },
        }).then(settle, refuse);
      }),
  );
  const set = [
    ...add.flatMap(({ ticks }, index) =>
      ticks ? [{ planMealFoodId: ticks, status: "accepted" as const, mealLogId: ids[index] ?? null }] : [],
    ),
    ...skip.map((planMealFoodId) => ({ planMealFoodId, status: "skipped" as const })),
  ];
  const ticks = mutateWithOutbox("nutrition.setAdherence", { date, set, clear: [...reopen] });
  await Promise.all([...sent, ticks, ...remove.map((id) => mutateWithOutbox("nutrition.deleteLog", { id }))]);
  return ids;
}

/** Changes what was eaten. All of it shows at once, waits for a connection together and arrives or fails together. */
export const useChangeMeals = (options?: WriteOptions<MealChange, string[]>) =>
  useWrite({ write: changeMeals }, options);

/** Deletes a log at once; a planned food that it ticked off is open again. */
export const useRemoveMeal = (options?: WriteOptions<{ date: DayKey; id: string }>) =>
  useWrite(
    {
      write: async ({ id }: { date: DayKey; id: string }) => deleteMeal(id),
      refresh: REFRESH.meals,
    },
    options,
  );
