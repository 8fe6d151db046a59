import { MEAL_SLOT_KEYS } from "./meal-slots";
import { isMealMissed, nextMealIndex, posterStateFor } from "./next-meal";
import { extraLoggedFoodsForEntry, mealToAddTo, plannedMealEntries } from "./planned-meals";
import type { AdherenceRecord, MealLog, PlanMeal } from "./records";

const t = (key: string) => key;
const DAY = "2026-12-21";

const grams = (id: string, foodId: string, quantity = 150) => ({ id, foodId, quantity, unit: "g" });
const meal = (mealTiming: string, ...foods: PlanMeal["foods"] & object): PlanMeal => ({
  id: mealTiming,
  mealTiming,
  dayType: "monday",
  foods,
});
const log = (id: string, mealTiming: string, ...foods: [foodId: string, quantity?: number][]): MealLog => ({
  id,
  mealTiming,
  foods: foods.map(([foodId, quantity = 150]) => ({ foodId, quantity, unit: "g" })),
});
const ticked = (planMealFoodId: string, mealLogId: string | null = null): AdherenceRecord => ({
  planMealFoodId,
  status: "accepted",
  mealLogId,
});
const skipped = (planMealFoodId: string): AdherenceRecord => ({ planMealFoodId, status: "skipped" });

const entriesOf = (meals: PlanMeal[], records: AdherenceRecord[], mealLogs: MealLog[]) =>
  plannedMealEntries({ meals, isoDate: DAY, adherenceRow: { data: { records } }, mealLogs });

/** Each planned food with the log that ticks it off; "-" is open, "x" skipped, "?" eaten by an unknown log. */
const outcome = (meals: PlanMeal[], records: AdherenceRecord[], mealLogs: MealLog[]) =>
  entriesOf(meals, records, mealLogs)
    .flatMap(({ foodStatuses }) => foodStatuses)
    .map(({ status, mealLogId }) => ({ accepted: mealLogId ?? "?", skipped: "x", pending: "-" })[status])
    .join(" ");

const rice = [meal("lunch", grams("rice 1", "rice"))];
const twice = [meal("lunch", grams("rice 1", "rice"), grams("rice 2", "rice"))];
const snacks = [meal("snack2", grams("apple 2", "apple")), meal("snack", grams("apple", "apple"))];
const rejected = { ...log("rejected", "lunch", ["rice"]), status: "rejected" };

test.each<[string, PlanMeal[], AdherenceRecord[], MealLog[], string]>([
  ["nothing logged", rice, [], [], "-"],
  ["logged without a tick", rice, [], [log("a", "Lunch", ["oil"], ["rice", 151.4])], "a"],
  ["another amount", rice, [], [log("a", "lunch", ["rice", 152])], "-"],
  ["another slot", rice, [], [log("a", "dinner", ["rice"])], "-"],
  ["skipped, though logged", rice, [skipped("rice 1")], [log("a", "lunch", ["rice"])], "x"],
  ["ticked, its log not read yet", rice, [ticked("rice 1", "later")], [], "later"],
  [
    "the log has got its id from the server",
    rice,
    [ticked("rice 1", "entry")],
    [log("a", "lunch", ["rice"])],
    "a",
  ],
  ["ticked, then another amount", rice, [ticked("rice 1", "a")], [log("a", "lunch", ["rice", 300])], "a"],
  ["rejected by the coach", rice, [ticked("rice 1", "rejected")], [rejected], "-"],
  [
    "logged again after that",
    rice,
    [ticked("rice 1", "rejected")],
    [rejected, log("a", "lunch", ["rice"])],
    "a",
  ],
  ["one log for two of a kind", twice, [], [log("a", "lunch", ["rice"])], "a -"],
  ["the record says which of the two", twice, [ticked("rice 2", "a")], [log("a", "lunch", ["rice"])], "- a"],
  ["one log with both", twice, [ticked("rice 2", "a")], [log("a", "lunch", ["rice"], ["rice"])], "a a"],
  ["the snack's own slot first", snacks, [], [log("a", "snack", ["apple"])], "- a"],
  ["another snack slot", snacks, [], [log("a", "snack3", ["apple"]), log("b", "snack", ["apple"])], "a b"],
])("%s", (_, meals, records, logs, expected) => {
  expect(outcome(meals, records, logs)).toBe(expected);
});

