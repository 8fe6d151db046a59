import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { getOfflineNutritionPlans } from "@/data/device/offline-plans";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { withCache } from "../../../test/with-cache";
import { useAssignMealFood, useDeleteMealFood } from "./plan-foods";
import {
  useClonePlan,
  useCopyPlanDay,
  useCreatePlan,
  useCreatePlanMeal,
  useDeleteActivePlan,
  useDeletePlanMeals,
} from "./plans";

jest.mock("@/data/server/endpoints/plans", () => ({
  plans: {
    active: jest.fn(),
    createActive: jest.fn(),
    clone: jest.fn(),
    createMeal: jest.fn(),
    deleteMeal: jest.fn(),
    mealAssign: jest.fn(),
    deleteMealFood: jest.fn(),
    deleteActive: jest.fn(async () => null),
    dayCopy: jest.fn(),
  },
}));

const KEY = ["plans", "active", { clientId: "ann" }];
const plan = (id: string) => ({ id, meals: [{ id: "lunch", foods: [{ id: "rice" }] }, { id: "dinner" }] });
const foods = (value: unknown) =>
  (value as { data: ReturnType<typeof plan>[] }).data.map(({ meals }) =>
    meals.map((meal) => (meal.foods ?? []).map((food) => food.id ?? (food as { localId?: string }).localId)),
  );

test("of two optimistic changes of a plan, only the refused one is rolled back", async () => {
  const { client, wrapper } = withCache();
  client.setQueryData(KEY, { total: 1, data: [plan("p1")] });
  const { result } = renderHook(() => ({ add: useAssignMealFood(), remove: useDeleteMealFood() }), {
    wrapper,
  });
  let refuse = (_error: Error) => {};
  jest.mocked(plans.deleteMealFood).mockReturnValue(new Promise((_, fail) => (refuse = fail)) as never);
  jest.mocked(plans.mealAssign).mockReturnValue(new Promise(() => undefined) as never);
  act(() => {
    result.current.remove.mutate("rice");
    result.current.add.mutate({
      planId: "p1",
      planMealId: "dinner",
      foodId: "soup",
      quantity: 200,
      unit: "g",
    });
  });
  await waitFor(() => expect(foods(client.getQueryData(KEY))).toEqual([[[], ["pending-soup-0"]]]));
  await act(async () => refuse(new Error("no")));
  expect(foods(client.getQueryData(KEY))).toEqual([[["rice"], ["pending-soup-0"]]]);
});

test("a food that was just planned has its id before the plan is refetched, so that it can be ticked", async () => {
  const { client, wrapper } = withCache();
  client.setQueryData(KEY, [plan("p1")]);
  const { result } = renderHook(() => useAssignMealFood(), { wrapper });
  jest.mocked(plans.mealAssign).mockResolvedValue({ data: { id: "row" } } as never);
  const assignment = { planId: "p1", planMealId: "lunch", foodId: "soup" };
  await act(async () => void (await result.current.mutateAsync(assignment)));
  expect(foods({ data: client.getQueryData(KEY) })).toEqual([[["rice", "row"], []]]);
});

test("a deleted plan is removed from the offline copy, too", async () => {
  writeLocalDataOwner("ann");
  const { client, wrapper } = withCache();
  client.setQueryData(KEY, [plan("p1"), plan("p2")]);
  const { result } = renderHook(() => useDeleteActivePlan(), { wrapper });
  await act(async () => void (await result.current.mutateAsync("p1")));
  expect((await getOfflineNutritionPlans()).map(({ id }) => id)).toEqual(["p2"]);

  // There was nothing left to delete: an earlier try has lost its response, or somebody else was faster.
  jest.mocked(plans.deleteActive).mockResolvedValueOnce(null);
  await act(async () => void (await result.current.mutateAsync("p2")));
  expect(client.getQueryData(KEY)).toEqual([]);
});

test("deleting a plan or copying a day invalidates the plans after a lost response, too", async () => {
  const { client, wrapper } = withCache();
  const { result } = renderHook(() => ({ remove: useDeleteActivePlan(), copy: useCopyPlanDay() }), {
    wrapper,
  });
  const day = { planId: "p1", sourceDayType: "monday", targetDayType: "tuesday" };
  for (const write of [
    () => result.current.remove.mutateAsync("p1"),
    () => result.current.copy.mutateAsync(day),
  ]) {
    client.setQueryData(KEY, [plan("p1")]);
    for (const sent of [plans.deleteActive, plans.dayCopy])
      jest.mocked(sent).mockRejectedValueOnce(new TypeError("Network request failed"));
    await act(async () => void (await write().catch(() => undefined)));
    expect(client.getQueryState(KEY)?.isInvalidated).toBe(true);
  }
});

