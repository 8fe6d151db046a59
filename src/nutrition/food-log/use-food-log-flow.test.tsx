import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import * as foodCache from "@/data/device/food-cache";
import { library } from "@/data/server/endpoints/library";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import type { FoodScanItem, NutritionPlan } from "@/domain/nutrition/records";
import { dailyLogRepository } from "@/hooks/day/daily-logs";
import { I18nProvider } from "@/i18n/provider";
import * as signals from "@/platform/device-signals";
import { today } from "@/platform/today";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { type ToastAction, toast } from "@/ui/notices/toast";
import { useFoodLogFlow } from "./use-food-log-flow";

const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const logMeal = jest.spyOn(dailyLogRepository, "logMeal");
const takeBack = jest.spyOn(dailyLogRepository, "takeBackMeal");
const setAdherence = jest.spyOn(dailyLogRepository, "setAdherence");
const createFood = jest.spyOn(library, "createFood");
jest.spyOn(library, "foods").mockRejectedValue(new Error("The search is down"));
const assign = jest.spyOn(plans, "mealAssign");
const remember = jest.spyOn(foodCache, "rememberRecentFood");
const known = jest.spyOn(foodCache, "getFoodsByIds");

const isOnline = jest.spyOn(signals, "isDeviceOnline");
const QUEUED = { offline: true, queued: true, outboxEntryId: "1" };
const refusal = (message: string) => Object.assign(new Error(message), { status: 400 });

beforeEach(() => {
  jest.clearAllMocks();
  logMeal.mockImplementation(async () => ({ data: { id: `meal-${logMeal.mock.calls.length}` } }));
  takeBack.mockResolvedValue(null);
  setAdherence.mockResolvedValue(null);
  createFood.mockResolvedValue({ data: { id: "made" } });
  assign.mockImplementation(async () => ({ data: { id: `planned-${assign.mock.calls.length}` } }));
  remember.mockResolvedValue([]);
  isOnline.mockReturnValue(true);
  known.mockResolvedValue([]);
});

interface Client {
  plan?: NutritionPlan;
  canLogExtraFood?: boolean;
  slot?: string;
}

function flowOf({ plan, canLogExtraFood = true, slot }: Client = {}) {
  const client = createAppQueryClient();
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  client.setQueryData(queryKeys.myPermissions, { hasCoach: true, permissions: { canLogExtraFood } });
  client.setQueryData(queryKeys.plansActive({ clientId: "mia" }), plan ? [plan] : []);
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>
      <I18nProvider>{children}</I18nProvider>
    </QueryClientProvider>
  );
  return renderHook(() => useFoodLogFlow({ slot }), { wrapper });
}

const sent = () => logMeal.mock.calls.map(([{ payload }]) => payload);
const said = () => waitFor(() => expect(success.mock.calls.length + error.mock.calls.length).toBe(1));

const OATS = { id: "oats", name: { en: "Oats", de: "Hafer" } };
const NAMED = expect.objectContaining({ description: "Oats · 1786 kcal · 480 g" });
const TWO_CUPS = { calories: 1785.6, protein: 64, carbs: 283, fat: 33, weight: 480, unit: "cup" };

