import type { DailyLog } from "../day/records";
import { numberBlankAsZero } from "../numbers";
import { asArray } from "../replies";
import { mergeFoodLists } from "./food-lists";
import type { Food, LoggedFood } from "./records";

const MOST_DRAWN = 40;

/** Before the server has responded, a log has only the name of its food, and is left out. */
const libraryFood = ({ foodId, food }: LoggedFood): Food[] => {
  const id = foodId || food?.id;
  return id && food && numberBlankAsZero(food.calories) !== null ? [{ ...food, id }] : [];
};

const latestFirst = <Item>(items: readonly Item[] | null | undefined): Item[] =>
  [...asArray(items)].reverse();

/**
 * The foods logged last, without duplicates, the latest first. Expects the days in that order, but their meals oldest
 * first.
 */
export const foodsLoggedLast = (days: readonly DailyLog[]): Food[] =>
  mergeFoodLists(
    days
      .flatMap(({ mealLogs }) => latestFirst(mealLogs))
      .flatMap(({ foods }) => latestFirst(foods).flatMap(libraryFood)),
  ).slice(0, MOST_DRAWN);
