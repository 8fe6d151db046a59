import { scaleFoodMacros } from "./food-amounts";
import { mealSlotLabel, orderMealSlots, resolveMealSlotPrefs } from "./meal-slot-prefs";
import type { MealLog } from "./records";
import { foodsOfMealLog, foodToEdit, groupLogsIntoSoloSlots } from "./solo-slots";

const t = (key: string) => key.split(".").pop() ?? "";
const rice = { foodId: "rice", calories: 100, food: { name: { en: "Rice", de: "Reis" } } };

const logs: MealLog[] = [
  { id: "a", mealTiming: "12:30", status: "APPROVED", foods: [rice, { foodId: "7", calories: 50 }] },
  {
    id: "b",
    mealTiming: "meal4",
    status: "pending_review",
    notes: "Cake",
    foods: [{ id: "x", calories: 30 }],
  },
  { id: "c", mealTiming: "lunch", status: "pending_sync", foods: [rice] },
  { id: "d", mealTiming: "lunch", status: "rejected", foods: [rice] },
];

const shown = (options?: { withUnsent: boolean }) =>
  groupLogsIntoSoloSlots(logs, "de", t, options).map(({ slotKey, foods, totals }) => [
    slotKey,
    foods.map(({ id, name, waitingForCoach }) => `${id} ${name}${waitingForCoach ? " (waits)" : ""}`),
    totals.calories,
  ]);

test("groups a day's food by slot, with unsent meals only on demand", () => {
  expect(shown()).toEqual([
    ["breakfast", [], 0],
    ["lunch", ["a-rice Reis", "a-7 unnamedFood"], 150],
    ["dinner", [], 0],
    ["snack", ["x Cake (waits)"], 30],
  ]);
  expect(shown({ withUnsent: true })[1]).toEqual([
    "lunch",
    ["a-rice Reis", "a-7 unnamedFood", "c-rice Reis"],
    250,
  ]);
});

test("a new meal is the last one at once, though the cache lists it first", () => {
  const at = (id: string, hour: number) => ({
    id,
    mealTiming: "lunch",
    createdAt: `2026-06-01T${hour}:00:00Z`,
  });
  const day = [at("new", 13), at("soup", 11), at("bread", 12)].map((log) => ({
    ...log,
    foods: [{ id: log.id }],
  }));
  const lunch = groupLogsIntoSoloSlots(day, "en", t)[1];
  expect(lunch?.foods.map(({ id }) => id)).toEqual(["soup", "bread", "new"]);
});

test("keeps its order while one food after the other arrives on a slow line", () => {
  const [egg, toast, butter] = ["egg", "toast", "butter"].map((id, index) => ({
    id,
    mealTiming: "lunch",
    status: "pending_sync",
    createdAt: `2026-06-01T12:00:0${index}Z`,
    foods: [{ id }],
  }));
  const arrived = { status: "approved", createdAt: "2026-06-01T12:00:05Z" };
  const day = [toast, butter, { ...egg, ...arrived }] as MealLog[];
  const [, lunch] = groupLogsIntoSoloSlots(day, "en", t, { withUnsent: true });
  expect(lunch?.foods.map(({ id }) => id)).toEqual(["egg", "toast", "butter"]);
});

test("several foods of one tap stand in their order before they are sent, too", () => {
  const day = ["rice", "egg", "soup"].map((id) => ({
    id,
    mealTiming: "lunch",
    status: "pending_sync",
    createdAt: "2026-06-01T12:00:00Z",
    foods: [{ id }],
  }));
  const [, lunch] = groupLogsIntoSoloSlots(day, "en", t, { withUnsent: true });
  expect(lunch?.foods.map(({ id }) => id)).toEqual(["soup", "egg", "rice"]);
});

test("what was kept on the phone stays in its place once the data are on the server", () => {
  const [egg, toast] = [8, 9].map((hour) => ({
    mealTiming: "breakfast",
    status: "approved",
    createdAt: `2026-06-01T0${hour}:00:00Z`,
    foods: [{ id: `${hour}` }],
  }));
  const day = [egg, { ...toast, loggedAt: toast?.createdAt }] as MealLog[];
  const [breakfast] = groupLogsIntoSoloSlots(day, "en", t);
  expect(breakfast?.foods.map(({ id }) => id)).toEqual(["8", "9"]);
});

test("reads stored preferences defensively", () => {
  const defaults = { ramadanMode: false, customLabels: {}, iftarTime: "18:30", suhoorTime: "04:30" };
  expect(resolveMealSlotPrefs(null)).toEqual(defaults);
  expect(resolveMealSlotPrefs({ ramadanMode: "true", mealSlotLabels: ["x"], iftarTime: "24:00" })).toEqual(
    defaults,
  );
  const labels = { breakfast: ` ${"a".repeat(30)}`, lunch: 5, dinner: "  ", meal4: "Four" };
  expect(resolveMealSlotPrefs({ mealSlotLabels: labels, iftarTime: " 7:05 ", suhoorTime: "4.30" })).toEqual({
    ...defaults,
    customLabels: { breakfast: "a".repeat(24) },
    iftarTime: "7:05",
  });
});

test("a fasting day has its own order and names; the client's own names win", () => {
  const prefs = resolveMealSlotPrefs({ ramadanMode: true, mealSlotLabels: { breakfast: "Early" } });
  const labels = (of: MealLog[]) =>
    orderMealSlots(groupLogsIntoSoloSlots(of, "en", t), prefs).map(({ slotKey }) =>
      mealSlotLabel(slotKey, prefs, t, (slot) => slot),
    );
  expect(labels(logs)).toEqual(["lunch", "iftar", "nightSnack", "Early"]);
  expect(labels([])).toEqual(["iftar", "nightSnack", "Early"]);
});

test.each([
  [250, "g"],
  [2, "pcs"],
  [1.5, "cup"],
])("a row of %s %s without a library food can be edited by its own values", (quantity, unit) => {
  const mealLog = { id: "m", foods: [{ food: { name: "Stew" }, quantity, unit, calories: 420, fat: 12 }] };
  const [row] = foodsOfMealLog(mealLog, "en", t);
  const food = row && foodToEdit(row);
  expect(food?.name).toBe("Stew");
  expect(scaleFoodMacros(food, quantity, unit).calories).toBeCloseTo(420);
});
