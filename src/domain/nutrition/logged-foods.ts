import type { DailyLog } from "../day/records";
import { numberOrNull } from "../numbers";
import { asArray } from "../replies";
import { mergeFoodLists } from "./food-lists";
import type { Food, LoggedFood } from "./records";

const MOST_DRAWN = 40;

/** Until the server has answered, a log knows of its food only the name. */
const libraryFood = ({ foodId, food }: LoggedFood): Food[] => {
  const id = foodId || food?.id;
  return id && food && numberOrNull(food.calories) !== null ? [{ ...food, id }] : [];
};

const latestFirst = <Item>(items: readonly Item[] | null | undefined): Item[] =>
  [...asArray(items)].reverse();

/** The foods that were logged last, each once, the latest first. So come the days, but not what was eaten on them. */
export const foodsLoggedLast = (days: readonly DailyLog[]): Food[] =>
  mergeFoodLists(
    days
      .flatMap(({ mealLogs }) => latestFirst(mealLogs))
      .flatMap(({ foods }) => latestFirst(foods).flatMap(libraryFood)),
  ).slice(0, MOST_DRAWN);