test("extras are what was logged into the slot beside the plan, by any of its meals", () => {
  const logs = [
    log("planned", "snack", ["apple"], ["nuts"]),
    log("extra", "snack3", ["cake"]),
    log("elsewhere", "lunch", ["cake"]),
    { ...log("no", "snack", ["cake"]), status: "rejected" },
  ];
  const entries = entriesOf(snacks, [], logs);
  const extras = entries.map((entry) =>
    extraLoggedFoodsForEntry(entry, { entries, mealLogs: logs }, "en", t).map(({ mealLog }) => mealLog.id),
  );
  expect(extras).toEqual([["extra"], ["extra"]]);
});

/** The card's tabs, each with the logs shown there that aren't part of the plan. */
function tabsOf(
  meals: PlanMeal[],
  mealLogs: MealLog[],
  { records = [] as AdherenceRecord[], openMealId = "" } = {},
) {
  const day = {
    meals,
    isoDate: DAY,
    adherenceRow: { records },
    mealLogs,
    includeEmptyMeals: true,
    openMealId,
  };
  const entries = plannedMealEntries(day);
  return entries.map((entry) => {
    const extras = extraLoggedFoodsForEntry(entry, { entries, mealLogs }, "en", t);
    return { entry, logs: [...new Set(extras.map(({ mealLog }) => mealLog.id))] };
  });
}
const listOf = (tabs: ReturnType<typeof tabsOf>) =>
  tabs.map(({ entry, logs }) => [entry.id, ...logs].join(" "));

test("what was eaten in a meal that the plan lacks has a tab of its own, which stays while it is open", () => {
  const apple = log("apple", "snack", ["apple"]);
  const day = [
    log("noon", "12:30", ["cake"]),
    apple,
    log("nuts", "SNACK3", ["nuts"]),
    log("eaten", "dinner", ["rice"]),
  ];
  const dinner = [meal("dinner", grams("rice 1", "rice"))];
  expect(listOf(tabsOf(dinner, day))).toEqual([
    "unplanned-lunch noon",
    "unplanned-snack apple nuts",
    "dinner",
  ]);
  expect(listOf(tabsOf(dinner, [{ ...apple, status: "rejected" }]))).toEqual(["dinner"]);
  expect(listOf(tabsOf(dinner, [], { openMealId: "unplanned-snack" }))).toEqual([
    "unplanned-snack",
    "dinner",
  ]);
});

test("a snack stands under no meal with a name of its own, and is added elsewhere", () => {
  const named = [
    { ...meal("21:00", grams("soup 1", "soup")), name: "Iftar" },
    { ...meal("04:30"), name: "السحور" },
  ];
  const tabs = tabsOf(named, [log("a", "snack3", ["apple"]), log("b", "breakfast", ["bread"])]);
  expect(listOf(tabs)).toEqual(["04:30 b", "unplanned-snack a", "21:00"]);
  expect(tabs.map(({ entry }) => mealToAddTo(entry).mealTiming)).toEqual(["04:30", "snack", "snack"]);
});

