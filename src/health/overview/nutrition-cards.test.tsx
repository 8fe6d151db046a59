import { render, screen } from "@testing-library/react-native";
import { healthWeekDays, weekEndingOn } from "@/domain/health/week";
import type { Macros } from "@/domain/nutrition/records";
import type { HealthWeek } from "@/hooks/health/health-week";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { nutritionCards } from "./nutrition-cards";
import { useOverview } from "./use-overview";

const TODAY = "2026-12-26";
const DATES = weekEndingOn(TODAY);

function Cards({ eaten, targets }: Record<"eaten" | "targets", Macros>) {
  const log = { logDate: TODAY, mealLogs: [{ id: "meal", foods: [{ id: "food", ...eaten }] }] };
  const week = { dates: DATES, days: healthWeekDays(DATES, [], [log]), targets } as unknown as HealthWeek;
  return nutritionCards(useOverview(week, TODAY));
}

test.each([
  ["a little below a whole number", { calories: 1603.6, protein: 131.7, carbs: 143.8, fat: 50.6 }],
  ["a little above one", { calories: 1604.1, protein: 132.3, carbs: 144.2, fat: 51.4 }],
])("a day eaten exactly as planned meets its goals when they lie %s", (_, planned) => {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Cards eaten={planned} targets={planned} />
      </InApp>
    </Cache>,
  );
  expect(screen.getAllByText("Goal met")).toHaveLength(4);
  expect(screen.queryByText(/over$/)).toBeNull();
});
