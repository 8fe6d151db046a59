import { act, render, screen } from "@testing-library/react-native";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { queryKeys } from "@/data/server/query-keys";
import type { MealLog } from "@/domain/nutrition/records";
import { emitAppEvent } from "@/platform/events";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { DayNutritionCard } from "./DayNutritionCard";

const DAY = "2026-12-27";
const moment = (hour: number, minute = 0) => new Date(2026, 11, 27, hour, minute);

beforeEach(() => {
  jest.spyOn(nutrition, "mealSlotPrefs").mockResolvedValue({});
  jest.useFakeTimers({ now: moment(7, 5) });
});

function openCard() {
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  const card = (mealLogs: readonly MealLog[]) => (
    <Cache>
      <InApp>
        <DayNutritionCard isoDate={DAY} mealLogs={mealLogs} />
      </InApp>
    </Cache>
  );
  return { show: (mealLogs: readonly MealLog[]) => screen.rerender(card(mealLogs)), card, client };
}

const offers = (meal: string) => screen.getByRole("button", { name: `Add to ${meal}` });
function comeBackAt(hour: number, minute = 0): void {
  jest.setSystemTime(moment(hour, minute));
  act(() => emitAppEvent("focus"));
}

const logged = (mealTiming: string, loggedAt: Date): MealLog => ({
  id: mealTiming,
  mealTiming,
  loggedAt: loggedAt.toISOString(),
});
const BREAKFAST = logged("breakfast", moment(7, 5));

test("a return after an hour selects the meal of that time; logging selects the meal that was logged to", () => {
  const { show, card } = openCard();
  render(card([]));
  show([BREAKFAST]);
  offers("Breakfast");
  comeBackAt(7, 55);
  offers("Breakfast");
  comeBackAt(12, 35);
  offers("Lunch");
  // Ten minutes later it is a later meal's hour.
  comeBackAt(14, 55);
  comeBackAt(15, 5);
  offers("Lunch");
  show([BREAKFAST, { id: "new", mealTiming: "snack", createdAt: moment(15, 5).toISOString() }]);
  offers("Snack");
  comeBackAt(19, 10);
  offers("Dinner");
});

test.each([
  ["Breakfast", 7, 30],
  ["Lunch", 12, 35],
])("with a breakfast logged at 7:05, the card opens with %s at %i:%i", (meal, hour, minute) => {
  jest.setSystemTime(moment(hour, minute));
  render(openCard().card([BREAKFAST]));
  offers(meal);
});

test("after a late snack of the client's own plan the card offers another snack", () => {
  jest.setSystemTime(moment(20, 10));
  render(openCard().card([BREAKFAST, logged("snack3", moment(20, 5))]));
  offers("Snack");
});

test("a breakfast logged offline doesn't replace lunch when it is sent at noon", () => {
  const { show, card } = openCard();
  render(card([{ id: "waiting", mealTiming: "breakfast", createdAt: moment(7, 5).toISOString() }]));
  comeBackAt(12, 35);
  show([logged("breakfast", moment(12, 35))]);
  offers("Lunch");
});

test.each<[string, string, { planned?: { name?: string }; isFasting?: boolean }]>([
  ["Iftar", "the plan calls it so", { planned: { name: "Iftar" } }],
  ["Iftar", "a fasting client has no plan", { isFasting: true }],
  ["Dinner", "the plan of a fasting client says nothing else", { planned: {}, isFasting: true }],
])("a meal is called %s, as in the log sheet, if %s", (label, _, { planned, isFasting }) => {
  const { card, client } = openCard();
  const meal = { ...planned, mealTiming: "19:00", dayType: "everyday", foods: [{ id: "soup" }] };
  const plans = planned ? [{ status: "active", meals: [meal] }] : [];
  client.setQueryData(queryKeys.plansActive({ clientId: "mia" }), plans);
  client.setQueryData([...queryKeys.mealSlotPrefs, "mia"], { ramadanMode: isFasting });
  jest.setSystemTime(moment(18));
  render(card([]));
  offers(label);
});
