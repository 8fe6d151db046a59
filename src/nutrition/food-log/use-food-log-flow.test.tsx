import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import * as foodCache from "@/data/device/food-cache";
import { plans as endpoints } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { dailyLogRepository } from "@/hooks/day/daily-logs";
import { I18nProvider } from "@/i18n/provider";
import * as signals from "@/platform/lifecycle/device-signals";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { type ToastAction, toast } from "@/ui/notices/toast";
import { useFoodLogFlow } from "./use-food-log-flow";

const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const logMeal = jest.spyOn(dailyLogRepository, "logMeal");
const takeBack = jest.spyOn(dailyLogRepository, "deleteLoggedMeal");
const remember = jest.spyOn(foodCache, "rememberRecentFood");

const isOnline = jest.spyOn(signals, "isDeviceOnline");
const QUEUED = { offline: true, queued: true, outboxEntryId: "1" };
const refusal = (message: string) => Object.assign(new Error(message), { status: 400 });

beforeEach(() => {
  jest.clearAllMocks();
  logMeal.mockImplementation(async () => ({ data: { id: `meal-${logMeal.mock.calls.length}` } }));
  takeBack.mockResolvedValue(null);
  remember.mockResolvedValue([]);
  isOnline.mockReturnValue(true);
});

interface Client {
  canLogExtraFood?: boolean;
  slot?: string;
  plans?: readonly object[];
  isFasting?: boolean;
  /** The plans are cached from an earlier day. */
  areOld?: boolean;
}

function flowOf({
  canLogExtraFood = true,
  slot,
  plans = [],
  isFasting = false,
  areOld = false,
}: Client = {}) {
  const client = createAppQueryClient();
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  client.setQueryData(queryKeys.myPermissions, { hasCoach: true, permissions: { canLogExtraFood } });
  client.setQueryData(queryKeys.plansActive({ clientId: "mia" }), plans);
  if (areOld) void client.invalidateQueries({ queryKey: queryKeys.plansAll });
  client.setQueryData([...queryKeys.mealSlotPrefs, "mia"], { ramadanMode: isFasting });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>
      <I18nProvider>{children}</I18nProvider>
    </QueryClientProvider>
  );
  return { client, ...renderHook(() => useFoodLogFlow({ slot }), { wrapper }) };
}

const sent = () => logMeal.mock.calls.map(([{ payload }]) => payload);
const said = () => waitFor(() => expect(success.mock.calls.length + error.mock.calls.length).toBe(1));

const OATS = { id: "oats", name: { en: "Oats", de: "Hafer" } };
const NAMED = expect.objectContaining({ description: "Oats · 1786 kcal · 480 g" });
const TWO_CUPS = { calories: 1785.6, protein: 64, carbs: 283, fat: 33, weight: 480, unit: "cup" };

describe("a food", () => {
  test("is logged in its unit on the chosen day, with a notice even after the page has closed", async () => {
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
    // Today's totals don't change, so the notice names the other day.
    const description = "Oats · 1786 kcal · 480 g · Sun, May 3";
    expect(success).toHaveBeenCalledWith("Logged", expect.objectContaining({ description }));
  });

  test.each([
    ["meal-1", { data: { id: "meal-1" } }],
    ["1", { ...QUEUED, underWay: true }],
  ])("added from a list can be undone by its id %s, and a failed undo is reported", async (id, answer) => {
    logMeal.mockResolvedValue(answer);
    const { result } = flowOf({ slot: "lunch" });
    await act(
      async () => void (await result.current.logFood({ food: OATS, macros: TWO_CUPS, allowUndo: true })),
    );
    await said();
    const [message, { description, duration, action } = {}] = success.mock.lastCall ?? [];
    expect([message, description, duration]).toEqual(["Added to Lunch", "Oats · 1786 kcal · 480 g", 6000]);
    // The notice names this food, so it undoes no other one that is being logged.
    logMeal.mockReturnValue(new Promise(() => undefined));
    await act(async () => void (await result.current.logFood({ food: OATS, macros: TWO_CUPS })));
    takeBack.mockRejectedValueOnce(refusal("No"));
    await act(async () => (action as ToastAction).onClick());
    expect(takeBack.mock.lastCall?.[0]).toBe(id);
    await waitFor(() => expect(error).toHaveBeenCalledWith("Couldn't update this meal. Try again."));
  });

  test.each([
    ["logged offline", async () => QUEUED, success, "Saved offline — will sync when you reconnect"],
    ["that the server refused", async () => Promise.reject(refusal("No")), error, "Couldn't log this food."],
  ])("%s is named in the notice", async (_name, answer, notice, message) => {
    logMeal.mockImplementation(answer);
    isOnline.mockReturnValue(false);
    const { result } = flowOf();
    await act(async () => void (await result.current.logFood({ food: OATS, macros: TWO_CUPS })));
    await said();
    expect(notice).toHaveBeenCalledWith(message, NAMED);
  });
});

