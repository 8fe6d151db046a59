import { numberOrZero, roundTo } from "../numbers";
import { readActivitiesFromNotes } from "./activities";
import { countsFromLifestyle } from "./day-counts";
import {
  cupsOfDrink,
  type DrinkEntryRow,
  drinkEntryRows,
  hydrationDrink,
  hydrationLiters,
  readDrinksFromNotes,
} from "./drinks";
import type { DailyLogUpsert, DrinkEntry, LifestyleMetrics } from "./records";

// A day's water and cups are totals, and a changed drink goes with the whole list. Whoever formed these from what a
// screen showed would wipe out what was logged meanwhile. So a change says only which drink it means, and becomes the
// new totals on the day as it was read last.

/** A drink as it is from now on. */
export interface DrinkAmount {
  id: string;
  liters: number;
  option?: string | null;
}

export interface DrinkEdit {
  /** The drink as it was logged. */
  drink: DrinkEntry;
  /** Null removes it. */
  to: DrinkAmount | null;
}

/** New values of a day; of its drinks only what changes. `formDayUpdate` adds the totals. */
export interface DayChange extends DailyLogUpsert {
  drinkEdit?: DrinkEdit;
  /** Cups of coffee to add to the day's. */
  addedCups?: number;
  /** What the phone's health platform had counted: a day without logged water goes on from there. */
  healthLiters?: number;
}

type Day = LifestyleMetrics | null | undefined;

/** A new drink. Its caffeine counts once, whatever its size. */
export function newDrink({ id, liters, option }: DrinkAmount, loggedAt: string): DrinkEntry {
  const drink = hydrationDrink(id);
  const kept = drink.options?.find((one) => one === option);
  const cups = drink.caffeineCups;
  return { id: drink.id, liters, loggedAt, ...(kept && { option: kept }), ...(cups > 0 && { cups }) };
}

/** The entry that takes a drink back. */
export const takenBack = ({ cups, ...drink }: DrinkEntry): DrinkEntry => ({
  ...drink,
  liters: -numberOrZero(drink.liters),
  ...(cups && { cups: -numberOrZero(cups) }),
});

const withCups = (day: Day, cups: number): number =>
  Math.max(0, roundTo(countsFromLifestyle(day).coffee + cups, 2));

/** The drink as the day holds it by now; others may have changed it since. */
function findDrink(rows: readonly DrinkEntryRow[], { loggedAt, ...drink }: DrinkEntry) {
  const { id } = hydrationDrink(drink.id);
  const isSame = (row: DrinkEntryRow) => row.id === id && row.liters === numberOrZero(drink.liters);
  const atThatTime = rows.filter((row) => row.loggedAt === (loggedAt ?? null));
  return atThatTime.find(isSame) ?? (loggedAt ? atThatTime[0] : undefined);
}

function formAddition(drinkLog: DrinkEntry, day: Day, healthLiters = 0): DailyLogUpsert | null {
  const { loggedAt, liters } = drinkLog;
  const hasArrived = readDrinksFromNotes(day?.notes).some(
    (one) => loggedAt && one?.loggedAt === loggedAt && one.liters === liters,
  );
  if (hasArrived) return null;
  const cups = numberOrZero(drinkLog.cups);
  return {
    drinkLog,
    waterLiters: Math.max(0, roundTo(hydrationLiters(day, healthLiters) + numberOrZero(liters), 2)),
    ...(cups && { coffeeCups: withCups(day, cups) }),
  };
}

/** Less than any drink: what is left over by rounding the totals. */
const ROUNDED_LITERS = 0.05;

/**
 * The day's water after a drink has gone. With the last one nothing is logged any more, so what the health platform has
 * counted counts by itself again, and goes on rising. A larger rest was logged without a drink, and stays.
 */
const litersLeft = (liters: number, hasDrinks: boolean, healthLiters = 0): number =>
  !hasDrinks && liters < healthLiters + ROUNDED_LITERS ? 0 : Math.max(0, liters);

