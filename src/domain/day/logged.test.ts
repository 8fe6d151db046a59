import {
  ACTIVITY_CATALOG,
  estimateActivityKcal,
  filterActivitiesByLabel,
  readActivitiesFromNotes,
} from "./activities";
import { countsFromLifestyle } from "./day-counts";
import {
  caffeineForEntry,
  drinkEntryRows,
  drinksTotalLiters,
  summarizeDrinks,
  typicalProteinShakeMacros,
} from "./drinks";

const notesOf = (drinks: object[]) => JSON.stringify({ drinks });

test("an undone drink is neither counted nor shown", () => {
  const tea = { id: "tea", liters: 0.3, loggedAt: "a" };
  const notes = notesOf([
    tea,
    { id: "coffee", liters: 0.2, loggedAt: "b", option: "milk", cups: 1.5 },
    { ...tea, liters: -0.3 },
    { id: "kombucha", liters: "0.5", option: "milk" },
    { id: "juice", liters: -1 },
  ]);
  expect(summarizeDrinks(notes)).toEqual([
    { id: "water", liters: 0.5 },
    { id: "coffee", liters: 0.2 },
  ]);
  expect(drinksTotalLiters(notes)).toBe(0.7);
  expect(drinkEntryRows(notes)).toEqual([
    { key: "#3", index: 3, id: "water", liters: 0.5, option: null, cups: 0, loggedAt: null },
    { key: "b#1", index: 1, id: "coffee", liters: 0.2, option: "milk", cups: 1.5, loggedAt: "b" },
  ]);
});

test.each(["Tired", "", null, "{}", "{oops", '{"drinks":{}}'])("the notes %p hold no drinks", (notes) => {
  expect([drinksTotalLiters(notes), drinkEntryRows(notes), readActivitiesFromNotes(notes)]).toEqual([
    0,
    [],
    [],
  ]);
});

test("the caffeine depends on the amount", () => {
  const amounts = [
    ["coffee", 0.4],
    ["tea", 0.25],
    ["zeroSoda", 0.5],
    ["milk", 1],
  ] as const;
  expect(amounts.map(([id, liters]) => caffeineForEntry(id, liters))).toEqual([2, 0.5, 0.76, 0]);
});

test("a shake has at least one scoop, of whey if nothing else is known", () => {
  expect(typicalProteinShakeMacros("isolate", 2)).toEqual({ calories: 220, protein: 50, carbs: 2, fat: 1 });
  const whey = { calories: 120, protein: 24, carbs: 3, fat: 1.5 };
  expect(["0", "some", undefined].map((scoops) => typicalProteinShakeMacros("soy", scoops))).toEqual([
    whey,
    whey,
    whey,
  ]);
});

test("the day's counts come from its log and its notes", () => {
  expect(countsFromLifestyle({ waterLiters: 1.5, notes: '{"coffeeCups":2}' })).toEqual({
    water: 1.5,
    coffee: 2,
  });
  expect(countsFromLifestyle({ notes: "Tired" })).toEqual({ water: 0, coffee: 0 });
});

test("an activity burns by its effort, the weight and the time", () => {
  expect(estimateActivityKcal({ met: 3.5, durationMin: 30 })).toBe(123);
  expect(estimateActivityKcal({ met: 9.8, bodyKg: "82.4", durationMin: 45 })).toBe(606);
  expect(estimateActivityKcal({ met: 9.8, bodyKg: 0, durationMin: "long" })).toBe(0);
});

test("activities are found by name and by id", () => {
  const t = (key: string) => (key === "app.activities.walk" ? "Spaziergang" : "…");
  const found = (query: string) => filterActivitiesByLabel(query, t as never).map(({ id }) => id);
  expect(found(" SPAZ ")).toEqual(["walk"]);
  expect(found("run")).toEqual(["run", "inclineRun"]);
  expect(found(" ")).toHaveLength(ACTIVITY_CATALOG.length);
});
