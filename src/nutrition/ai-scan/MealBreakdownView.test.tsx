import { fireEvent, render, screen } from "@testing-library/react-native";
import { Sheet } from "@/ui/sheet/Sheet";
import { movedBy } from "../../../test/finger";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { MealBreakdownView } from "./MealBreakdownView";

const EGG = { items: [{ name: "Egg", estimatedQuantityGrams: 110, nutrition: { calories: 150 } }] };

test("a closed row shows an unreadable amount as typed, with an error", () => {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Sheet open full scrollable={false}>
          <MealBreakdownView result={EGG} />
        </Sheet>
      </InApp>
    </Cache>,
  );
  fireEvent.press(screen.getByText("Egg"));
  fireEvent.changeText(screen.getByDisplayValue("110"), "1.2.3");
  fireEvent.press(screen.getByText("Egg"));
  expect(screen.queryByDisplayValue("1.2.3")).toBeNull();
  screen.getByText("1.2.3 g");
  screen.getByLabelText("Egg, 1.2.3 g, Enter a number, such as 45");
});

test("an opened food can be swiped, and a steep movement scrolls the sheet", () => {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Sheet open full scrollable={false}>
          <MealBreakdownView
            result={EGG}
            mealSlots={[{ id: "lunch", mealKey: "lunch", dayType: "monday", label: "Lunch" }]}
          />
        </Sheet>
      </InApp>
    </Cache>,
  );
  fireEvent.press(screen.getByText("Egg"));
  const egg = screen.getByText("Egg");
  expect(movedBy([[30, 0]], egg)).toBe("pan");
  for (const quickly of [1, 10]) {
    expect(movedBy([[3 * quickly, 9 * quickly]], egg)).toBe("scroller of the sheet");
  }
});
