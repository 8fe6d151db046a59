import { countsFromLifestyle } from "./day-counts";
import { mergeDay } from "./merge-days";

const drink = (id: string, liters: number, hour: string) => ({
  id,
  liters,
  loggedAt: `2026-05-01T${hour}:00:00.000Z`,
});
const dayOf = (waterLiters: number | null, drinks: object[], notes: object = {}) => ({
  lifestyleMetrics: { waterLiters, notes: JSON.stringify({ ...notes, drinks }) },
});
const [early, noon, late] = [
  drink("water", 0.5, "08"),
  drink("coffee", 0.2, "12"),
  drink("water", 1, "18"),
] as const;
const glass = { id: "water", liters: 0.25 };

test.each([
  ["drinks of both", dayOf(0.7, [early, noon], { coffeeCups: 1 }), dayOf(1.5, [early, late]), 1.7, 1],
  ["glasses that are alike", dayOf(0.75, [glass, glass, glass]), dayOf(0.5, [glass, glass]), 0.75, 0],
  ["what was counted besides, once", dayOf(1.3, [early]), dayOf(1.5, [late]), 2.3, 0],
  ["cups typed in besides", dayOf(0, [], { coffeeCups: 2 }), dayOf(0.2, [noon], { coffeeCups: 1 }), 0.2, 3],
  ["a day without a total", dayOf(null, [early]), dayOf(1, [late]), 1.5, 0],
  ["a day without anything", { lifestyleMetrics: null }, dayOf(1.2, [late]), 1.2, 0],
])("the totals of a united day fit its list: %s", (_name, one, other, water, coffee) => {
  for (const [stored, sent] of [
    [one, other],
    [other, one],
  ] as const) {
    const day = mergeDay(stored, sent);
    expect(countsFromLifestyle(day.lifestyleMetrics)).toEqual({ water, coffee });
    // A retried move sends the same again.
    expect(countsFromLifestyle(mergeDay(day, sent).lifestyleMetrics)).toEqual({ water, coffee });
  }
});