describe("a food", () => {
  test("is logged in its unit on the chosen day, and the notice comes after the step has gone", async () => {
    let arrive = (_answer: unknown) => {};
    logMeal.mockReturnValue(new Promise((done) => (arrive = done)));
    const { result, unmount } = flowOf({ slot: "dinner" });
    const choice = { food: OATS, macros: TWO_CUPS, quantity: 2, unit: "cup", logDateIso: "2026-05-03" };
    await act(async () => expect(await result.current.logFood(choice)).toBe(true));
    expect(sent()).toEqual([
      {
        foodId: "oats",
        mealName: "Oats",
        calories: 1785.6,
        protein: 64,
        carbs: 283,
        fat: 33,
        weight: 2,
        unit: "cup",
        mealTiming: "dinner",
        date: "2026-05-03T12:00:00.000Z",
      },
    ]);
    unmount();
    expect(success).not.toHaveBeenCalled();
    arrive({ data: { id: "m1" } });
    await said();
    // Today's figures don't move, so the notice says which day's did.
    const description = "Oats · 1786 kcal · 480 g · Sun, May 3";
    expect(success).toHaveBeenCalledWith("Logged", expect.objectContaining({ description }));
  });

  test.each([
    ["meal-1", { data: { id: "meal-1" } }],
    ["1", QUEUED],
  ])(
    "added from a list can be taken back by its id %s; a refusal says that it is still there",
    async (id, answer) => {
      logMeal.mockResolvedValue(answer);
      const { result } = flowOf({ slot: "lunch" });
      await act(
        async () => void (await result.current.logFood({ food: OATS, macros: TWO_CUPS, allowUndo: true })),
      );
      await said();
      const [message, { description, duration, action } = {}] = success.mock.lastCall ?? [];
      expect([message, description, duration]).toEqual(["Added to Lunch", "Oats · 1786 kcal · 480 g", 6000]);
      takeBack.mockRejectedValueOnce(refusal("No"));
      await act(async () => (action as ToastAction).onClick());
      expect(takeBack.mock.lastCall?.[0]).toBe(id);
      await waitFor(() => expect(error).toHaveBeenCalledWith("Couldn't update this meal. Try again."));
    },
  );

  test.each([
    ["one without a connection", async () => QUEUED, success, "Saved offline — will sync when you reconnect"],
    ["a refused one", async () => Promise.reject(refusal("No")), error, "Couldn't log this food."],
  ])("%s is named in its notice, without an undo", async (_name, answer, notice, message) => {
    logMeal.mockImplementation(answer);
    isOnline.mockReturnValue(false);
    const { result } = flowOf();
    await act(
      async () => void (await result.current.logFood({ food: OATS, macros: TWO_CUPS, allowUndo: true })),
    );
    await said();
    expect(notice).toHaveBeenCalledWith(message, NAMED);
  });
});

test("without the coach's permission nothing is written", async () => {
  const { result } = flowOf({ canLogExtraFood: false });
  const { logFood, logQuickMacros, logScanItems } = result.current;
  await act(async () => {
    expect(await logFood({ food: OATS, macros: TWO_CUPS })).toBe(false);
    expect(await logQuickMacros({ calories: 1, protein: 0, carbs: 0, fat: 0 })).toBe(false);
    expect(await logScanItems({ items: [RICE] })).toBe(false);
  });
  expect(error.mock.calls.map(([text]) => text)).toEqual(
    Array(3).fill("Your coach has not enabled extra food logging for you."),
  );
  expect(logMeal).not.toHaveBeenCalled();
});

const RICE: FoodScanItem = {
  localId: "rice",
  name: "Rice",
  matchedFood: { id: "food-rice" },
  quantityGrams: 200,
  nutrition: { calories: 260, protein: 5.4, carbs: 56, fat: 0.6 },
};
const STEW: FoodScanItem = {
  localId: "stew",
  name: "Stew",
  category: "meals",
  quantityGrams: 300,
  nutrition: { calories: 450, protein: 30, carbs: 30, fat: 21 },
};

const SOUP: FoodScanItem = { ...RICE, localId: "soup", name: "Soup", matchedFood: { id: "food-soup" } };

const planOf = (coachId: string): NutritionPlan => ({
  id: "plan",
  status: "active",
  clientId: "mia",
  coachId,
  meals: [
    { id: "noon", mealTiming: "lunch", foods: [{ id: "p-rice", foodId: "food-rice" }] },
    { id: "first", mealTiming: "snack", foods: [{ id: "p-soup", foodId: "food-soup" }] },
    { id: "second", mealTiming: "snack2", foods: [{ id: "p-more-soup", foodId: "food-soup" }] },
  ],
});

