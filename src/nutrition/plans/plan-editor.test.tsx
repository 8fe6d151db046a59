import { act, renderHook } from "@testing-library/react-native";
import type { ReactElement } from "react";
import { plans } from "@/data/server/endpoints/plans";
import { emptyMeal, emptyMealFood } from "@/domain/nutrition/plan-form";
import type { NutritionPlanView } from "@/domain/nutrition/plan-view";
import { I18nProvider } from "@/i18n/provider";
import { withCache } from "../../../test/with-cache";
import type { CoachDeleteMealDialogProps } from "./CoachDeleteMealDialog";
import { useMealManagement } from "./use-meal-management";
import { usePlanFoods } from "./use-plan-foods";
import { useShownPlan } from "./use-shown-plan";

const lunch = (dayType: string, name = "Lunch", foodCount = 1) =>
  emptyMeal({
    localId: `${name}-${dayType}`,
    name,
    dayType,
    foods: Array.from({ length: foodCount }, () => emptyMealFood()),
  });
const planOf = (id: string, ...meals: NutritionPlanView["meals"]): NutritionPlanView => ({
  id,
  name: id,
  status: "active",
  startDate: null,
  endDate: null,
  notes: "",
  meals,
});

test("a retry of an incomplete deletion uses the same meals, not the one that is shown by then", async () => {
  const monday = lunch("monday");
  const planMeals = [monday, lunch("tuesday", " lunch ", 2), lunch("monday", "Dinner")];
  const onDeleteMeal = jest.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
  const props = { planMeals, onAddMeal: jest.fn(), onDeleteMeal, onMealsChanged: jest.fn() };
  const { result, rerender } = renderHook((changed: object) => useMealManagement({ ...props, ...changed }), {
    wrapper: I18nProvider,
    initialProps: {},
  });
  const dialog = () => (result.current.dialog as ReactElement<CoachDeleteMealDialogProps>).props;
  act(() => result.current.itemsFor(monday).last[0]?.onPress?.());
  expect([dialog().foodCount(true), dialog().foodCount(false)]).toEqual([3, 1]);
  await act(async () => dialog().onConfirm(true));
  expect(dialog().open).toBe(true);
  rerender({ planMeals: planMeals.slice(2) });
  await act(async () => dialog().onConfirm(true));
  expect(dialog().open).toBe(false);
  const asked = onDeleteMeal.mock.calls.map(([{ meals }]) => meals);
  expect(asked).toEqual([planMeals.slice(0, 2), planMeals.slice(0, 2)]);
});

test("if the second of three foods is refused, a retry continues with it, and the undo only removes the first", async () => {
  jest.spyOn(plans, "active").mockResolvedValue([]);
  const assign = jest
    .spyOn(plans, "mealAssign")
    .mockResolvedValueOnce({ data: { id: "row-1" } })
    .mockRejectedValueOnce(new Error("The plan is full"))
    .mockResolvedValueOnce({ data: { id: "row-2" } })
    .mockRejectedValueOnce(new Error("The plan is full"))
    .mockResolvedValue({ data: { id: "row-3" } });
  const remove = jest.spyOn(plans, "deleteMealFood").mockResolvedValue(null);
  const { wrapper } = withCache();
  const meal = lunch("monday");
  const { result } = renderHook(
    () => usePlanFoods({ clientId: "mia", plan: planOf("p", meal), failedText: "Not saved" }),
    { wrapper },
  );
  const foods = ["egg", "rice", "tofu"].map((id) => ({ id, quantity: 0, unit: "g" }));
  const add = () => act(() => result.current.add(meal, foods).catch((error) => error));
  const failure = await add();
  expect(failure).toMatchObject({ message: "The plan is full" });
  expect(assign.mock.calls.map(([body]) => body)).toMatchObject([
    { planMealId: meal.localId, foodId: "egg", quantity: 100 },
    { foodId: "rice" },
  ]);
  await add();
  await add();
  const wanted = assign.mock.calls.map(([body]) => (body as { foodId: string }).foodId);
  expect(wanted).toEqual(["egg", "rice", "rice", "tofu", "tofu"]);
  await act(async () => failure.undo());
  expect(remove.mock.calls).toEqual([["row-1"]]);
});

test("the selected plan and its day stay while the plan exists", () => {
  const own = planOf("own", lunch("tuesday"));
  const other = planOf("other", lunch("friday"));
  const { result, rerender } = renderHook((all: NutritionPlanView[]) => useShownPlan(all), {
    initialProps: [planOf("empty"), own],
  });
  const shown = () => [result.current.plan?.id, result.current.day];
  expect(shown()).toEqual(["own", "tuesday"]);
  act(() => result.current.setDay("sunday"));
  rerender([other, { ...own }]);
  expect(shown()).toEqual(["own", "sunday"]);
  rerender([other]);
  expect(shown()).toEqual(["other", "friday"]);
  rerender([]);
  expect(shown()).toEqual([undefined, "monday"]);
});

test("a client's own plans open with today's day, even after another plan was selected", () => {
  // A Friday.
  jest.spyOn(Date, "now").mockReturnValue(new Date(2026, 4, 1, 12).getTime());
  const [first, second] = [planOf("first", lunch("monday")), planOf("second", lunch("tuesday"))];
  const { result } = renderHook(() => useShownPlan([first, second], true));
  expect([result.current.plan?.id, result.current.day]).toEqual(["first", "friday"]);
  act(() => result.current.setDay("sunday"));
  act(() => result.current.selectPlan(second));
  expect([result.current.plan?.id, result.current.day]).toEqual(["second", "friday"]);
  jest.mocked(Date.now).mockRestore();
});
