import { fireEvent, render, screen } from "@testing-library/react-native";
import type { ComponentProps } from "react";
import { Sheet } from "@/ui/sheet/Sheet";
import { movedBy } from "../../../test/finger";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { MealBreakdownView } from "./MealBreakdownView";

const EGG = { items: [{ name: "Egg", estimatedQuantityGrams: 110, nutrition: { calories: 150 } }] };

function open(props: ComponentProps<typeof MealBreakdownView>) {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Sheet open full scrollable={false}>
          <MealBreakdownView {...props} />
        </Sheet>
      </InApp>
    </Cache>,
  );
}

test("a closed row shows an unreadable amount as typed, with an error", () => {
  open({ result: EGG });
  fireEvent.press(screen.getByText("Egg"));
  fireEvent.changeText(screen.getByDisplayValue("110"), "1.2.3");
  fireEvent.press(screen.getByText("Egg"));
  expect(screen.queryByDisplayValue("1.2.3")).toBeNull();
  screen.getByText("1.2.3 g");
  screen.getByLabelText("Egg, 1.2.3 g, Enter a number, such as 45");
});

test("a closed row leaves out the weight that the app assumes for a cup", () => {
  const popcorn = { name: "Popcorn", estimatedQuantityGrams: 16, nutrition: { calories: 62 } };
  const matchedFood = { servingSize: 1, servingUnit: "cup", calories: 31 };
  open({ result: { items: [{ ...popcorn, matchedFood }] } });
  expect(screen.getByLabelText("Popcorn, 62 kcal")).toHaveTextContent("Popcorn2 cup62 kcal");
});

test("an opened food can be swiped, and a steep movement scrolls the sheet", () => {
  open({ result: EGG, mealSlots: [{ id: "lunch", mealKey: "lunch", dayType: "monday", label: "Lunch" }] });
  fireEvent.press(screen.getByText("Egg"));
  const egg = screen.getByText("Egg");
  expect(movedBy([[30, 0]], egg)).toBe("pan");
  for (const quickly of [1, 10]) {
    expect(movedBy([[3 * quickly, 9 * quickly]], egg)).toBe("scroller of the sheet");
  }
});
