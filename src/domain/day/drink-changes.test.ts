import { mergeDailyLogNotes } from "./day-notes";
import { type DayChange, formDayUpdate, newDrink, reversedDrink } from "./drink-changes";
import { hydrationLiters } from "./drinks";
import type { DrinkEntry, LifestyleMetrics } from "./records";

const AT = "2026-05-01T09:00:00.000Z";
const LATER = "2026-05-01T11:00:00.000Z";

const dayOf = (waterLiters: number, coffeeCups: number, drinks: DrinkEntry[] = []): LifestyleMetrics => ({
  waterLiters,
  notes: JSON.stringify({ coffeeCups, drinks }),
});
/** The day after a change, as the platform would keep it. */
function after(day: LifestyleMetrics, change: DayChange): LifestyleMetrics {
  const update = formDayUpdate(change, day);
  if (!update) return day;
  return {
    ...day,
    waterLiters: update.waterLiters ?? day.waterLiters,
    notes: mergeDailyLogNotes(day.notes, update),
  };
}

test("a drink and its undo are sent with the day's new totals, and only once", () => {
  const tea = newDrink({ id: "tea", liters: 0.3, option: "milk" }, AT);
  const day = dayOf(1.2, 1);
  const logged = { date: "2026-05-01", drinkLog: tea, idempotencyKey: "k" };
  expect(formDayUpdate(logged, day)).toEqual({
    date: "2026-05-01",
    waterLiters: 1.5,
    drinkLog: { id: "tea", liters: 0.3, loggedAt: AT, cups: 0.5 },
    coffeeCups: 1.5,
    idempotencyKey: "k",
  });
  const undo = { drinkLog: reversedDrink(tea) };
  expect(formDayUpdate(undo, after(day, logged))).toEqual({
    waterLiters: 1.2,
    drinkLog: { id: "tea", liters: -0.3, loggedAt: AT, cups: -0.5 },
    coffeeCups: 1,
  });
  const undone = after(after(day, logged), undo);
  expect([formDayUpdate(logged, undone), formDayUpdate(undo, undone), formDayUpdate(undo, day)]).toEqual([
    null,
    null,
    null,
  ]);
  const edited = after(after(day, logged), { drinkEdit: { drink: tea, to: { id: "tea", liters: 0.5 } } });
  expect(formDayUpdate(logged, edited)).toBeNull();
});

test.each([0.125, 0.333, 0.25, 0.995])("after an undo of %p litres the total is the old one", (liters) => {
  const drinkLog = newDrink({ id: "water", liters }, AT);
  for (const start of [0, 0.4, 1.15]) {
    const logged = after(dayOf(start, 0), { drinkLog });
    expect(after(logged, { drinkLog: reversedDrink(drinkLog) }).waterLiters).toBe(start);
  }
});

test("the first drink is added to the health platform's count, later ones to the log's", () => {
  const first = { drinkLog: newDrink({ id: "water", liters: 0.25 }, AT), healthLiters: 0.8 };
  const next = { drinkLog: newDrink({ id: "water", liters: 0.25 }, LATER), healthLiters: 0.8 };
  expect([after({}, first).waterLiters, after(after({}, first), next).waterLiters]).toEqual([1.05, 1.3]);
});

test.each([
  ["by Undo", (drinkLog: DrinkEntry) => ({ drinkLog: reversedDrink(drinkLog) })],
  ["in the list", (drink: DrinkEntry) => ({ drinkEdit: { drink, to: null } })],
])("once the last drink is removed %s, the health platform's count shows again", (_, takeBack) => {
  const drinks = [AT, LATER].map((at) => newDrink({ id: "water", liters: 0.125 }, at)) as [
    DrinkEntry,
    DrinkEntry,
  ];
  const both = (start: LifestyleMetrics) =>
    drinks.reduce((day, drinkLog) => after(day, { drinkLog, healthLiters: 0.6 }), start);
  const withoutFirst = (start: LifestyleMetrics) =>
    after(both(start), { ...takeBack(drinks[0]), healthLiters: 2.3 });
  const withoutBoth = (start: LifestyleMetrics) =>
    after(withoutFirst(start), { ...takeBack(drinks[1]), healthLiters: 0.6 });
  expect(withoutFirst({}).waterLiters).toBeCloseTo(0.73, 1);
  expect(hydrationLiters(withoutBoth({}), 2.3)).toBe(2.3);
  // What was logged without a drink stays.
  expect(hydrationLiters(withoutBoth({ waterLiters: 1.5 }), 0.6)).toBeCloseTo(1.5, 1);
  const back = { drinkEdit: { drink: drinks[0], to: { id: "water", liters: 0.125 } }, healthLiters: 2.3 };
  expect(after(withoutBoth({}), back).waterLiters).toBe(2.425);
});

