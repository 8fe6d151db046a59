import { render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { LoggedFoodRow } from "./LoggedFoodRow";

const BANANA = {
  id: "1",
  name: "Banana",
  waitingForCoach: true,
  quantity: 1,
  unit: "piece",
  macros: { calories: 90, protein: 1, carbs: 20, fat: 0 },
  mealLog: {},
  logFood: {},
};

function show({ hasCoach = true, ...amount }: { hasCoach?: boolean; quantity?: number; unit?: string } = {}) {
  const row = { hasCoach, isRemoving: false, onOpen: jest.fn(), onRemove: jest.fn() };
  render(<LoggedFoodRow food={{ ...BANANA, ...amount }} {...row} />, { wrapper: InApp });
}

test.each([
  ["0.5pcs", 0.5, "pcs"],
  ["0.25cup", 0.25, "cup"],
  ["150g", 149.6, "g"],
])("says %s of what was eaten", (text, quantity, unit) => {
  show({ quantity, unit });
  screen.getByText(text);
});

test("“Waiting for coach” is only shown while there is a coach", () => {
  show();
  screen.getByText("Waiting for coach");
  show({ hasCoach: false });
  expect(screen.queryByText("Waiting for coach")).toBeNull();
});

test("the bin says which food it deletes", () => {
  show();
  expect(screen.getByRole("button", { name: "Delete" }).props.accessibilityValue).toEqual({ text: "Banana" });
});