describe("a record whose response got lost is found, and not duplicated", () => {
  const lost = async () => {
    throw new TypeError("Network request failed");
  };
  const rice = { id: "rice-1", foodId: "rice", quantity: 150, unit: "g" };
  const lunch = { id: "lunch", name: "Lunch", dayType: "monday", foods: [rice] };
  const cut = { id: "p1", name: "Cut", meals: [lunch] };
  const bulk = { id: "p2", name: "Bulk", meals: [lunch, { ...lunch, id: "late", name: "Late snack" }] };
  const richer = { ...cut, meals: [{ ...lunch, foods: [rice, { ...rice, id: "rice-2" }] }] };

  test.each([
    ["a plan", [bulk, cut], "p2"],
    ["a meal", [{ ...bulk, id: "p1" }], "late"],
    ["a food", [richer], "rice-2"],
  ])("%s", async (what, after, id) => {
    jest
      .mocked(plans.active)
      .mockResolvedValueOnce({ data: [cut] })
      .mockResolvedValue({ data: after });
    const sent = [plans.createActive, plans.createMeal, plans.mealAssign].map((send) =>
      jest.mocked(send).mockClear().mockImplementation(lost),
    );
    const { result } = renderHook(
      () => ({
        plan: useCreatePlan(),
        meal: useCreatePlanMeal(),
        food: useAssignMealFood({ clientId: "ann" }),
      }),
      { wrapper: withCache().wrapper },
    );
    const { plan, meal, food } = result.current;
    const tries: Record<string, () => Promise<unknown>> = {
      "a plan": () => plan.mutateAsync({ clientId: "ann", name: "Bulk", meals: [{}, {}] }),
      "a meal": () =>
        meal.mutateAsync({
          clientId: "ann",
          planId: "p1",
          name: "Late snack",
          dayTypes: ["monday"],
          mealTiming: "22:00",
        }),
      "a food": () =>
        food.mutateAsync({ planId: "p1", planMealId: "lunch", foodId: "rice", quantity: 150, unit: "g" }),
    };
    let answer: unknown;
    await act(async () => {
      answer = await tries[what]?.();
    });
    expect(answer).toMatchObject({ id });
    expect(sent.flatMap(({ mock }) => mock.calls)).toHaveLength(1);
  });
});

test("after a lost response a template is sent again only if it was corrected, and other plans can be created", async () => {
  const lost = new TypeError("Network request failed");
  const lunch = [{ name: "Lunch" }];
  // The plan may differ from its template in form.
  const arrived = { id: "first", name: { en: "Cut" }, meals: [{ id: "lunch", name: "Lunch" }] };
  jest
    .mocked(plans.active)
    .mockResolvedValueOnce([])
    .mockRejectedValueOnce(lost)
    .mockResolvedValue([arrived]);
  jest.mocked(plans.clone).mockRejectedValueOnce(lost).mockResolvedValue({});
  jest.mocked(plans.deleteActive).mockClear();
  const { client, wrapper } = withCache();
  const { result } = renderHook(() => ({ copy: useClonePlan(), plan: useCreatePlan() }), { wrapper });
  const give = (meals: object[]) => {
    client.setQueryData(queryKeys.planTemplates(), [{ id: "template", name: "Cut", meals }]);
    const copy = { sourceTemplateId: "template", targetClientId: "ann", planName: "Cut" };
    return act(async () => void (await result.current.copy.mutateAsync(copy).catch(() => undefined)));
  };
  await give(lunch);
  jest.mocked(plans.createActive).mockResolvedValueOnce({ id: "by hand" });
  const byHand = { clientId: "ann", name: "Bulk", meals: [] };
  await act(() => expect(result.current.plan.mutateAsync(byHand)).resolves.toEqual({ id: "by hand" }));
  await give(lunch);
  expect(plans.clone).toHaveBeenCalledTimes(1);
  await give([]);
  expect(plans.clone).toHaveBeenCalledTimes(2);
  expect(plans.deleteActive).not.toHaveBeenCalled();
});

test("after a failure halfway the plans are invalidated, and a retry deletes the remaining meals", async () => {
  const { client, wrapper } = withCache();
  client.setQueryData(KEY, [plan("p1")]);
  const { result } = renderHook(() => useDeletePlanMeals(), { wrapper });
  jest.mocked(plans.deleteMeal).mockResolvedValueOnce(null).mockRejectedValueOnce(new Error("no"));
  await act(async () => void (await result.current.mutateAsync(["a", "b", "c"]).catch(() => undefined)));
  expect(client.getQueryState(KEY)?.isInvalidated).toBe(true);
  await act(async () => void (await result.current.mutateAsync(["a", "b", "c"])));
  expect(jest.mocked(plans.deleteMeal).mock.calls.flat()).toEqual(["a", "b", "a", "b", "c"]);
});