describe("an edit", () => {
  const water = { id: "water", liters: 0.25, loggedAt: AT, from: "watch" };
  const coffee = { id: "coffee", liters: 0.4, loggedAt: LATER, option: "milk", cups: 1 };
  const day = dayOf(1.5, 1, [{ id: "tea", liters: 0 }, water, coffee]);
  const edit = (drink: DrinkEntry, id: string | null, liters = 0, option?: string): DayChange => ({
    drinkEdit: { drink, to: id ? { id, liters, option } : null },
  });
  const drinksAfter = (change: DayChange, on = day) => {
    const { drinks, waterLiters, coffeeCups } = formDayUpdate(change, on) ?? {};
    return [drinks?.slice(1), waterLiters, coffeeCups];
  };

  test("changes only its own drink in the latest list, and the totals accordingly", () => {
    const tea = { ...water, id: "tea", liters: 0.33 };
    expect(drinksAfter(edit(water, "tea", 0.33))).toEqual([[tea, coffee], 1.58, 1.66]);
    expect(drinksAfter(edit(coffee, null))).toEqual([[water], 1.1, 0]);
    const { cups: _, ...smaller } = { ...coffee, liters: 0.2 };
    expect(drinksAfter(edit(coffee, "coffee", 0.2, "milk"))).toEqual([[water, smaller], 1.3, 1]);
    const { option: _option, ...black } = coffee;
    expect(drinksAfter(edit(coffee, "coffee", 0.4))).toEqual([[water, black], 1.5, 1]);
  });

  test("finds the drink after another phone has changed it, and restores it after a deletion", () => {
    const changed = dayOf(1.7, 1, [{ id: "tea", liters: 0 }, { ...water, liters: 0.45 }, coffee]);
    expect(drinksAfter(edit(water, null), changed)).toEqual([[coffee], 1.25, 1]);
    const without = dayOf(1.25, 1, [{ id: "tea", liters: 0 }, coffee]);
    expect(drinksAfter(edit(water, "water", 0.5), without)).toEqual([
      [{ ...water, liters: 0.5 }, coffee],
      1.75,
      1,
    ]);
    expect(formDayUpdate(edit(water, null), without)).toBeNull();
  });

  test("sends nothing if the day contains it already", () => {
    expect(formDayUpdate(edit({ ...water, liters: 0.5 }, "water", 0.25), day)).toBeNull();
  });

  test("is included in a later undo of the drink", () => {
    const small = after(day, edit(coffee, "coffee", 0.2));
    const undone = formDayUpdate({ drinkLog: reversedDrink(coffee) }, small);
    expect(undone).toMatchObject({ waterLiters: 1.1, coffeeCups: 0, drinkLog: { liters: -0.2 } });
  });
});

test("an activity is added only once, and no total falls below zero", () => {
  const run = { activityLog: { id: "run", loggedAt: AT } };
  expect(formDayUpdate(run, after({}, run))).toBeNull();
  expect(formDayUpdate({ addedCups: -2 }, dayOf(0, 1))).toEqual({ coffeeCups: 0 });
  const drink = { id: "coffee", liters: 0.5, loggedAt: AT };
  expect(formDayUpdate({ drinkEdit: { drink, to: null } }, dayOf(0.2, 1, [drink]))).toEqual({
    drinks: [],
    waterLiters: 0,
    coffeeCups: 0,
  });
});
