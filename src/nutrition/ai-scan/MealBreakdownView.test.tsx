import { fireEvent, render, screen } from "@testing-library/react-native";
import { Sheet } from "@/ui/sheet/Sheet";
import { movedBy } from "../../../test/finger";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { MealBreakdownView } from "./MealBreakdownView";

test("an opened food can be pushed aside, and a finger that goes steeply scrolls over it", () => {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Sheet open full scrollable={false}>
          <MealBreakdownView
            result={{ items: [{ name: "Egg", estimatedQuantityGrams: 110, nutrition: { calories: 150 } }] }}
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
