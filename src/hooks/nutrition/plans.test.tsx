import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { getOfflineNutritionPlans } from "@/data/device/offline-plans";
import { plans } from "@/data/server/endpoints/plans";
import { withCache } from "../../../test/with-cache";
import { useAssignMealFood, useDeleteActivePlan, useDeleteMealFood } from "./plans";

jest.mock("@/data/server/endpoints/plans", () => ({
  plans: { mealAssign: jest.fn(), deleteMealFood: jest.fn(), deleteActive: jest.fn(async () => null) },
}));

const KEY = ["plans", "active", { clientId: "ann" }];
const plan = (id: string) => ({ id, meals: [{ id: "lunch", foods: [{ id: "rice" }] }, { id: "dinner" }] });
const foods = (value: unknown) =>
  (value as { data: ReturnType<typeof plan>[] }).data.map(({ meals }) =>
    meals.map((meal) => (meal.foods ?? []).map((food) => food.id ?? (food as { localId?: string }).localId)),
  );

test("a food added and another removed at once: the refused one alone goes back", async () => {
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

test("a deleted plan also leaves the copy for days without a connection", async () => {
  writeLocalDataOwner("ann");
  const { client, wrapper } = withCache();
  client.setQueryData(KEY, [plan("p1"), plan("p2")]);
  const { result } = renderHook(() => useDeleteActivePlan(), { wrapper });
  await act(async () => void (await result.current.mutateAsync("p1")));
  expect((await getOfflineNutritionPlans()).map(({ id }) => id)).toEqual(["p2"]);

  // The answer to an earlier try got lost, or someone else was faster: there was nothing left to delete.
  jest.mocked(plans.deleteActive).mockResolvedValueOnce(null);
  await act(async () => void (await result.current.mutateAsync("p2")));
  expect(client.getQueryData(KEY)).toEqual([]);
});
