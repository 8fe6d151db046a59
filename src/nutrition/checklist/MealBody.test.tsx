import { render, screen } from "@testing-library/react-native";
import { plannedMealEntries } from "@/domain/nutrition/planned-meals";
import { foodsOfMealLog } from "@/domain/nutrition/solo-slots";
import { noteArrival } from "@/sync/changes/record-ids";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { MealBody } from "./MealBody";

const DAY = "2026-12-28";

test("a new food keeps its row, and an open swipe, when the server's ids replace its own", () => {
  const { wrapper: Cache } = withCache();
  const meals = [{ id: "lunch", dayType: "monday", mealTiming: "lunch", foods: [{ id: "rice" }] }];
  const [entry] = plannedMealEntries({ meals, isoDate: DAY, adherenceRow: null, mealLogs: [] });
  if (!entry) throw new Error("Nothing is planned");
  const body = (id: string) => {
    const log = { id, foods: [{ id: `food of ${id}`, notes: "Honey" }] };
    return (
      <Cache>
        <InApp>
          <MealBody
            entry={entry}
            extras={foodsOfMealLog(log, "en", String)}
            mealLogs={[log]}
            isoDate={DAY}
            isInteractive
            canLogExtraFood
            hasCoach
            fromCoach
            onSetStatus={jest.fn()}
            onCorrect={jest.fn()}
          />
        </InApp>
      </Cache>
    );
  };
  render(body("entry"));
  const row = screen.getByText("Honey");
  noteArrival("record", "entry");
  screen.rerender(body("record"));
  expect(screen.getByText("Honey")).toBe(row);
});
