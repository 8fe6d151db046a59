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

// An update of a day replaces its totals of water and coffee, and a changed drink replaces the whole list. Computed
// from what a screen shows, it would overwrite what was logged meanwhile. So a change names only its drink, and
// `formDayUpdate` computes the new values from the day as it was fetched last.

/** The new values of a drink. */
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
  /** The water counted by the phone's health platform, from which a day without logged water continues. */
  healthLiters?: number;
}

type Day = LifestyleMetrics | null | undefined;

/** A new drink. Its caffeine doesn't depend on its size. */
export function newDrink({ id, liters, option }: DrinkAmount, loggedAt: string): DrinkEntry {
  const drink = hydrationDrink(id);
  const kept = drink.options?.find((one) => one === option);
  const cups = drink.caffeineCups;
  return { id: drink.id, liters, loggedAt, ...(kept && { option: kept }), ...(cups > 0 && { cups }) };
}

/** The negative entry that undoes a drink. */
export const reversedDrink = ({ cups, ...drink }: DrinkEntry): DrinkEntry => ({
  ...drink,
  liters: -numberOrZero(drink.liters),
  ...(cups && { cups: -numberOrZero(cups) }),
});

const withCups = (day: Day, cups: number): number =>
  Math.max(0, roundTo(countsFromLifestyle(day).coffee + cups, 2));

/** The drink in the current list, found by its time even if it was edited since. */
function findDrink(rows: readonly DrinkEntryRow[], { loggedAt, ...drink }: DrinkEntry) {
  const { id } = hydrationDrink(drink.id);
  const isSame = (row: DrinkEntryRow) => row.id === id && row.liters === numberOrZero(drink.liters);
  const atThatTime = rows.filter((row) => row.loggedAt === (loggedAt ?? null));
  return atThatTime.find(isSame) ?? (loggedAt ? atThatTime[0] : undefined);
}

function formAddition(drinkLog: DrinkEntry, day: Day, healthLiters = 0): DailyLogUpsert | null {
  const { loggedAt, liters } = drinkLog;
  // The amount isn't compared, since the drink may have been edited meanwhile.
  const hasArrived = readDrinksFromNotes(day?.notes).some((one) => loggedAt && one?.loggedAt === loggedAt);
  if (hasArrived) return null;
  const cups = numberOrZero(drinkLog.cups);
  return {
    drinkLog,
    waterLiters: Math.max(0, roundTo(hydrationLiters(day, healthLiters) + numberOrZero(liters), 2)),
    ...(cups && { coffeeCups: withCups(day, cups) }),
  };
}

/** Tolerance for rounded totals, smaller than any drink. */
const ROUNDED_LITERS = 0.05;

/**
 * The day's water after a drink was removed. Once no drink is left, 0 lets the health platform's growing count show
 * again. A larger remainder was logged without a drink, and stays.
 */
const litersLeft = (liters: number, hasDrinks: boolean, healthLiters = 0): number =>
  !hasDrinks && liters < healthLiters + ROUNDED_LITERS ? 0 : Math.max(0, liters);

function formUndo(undo: DrinkEntry, day: Day, healthLiters?: number): DailyLogUpsert | null {
  const drinks = readDrinksFromNotes(day?.notes);
  const rows = drinkEntryRows(day?.notes);
  const row = findDrink(rows, reversedDrink(undo));
  const drink = row && drinks[row.index];
  // Undone already, or removed from the list since.
  if (!drink) return null;
  const cups = cupsOfDrink(drink);
  return {
    drinkLog: reversedDrink({ ...drink, cups }),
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
    // For another drink or amount, `cupsOfDrink` computes the cups.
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

  // A drink that was removed meanwhile is restored as edited.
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

/** The update that applies a change to the current day; null if the day contains it already. */
export function formDayUpdate(change: DayChange, day: Day): DailyLogUpsert | null {
  const { drinkEdit: _edit, addedCups, healthLiters: _health, ...update } = change;
  const drinks = formDrinks(change, day);
  if (!drinks || holdsActivity(change, day)) return null;
  return { ...update, ...drinks, ...(addedCups && { coffeeCups: withCups(day, addedCups) }) };
}
