import { render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { LoggedFoodRow } from "./LoggedFoodRow";

test("the bin says which food it deletes", () => {
  const food = {
    id: "1",
    name: "Banana",
    waitingForCoach: false,
    quantity: 1,
    unit: "piece",
    macros: { calories: 90, protein: 1, carbs: 20, fat: 0 },
    mealLog: {},
    logFood: {},
  };
  render(<LoggedFoodRow food={food} isRemoving={false} onOpen={jest.fn()} onRemove={jest.fn()} />, {
    wrapper: InApp,
  });
  expect(screen.getByRole("button", { name: "Delete" }).props.accessibilityValue).toEqual({ text: "Banana" });
});