function formUndo(undo: DrinkEntry, day: Day, healthLiters?: number): DailyLogUpsert | null {
  const drinks = readDrinksFromNotes(day?.notes);
  const rows = drinkEntryRows(day?.notes);
  const row = findDrink(rows, takenBack(undo));
  const drink = row && drinks[row.index];
  // Taken back already, or removed from the list since.
  if (!drink) return null;
  const cups = cupsOfDrink(drink);
  return {
    drinkLog: takenBack({ ...drink, cups }),
    // Logging has rounded halves up: this rounds them down, so that the total is the old one again.
    waterLiters: litersLeft(-roundTo(row.liters - hydrationLiters(day), 2), rows.length > 1, healthLiters),
    ...(cups && { coffeeCups: withCups(day, -cups) }),
  };
}

const placeByTime = (drinks: readonly DrinkEntry[], { loggedAt }: DrinkEntry): number => {
  const next = drinks.findIndex((one) => loggedAt && one?.loggedAt && one.loggedAt > loggedAt);
  return next < 0 ? drinks.length : next;
};

function changedDrink(drink: DrinkEntry, { id, liters, option }: DrinkAmount): DrinkEntry {
  const { option: _, cups, ...rest } = drink;
  const isAsMuch = hydrationDrink(drink.id).id === id && numberOrZero(drink.liters) === liters;
  return {
    ...rest,
    id,
    liters,
    ...(option && { option }),
    // Another amount counts by its caffeine.
    ...(isAsMuch && cups !== undefined && { cups }),
  };
}

function formEdit({ drink, to }: DrinkEdit, day: Day, healthLiters?: number): DailyLogUpsert | null {
  const drinks = readDrinksFromNotes(day?.notes);
  const rows = drinkEntryRows(day?.notes);
  const row = findDrink(rows, drink) ?? (to && findDrink(rows, { ...drink, id: to.id, liters: to.liters }));
  const stored = row && drinks[row.index];
  const isAsWanted = to
    ? row?.id === to.id && row.liters === to.liters && row.option === (to.option ?? null)
    : !row;
  if (isAsWanted) return null;

  // One that is gone by now is put back as edited.
  const changed = to && changedDrink(stored ?? drink, to);
  const at = row?.index ?? placeByTime(drinks, drink);
  const liters = (to?.liters ?? 0) - (row?.liters ?? 0);
  const cups = (changed ? cupsOfDrink(changed) : 0) - (stored ? cupsOfDrink(stored) : 0);
  return {
    drinks: [...drinks.slice(0, at), ...(changed ? [changed] : []), ...drinks.slice(stored ? at + 1 : at)],
    waterLiters: litersLeft(
      roundTo(hydrationLiters(day, healthLiters) + liters, 3),
      to !== null || rows.length > 1,
      healthLiters,
    ),
    coffeeCups: withCups(day, cups),
  };
}

function formDrinks({ drinkLog, drinkEdit, healthLiters }: DayChange, day: Day): DailyLogUpsert | null {
  if (drinkEdit) return formEdit(drinkEdit, day, healthLiters);
  if (!drinkLog) return {};
  return numberOrZero(drinkLog.liters) < 0
    ? formUndo(drinkLog, day, healthLiters)
    : formAddition(drinkLog, day, healthLiters);
}

const holdsActivity = ({ activityLog }: DayChange, day: Day): boolean =>
  Boolean(activityLog?.loggedAt) &&
  readActivitiesFromNotes(day?.notes).some((one) => one?.loggedAt === activityLog?.loggedAt);

/** What a change makes of a day as it is by now; null if the day holds it already. */
export function formDayUpdate(change: DayChange, day: Day): DailyLogUpsert | null {
  const { drinkEdit: _edit, addedCups, healthLiters: _health, ...update } = change;
  const drinks = formDrinks(change, day);
  if (!drinks || holdsActivity(change, day)) return null;
  return { ...update, ...drinks, ...(addedCups && { coffeeCups: withCups(day, addedCups) }) };
}
