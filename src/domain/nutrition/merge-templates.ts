import { resolveMealSlotKey } from "./meal-slots";
import type { FoodRow, MealRow, NutritionForm } from "./plan-form";

// A three-way merge, for a template that was changed here and on another device.

interface Row {
  localId: string;
}

export interface Versions {
  /** The server's version that `form` builds on. */
  base: NutritionForm;
  form: NutritionForm;
}

const isEqual = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

const sameIn = <Kind extends Row>(rows: readonly Kind[], { localId }: Row): Kind | undefined =>
  rows.find((row) => row.localId === localId);

/** Joins each row with its former version, found by its id or else by its content. */
function paired<Kind extends Row>(
  rows: readonly Kind[],
  before: readonly Kind[],
  isSame: (row: Kind, old: Kind) => boolean,
  joined: (row: Kind, old: Kind) => Kind,
): Kind[] {
  const left = before.filter((old) => !sameIn(rows, old));
  return rows.map((row) => {
    const old = sameIn(before, row) ?? left.find((other) => isSame(row, other));
    if (!old) return row;
    if (left.includes(old)) left.splice(left.indexOf(old), 1);
    return joined(row, old);
  });
}

/** The rows of `base`, followed by those that were added to `mine`. */
const allOf = <Kind extends Row>(base: readonly Kind[] = [], mine: readonly Kind[] = []): Kind[] => [
  ...base,
  ...mine.filter((row) => !sameIn(base, row)),
];

const isSameMeal = (one: MealRow, other: MealRow): boolean =>
  one.name === other.name && one.dayType === other.dayType && one.mealTiming === other.mealTiming;

/**
 * The server gives all rows new ids with each save. Here they keep their ids, or a food that is just being chosen or
 * undone wouldn't find its meal.
 */
function withKnownIds(meals: readonly MealRow[], { base, form }: Versions): MealRow[] {
  const before = allOf(base.meals, form.meals);
  // Another device may have renamed all meals in its language.
  const isRenamed = (meal: MealRow, old: MealRow) =>
    meal.dayType === old.dayType &&
    resolveMealSlotKey(meal) === resolveMealSlotKey(old) &&
    !before.some((other) => isSameMeal(meal, other)) &&
    !meals.some((other) => isSameMeal(other, old));
  return paired(
    meals,
    before,
    (meal, old) => isSameMeal(meal, old) || isRenamed(meal, old),
    (meal, old) => ({
      ...meal,
      localId: old.localId,
      foods: paired(
        meal.foods,
        allOf(sameIn(base.meals, old)?.foods, sameIn(form.meals, old)?.foods),
        (food, { foodId }) => food.foodId === foodId,
        (food, { localId }) => ({ ...food, localId }),
      ),
    }),
  );
}

/** The fields of `mine` that differ from `base`. */
const changesIn = <Part extends object>(base: Part | undefined, mine: Part): Partial<Part> =>
  Object.fromEntries(
    Object.entries(mine).filter(([field, value]) => !isEqual(value, base?.[field as keyof Part])),
  ) as Partial<Part>;

/** What was deleted on either side is gone, except for rows that were deleted there and changed here. */
function mergedRows<Kind extends Row>(
  base: readonly Kind[],
  mine: readonly Kind[],
  theirs: readonly Kind[],
  merged: (base: Kind | undefined, mine: Kind, theirs: Kind) => Kind,
): Kind[] {
  const isDeletedHere = (row: Kind) => sameIn(base, row) && !sameIn(mine, row);
  const isOnlyHere = (row: Kind) => !sameIn(theirs, row) && !isEqual(row, sameIn(base, row));
  const rows = theirs.filter((row) => !isDeletedHere(row));
  return [
    ...rows.map((row) => {
      const own = sameIn(mine, row);
      return own ? merged(sameIn(base, row), own, row) : row;
    }),
    ...mine.filter(isOnlyHere),
  ];
}

const mergedFood = (base: FoodRow | undefined, mine: FoodRow, theirs: FoodRow): FoodRow => ({
  ...theirs,
  ...changesIn(base, mine),
});

const mergedMeal = (base: MealRow | undefined, mine: MealRow, theirs: MealRow): MealRow => ({
  ...theirs,
  ...changesIn(base, mine),
  foods: mergedRows(base?.foods ?? [], mine.foods, theirs.foods, mergedFood),
});

/** Re-applies to `read`, a newer version of the server, what was changed here. If both changed a field, this one wins. */
export function rebased(versions: Versions, read: NutritionForm): Versions {
  const { base, form } = versions;
  const theirs = { ...read, meals: withKnownIds(read.meals, versions) };
  if (form === base) return { base: theirs, form: theirs };
  const meals = mergedRows(base.meals, form.meals, theirs.meals, mergedMeal);
  return { base: theirs, form: { ...theirs, ...changesIn(base, form), meals } };
}
