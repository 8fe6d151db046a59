import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import * as foodCache from "@/data/device/food-cache";
import { queryKeys } from "@/data/server/query-keys";
import type { LoggedFood } from "@/domain/nutrition/records";
import { foodsOfMealLog } from "@/domain/nutrition/solo-slots";
import { today } from "@/platform/today";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { InApp } from "../../../test/InApp";
import { LoggedFoodEditSheet } from "./LoggedFoodEditSheet";

// Turns off the animation of numbers.
jest.mock("@/platform/accessibility/reduced-motion", () => ({ useReducedMotion: () => true }));
const mockChange = jest.fn().mockResolvedValue([]);
jest.mock("@/hooks/nutrition/eaten-meals", () => ({
  ...jest.requireActual("@/hooks/nutrition/eaten-meals"),
  useChangeMeals: () => ({ mutateAsync: mockChange, isPending: false }),
}));

type KeptFoods = Awaited<ReturnType<typeof foodCache.getFoodsByIds>>;
// An outdated copy: the energy is taken from the log.
const EGG = { id: "egg", name: { en: "Egg" }, servingSize: 55, servingUnit: "egg", calories: 60 };

function show(logFood: LoggedFood): (kept: object[]) => Promise<void> {
  let answer: (foods: KeptFoods) => void = () => undefined;
  jest.spyOn(foodCache, "getFoodsByIds").mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const client = createAppQueryClient();
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  const [food = null] = foodsOfMealLog({ id: "log", foods: [logFood] }, "en", (key) => key);
  render(
    <QueryClientProvider client={client}>
      <InApp>
        <LoggedFoodEditSheet food={food} isoDate={today()} onClose={jest.fn()} />
      </InApp>
    </QueryClientProvider>,
  );
  return (kept) => act(async () => answer(kept as KeptFoods));
}
const amount = () => screen.getByLabelText("Amount");
const openUnits = () => fireEvent.press(screen.getByRole("combobox", { name: "Serving size" }));
test("a weighed egg can be changed to two pieces, using the serving of the cached food", async () => {
  const read = show({ id: "1", foodId: "egg", quantity: 55, unit: "g", calories: 85.5 });
  fireEvent.changeText(amount(), "110");
  await read([EGG]);
  expect(amount().props.value).toBe("110");
  openUnits();
  fireEvent.press(await screen.findByRole("menuitem", { name: "egg" }));
  await screen.findByDisplayValue("2");
  await act(async () => fireEvent.press(screen.getByRole("button", { name: "Update" })));
  const [{ add }] = mockChange.mock.lastCall;
  expect(add[0].payload).toMatchObject({ weight: 2, unit: "pcs", calories: 171 });
});

test.each([
  ["350 g of a recipe", { quantity: 350, unit: "g" }, ["Grams", "Ounces"]],
  ["2 pieces of an unknown food", { foodId: "gone", quantity: 2, unit: "pcs" }, ["pcs"]],
])("%s only offers units that can be converted", async (_, logged, offered) => {
  await show({ id: "1", calories: 300, ...logged })([]);
  openUnits();
  await screen.findAllByRole("menuitem");
  const isOffered = (name: string) => screen.queryByRole("menuitem", { name }) !== null;
  expect(["Grams", "Ounces", "pcs"].filter(isOffered)).toEqual(offered);
});
