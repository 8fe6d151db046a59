import { act, render, screen } from "@testing-library/react-native";
import { emitAppEvent } from "@/platform/events";
import { Sheet } from "@/ui/sheet/Sheet";
import { Text } from "@/ui/Text";
import { InApp } from "../../../test/InApp";
import { useShownMeal } from "./use-shown-meal";

const DAY = "2026-12-28";
const meals = ["breakfast", "lunch", "dinner"].map((slot) => ({
  id: slot,
  dayType: "monday",
  mealTiming: slot,
  foods: [{ id: `${slot}-oats`, food: { servingSize: 100, calories: 300 }, quantity: 100, unit: "g" }],
}));

/** `eaten` are the meals that are fully eaten. */
function Card({ eaten = [] }: { eaten?: readonly string[] }) {
  const records = eaten.map((slot) => ({ planMealFoodId: `${slot}-oats`, status: "accepted" as const }));
  const day = { meals, isoDate: DAY, adherenceRow: { records }, mealLogs: [] };
  const { shown, select } = useShownMeal(day, { isToday: true, isReady: true });
  return (
    <Text testID="meal" onPress={() => select("breakfast")}>
      {shown?.id}
    </Text>
  );
}

const app = (isLogging = false) => (
  <InApp>
    <Card />
    <Sheet open={isLogging} />
  </InApp>
);

const meal = () => screen.getByTestId("meal", { includeHiddenElements: true });
const at = (hour: number, minute: number) => jest.setSystemTime(new Date(2026, 11, 28, hour, minute));
function comeBackAt(hour: number, minute: number): string {
  at(hour, minute);
  act(() => emitAppEvent("focus"));
  return meal().props.children;
}

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 11, 28, 7, 5) }));

test("a return after an hour selects the meal of that time, but not soon after another one was selected", () => {
  render(app());
  expect(meal().props.children).toBe("breakfast");
  // The app stayed open, so the meal doesn't change.
  at(12, 35);
  screen.rerender(app());
  expect(meal().props.children).toBe("breakfast");
  expect(comeBackAt(12, 36)).toBe("lunch");
  at(14, 0);
  act(() => meal().props.onPress());
  expect(comeBackAt(14, 10)).toBe("breakfast");
  expect(comeBackAt(19, 10)).toBe("dinner");
  expect(comeBackAt(20, 30)).toBe("dinner");
});

test("while a sheet covers the card, the meal stays", () => {
  render(app(true));
  expect(comeBackAt(12, 35)).toBe("breakfast");
  screen.rerender(app());
  expect(meal().props.children).toBe("lunch");
});

test.each([
  ["dinner", 20, 45, ["lunch", "dinner"]],
  ["dinner", 20, 45, ["breakfast", "dinner"]],
  ["dinner", 22, 0, ["breakfast"]],
])("the evening begins with %s at %i:%i, even if others weren't eaten: %j", (slot, hour, minute, eaten) => {
  at(hour, minute);
  render(<Card eaten={eaten} />, { wrapper: InApp });
  expect(meal().props.children).toBe(slot);
});