test.each([
  ["logged", { data: { id: "meal-1" } }, success, "Protein, Fat goal complete!"],
  ["saved offline", QUEUED, success, "Saved offline — will sync when you reconnect"],
  ["refused", null, error, "Couldn't log this food."],
])(
  "the notice of a food that was %s names completed goals only if the server has logged it",
  async (_, answer, notice, text) => {
    logMeal.mockImplementation(async () => answer ?? Promise.reject(refusal("No")));
    const { result } = flowOf();
    const celebrate = jest.fn().mockReturnValue("Protein, Fat goal complete!");
    await act(async () => void (await result.current.logFood({ food: OATS, macros: TWO_CUPS, celebrate })));
    await said();
    expect(notice).toHaveBeenCalledWith(text, NAMED);
    expect(celebrate).toHaveBeenCalledTimes(1);
  },
);

test("without the coach's permission nothing is written", async () => {
  const { result } = flowOf({ canLogExtraFood: false });
  const { logFood, logQuickMacros } = result.current;
  await act(async () => {
    expect(await logFood({ food: OATS, macros: TWO_CUPS })).toBe(false);
    expect(await logQuickMacros({ calories: 1, protein: 0, carbs: 0, fat: 0 })).toBe(false);
  });
  expect(error.mock.calls.map(([text]) => text)).toEqual(
    Array(2).fill("Your coach has not enabled extra food logging for you."),
  );
  expect(logMeal).not.toHaveBeenCalled();
});

test("outdated plans count as loading until they are fetched again; later fetches don't", async () => {
  let arrive = (_plans: never[]) => {};
  jest.spyOn(endpoints, "active").mockImplementation(() => new Promise((done) => (arrive = done)));
  const { client, result } = flowOf({ areOld: true });
  expect(result.current.plansLoading).toBe(true);
  await act(async () => arrive([]));
  await waitFor(() => expect(result.current.plansLoading).toBe(false));
  await act(async () => {
    void client.invalidateQueries({ queryKey: queryKeys.plansAll });
    // Observers are notified of a fetched value a moment later.
    await new Promise((heard) => setTimeout(heard, 20));
  });
  expect([client.isFetching(), result.current.plansLoading]).toEqual([1, false]);
});

const planOf = (...meals: object[]) => [
  { status: "active", meals: meals.map((meal) => ({ ...meal, foods: [OATS] })) },
];
const IFTAR = { name: "Iftar", mealTiming: "19:00" };

test.each<[string, string, string, Omit<Client, "slot">]>([
  ["Iftar", "dinner", "the plan calls it so", { plans: planOf(IFTAR) }],
  ["Iftar", "dinner", "the client is fasting", { isFasting: true }],
  [
    "Dinner",
    "dinner",
    "the plan has an unnamed dinner",
    { plans: planOf({ mealTiming: "dinner" }), isFasting: true },
  ],
  ["Dinner", "dinner", "two meals of the plan share the slot", { plans: planOf(IFTAR, { name: "Dinner" }) }],
  [
    "Snack",
    "snack",
    "the plan has a pre-workout meal there",
    { plans: planOf({ name: "Pre-workout", mealTiming: "16:00" }) },
  ],
])("the label is %s for the slot %s if %s", (name, slot, _, client) => {
  expect(flowOf(client).result.current.labelFor(slot)).toBe(name);
});