test("whatever was planned and logged, all that counts ticks off a planned food or stands under a tab", () => {
  let seed = 1;
  const below = (end: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % end;
  };
  const oneOf = <T>(choices: readonly T[]) => choices[below(choices.length)] as T;
  const several = <T>(most: number, make: (index: number) => T) =>
    Array.from({ length: below(most + 1) }, (_, index) => make(index));
  const timings = [...MEAL_SLOT_KEYS, "04:30", "10:15", "12:30", "21:00", "drink", "Lunch"];
  const foods = ["rice", "apple", "soup"];
  for (let round = 0; round < 2000; round++) {
    const meals = several(5, (at) => ({
      ...meal(oneOf(timings), ...several(2, (row) => grams(`${at}.${row}`, oneOf(foods)))),
      id: `meal ${at}`,
      name: oneOf(["Lunch", "Snack", "Iftar", "Suhur", "Pre-workout", null]),
    }));
    const logs = several(6, (at) => ({
      ...log(`log ${at}`, oneOf(timings), [oneOf(foods), oneOf([150, 300])]),
      status: oneOf(["approved", "pending_review", "pending_sync", "rejected"]),
    }));
    const records = meals
      .flatMap(({ foods }) => foods ?? [])
      .filter(() => below(3) === 0)
      .map(({ id }) => oneOf([ticked(String(id), `log ${below(6)}`), skipped(String(id))]));
    const tabs = tabsOf(meals, logs, { records });
    const ticking = tabs
      .flatMap(({ entry }) => entry.foodStatuses)
      .flatMap(({ status, logFood, mealLogId }) => (status === "accepted" && logFood ? [mealLogId] : []));
    const placesOf = ({ id }: MealLog) => [
      ...ticking.filter((one) => one === id).map(() => "ticks"),
      // All snacks of a plan show the same extras.
      ...new Set(
        tabs
          .filter(({ logs }) => logs.includes(id))
          .map(({ entry }) => (entry.isUnplanned ? entry.id : "planned")),
      ),
    ];
    const counting = logs.filter(({ status }) => status !== "rejected");
    const wrong = counting.filter((one) => placesOf(one).length !== 1);
    expect({ round, wrong }).toEqual({ round, wrong: [] });
    const isNeeded = tabs.every(({ entry, logs }) => !entry.isUnplanned || logs.length > 0);
    expect({ round, isNeeded }).toEqual({ round, isNeeded: true });
  }
});

test("meals stand at the time of their slot, empty ones only on demand", () => {
  const meals: PlanMeal[] = [
    { id: "d", name: "Dinner", mealTiming: "06:00", foods: [grams("f", "rice")] },
    { name: "Lunch", dayType: "monday", foods: [] },
    { id: "b", name: "Breakfast", mealTiming: "07:15", foods: [grams("g", "rice")] },
    { id: "t", name: "Breakfast", dayType: "tuesday", foods: [grams("h", "rice")] },
  ];
  const day = { meals, isoDate: DAY, adherenceRow: null, mealLogs: null };
  const shown = (includeEmptyMeals: boolean) =>
    plannedMealEntries({ ...day, includeEmptyMeals }).map(({ id, slotMinutes }) => [id, slotMinutes]);
  expect(shown(false)).toEqual([
    ["b", 480],
    ["d", 1140],
  ]);
  expect(shown(true)[1]).toEqual(["lunch-13:00", 780]);
});

describe("the next meal", () => {
  const meals = [meal("lunch", grams("a", "rice")), meal("dinner", grams("b", "rice"))];
  const open = entriesOf(meals, [], []);

  test("stays next for an hour and is missed after two", () => {
    expect([840, 841, 1300].map((minutes) => nextMealIndex(open, minutes))).toEqual([0, 1, 0]);
    expect([900, 901].map((minutes) => isMealMissed(open[0], minutes))).toEqual([false, true]);
    expect(nextMealIndex(entriesOf(meals, [skipped("a"), ticked("b")], []), 1140)).toBe(0);
  });

  test.each([
    [{ hasPlan: false, hasCoach: true, entries: [] }, "waitingForCoach"],
    [{ hasPlan: false, hasCoach: false, entries: [] }, "noPlan"],
    [{ hasPlan: true, hasCoach: true, entries: [] }, "noPlan"],
    [
      { hasPlan: true, hasCoach: true, entries: entriesOf(meals, [ticked("a"), ticked("b")], []) },
      "allEaten",
    ],
    [{ hasPlan: true, hasCoach: true, entries: open }, "meal"],
  ])("%# gives the poster %s", (state, kind) => {
    expect(posterStateFor({ ...state, nowMinutes: 600 }).kind).toBe(kind);
  });
});