describe("an analysed meal", () => {
  test.each(["mia", "sara"])(
    "ticks off what the plan of %s has in that meal, and leaves it as it is",
    async (coach) => {
      const { result } = flowOf({ plan: planOf(coach) });
      await act(async () => {
        expect(await result.current.logScanItems({ mealTiming: "lunch", items: [RICE, STEW, SOUP] })).toBe(
          true,
        );
      });
      expect(createFood).toHaveBeenCalledWith({
        name: { en: "Stew" },
        category: "meals",
        calories: 150,
        protein: 10,
        carbs: 10,
        fat: 7,
        servingSize: 100,
        servingUnit: "g",
      });
      expect(sent().map((payload) => [payload?.foodId, payload?.weight, payload?.planMealFoodId])).toEqual([
        ["food-rice", 200, "p-rice"],
        ["made", 300, undefined],
        ["food-soup", 200, undefined],
      ]);
      expect(setAdherence.mock.calls.map(([change]) => change)).toEqual([
        {
          date: today(),
          planId: "plan",
          set: [{ planMealFoodId: "p-rice", status: "accepted", mealLogId: "meal-1" }],
        },
      ]);
      expect(assign).not.toHaveBeenCalled();
      expect(success).toHaveBeenCalledWith("Logged", { description: "3 foods added" });
    },
  );

  test("is completed by a second try as it is by then, with nothing twice", async () => {
    const { result } = flowOf({ plan: planOf("mia") });
    const items = [STEW, RICE];
    logMeal.mockResolvedValueOnce({ data: { id: "first" } }).mockRejectedValueOnce(refusal("Too much rice"));
    await act(async () => {
      expect(await result.current.logScanItems({ mealTiming: "lunch", items })).toBe(false);
    });
    expect(error).toHaveBeenCalledWith("Too much rice");
    expect(result.current.loggedIds).toEqual(["stew"]);

    const corrected = { mealTiming: "dinner", items: [STEW, { ...RICE, quantityGrams: 90 }] };
    await act(async () => {
      // Two quick taps are one try.
      const tries = [result.current.logScanItems(corrected), result.current.logScanItems(corrected)];
      expect(await Promise.all(tries)).toEqual([true, true]);
    });
    expect(result.current.loggedIds).toEqual(["stew", "rice"]);
    expect(logMeal).toHaveBeenCalledTimes(3);
    expect(sent().at(-1)).toMatchObject({ foodId: "food-rice", weight: 90, mealTiming: "dinner" });
    expect(sent().at(-1)).not.toHaveProperty("planMealFoodId");
    expect(setAdherence).not.toHaveBeenCalled();
  });

  test("has a new food only once in the library, whose log was refused at first", async () => {
    const { result } = flowOf();
    logMeal.mockRejectedValueOnce(refusal("No"));
    for (const isLogged of [false, true])
      await act(async () => expect(await result.current.logScanItems({ items: [STEW] })).toBe(isLogged));
    expect(createFood).toHaveBeenCalledTimes(1);
    expect(sent().map((payload) => payload?.foodId)).toEqual(["made", "made"]);
  });

  test("is logged whole when nobody answers for its unknown foods, which is tried once", async () => {
    createFood.mockRejectedValue(new Error("Network request failed"));
    logMeal.mockResolvedValue(QUEUED);
    isOnline.mockReturnValue(false);
    const { result } = flowOf({ plan: planOf("mia") });
    const items = [STEW, { ...STEW, localId: "pie", name: "Pie" }, RICE];
    await act(async () => expect(await result.current.logScanItems({ items })).toBe(true));
    expect(createFood).toHaveBeenCalledTimes(1);
    expect(sent()).toMatchObject([
      { mealName: "Stew", calories: 450, weight: 300, unit: "g" },
      { mealName: "Pie", calories: 450 },
      { mealName: "Rice", foodId: "food-rice" },
    ]);
    expect(sent()[0]).not.toHaveProperty("foodId");
    expect(success).toHaveBeenCalledWith("Saved offline — will sync when you reconnect", {
      description: "3 foods added",
    });
  });

  test("waits with its message where the library refuses a food", async () => {
    createFood.mockRejectedValueOnce(refusal("Not this"));
    const { result } = flowOf();
    await act(async () => expect(await result.current.logScanItems({ items: [STEW, RICE] })).toBe(false));
    expect(error).toHaveBeenCalledWith("Not this");
    expect(logMeal).not.toHaveBeenCalled();
  });

  test("fulfils the snack that was chosen, though its tick is refused, and keeps what the device knows of a food", async () => {
    const better = { id: "food-soup", brandName: "Palm Garden", servingSize: 180 } as foodCache.CachedFood;
    known.mockResolvedValue([better]);
    setAdherence.mockRejectedValue(refusal("No"));
    const { result } = flowOf({ plan: planOf("sara") });
    const scan = { mealTiming: "snack2", items: [SOUP], insightMessage: "Well done" };
    await act(async () => expect(await result.current.logScanItems(scan)).toBe(true));
    expect(sent()).toMatchObject([{ planMealFoodId: "p-more-soup", mealTiming: "snack2" }]);
    expect(remember).toHaveBeenCalledWith(better);
    const notice = { description: "1 food added\nWell done", duration: 6000 };
    expect(success).toHaveBeenCalledWith("Logged", notice);
  });
});
