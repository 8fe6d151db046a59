import type { TextKey, Translate } from "@/i18n/translate";
import { mondayFirstIndex, parseDayKey } from "../dates";
import { collatorFor } from "../formatters";
import { roundTo } from "../numbers";
import { asArray, type Reply, unwrap } from "../replies";
import {
  type FoodAmount,
  formatAmountLabel,
  pieceLabelKey,
  piecesIn,
  resolveStoredFoodAmount,
  roundAmountForUnit,
  type ScaledMacros,
  scaleFoodMacros,
} from "./food-amounts";
import { loggedFoodAmount, mealLogFoodMacros } from "./macros";
import { isSnackSlot, MEAL_SLOT_KEYS, type MealSlotKey, resolveMealSlotKey } from "./meal-slots";
import { WEEK_DAY_TYPES } from "./plan-week";
import type {
  AdherenceDay,
  AdherenceRecord,
  Food,
  LoggedFood,
  Macros,
  PlanMeal,
  PlanMealFood,
  WeekDayType,
} from "./records";

type Maybe<T> = T | null | undefined;

/** The weekday of a calendar day, as plans name it. */
export function dayTypeFromIso(day: string): WeekDayType {
  const noon = new Date(`${parseDayKey(day)}T12:00:00`);
  return WEEK_DAY_TYPES[mondayFirstIndex(noon)] ?? "monday";
}

export const inferPlanMealKey = (meal: Maybe<PlanMeal>): MealSlotKey => resolveMealSlotKey(meal);

export function sortPlanMealsBySlot<Meal extends PlanMeal>(meals: Maybe<readonly Meal[]>): Meal[] {
  const { compare } = collatorFor("en");
  return asArray(meals)
    .map((meal) => ({ meal, place: MEAL_SLOT_KEYS.indexOf(inferPlanMealKey(meal)) }))
    .sort(
      (one, other) =>
        one.place - other.place || compare(one.meal?.mealTiming || "", other.meal?.mealTiming || ""),
    )
    .map(({ meal }) => meal);
}

const SLOT_LABELS = new Map<string, TextKey>([
  ["breakfast", "app.searchSheet.timings.breakfast"],
  ["lunch", "app.searchSheet.timings.lunch"],
  ["dinner", "app.searchSheet.timings.dinner"],
]);

export function planMealSlotLabel(slot: Maybe<string>, t: Translate): string {
  const key = slot || "snack";
  const number = /^meal(\d+)$/.exec(key)?.[1];
  if (number) return t("app.searchSheet.timings.mealNumber", { number });
  const label = SLOT_LABELS.get(key);
  if (label) return t(label);
  if (!isSnackSlot(key)) return key;
  const which = key.slice("snack".length);
  return `${t("app.searchSheet.timings.snack")}${which && ` ${which}`}`;
}

/** Names that are shown instead of the slot's, in all languages in which they may be stored. */
const OWN_NAMES = {
  preWorkout: ["pre-workout", "vor dem training", "قبل التمرين"],
  postWorkout: ["post-workout", "nach dem training", "بعد التمرين"],
  suhoor: ["suhoor", "suhur", "السحور"],
  iftar: ["iftar", "الإفطار"],
} as const;
const OWN_NAME_IDS = Object.keys(OWN_NAMES) as (keyof typeof OWN_NAMES)[];

/** Which of `OWN_NAMES` a meal has. It isn't a snack then, even if it is in a snack slot. */
export function ownNameOf(meal: Maybe<PlanMeal>): keyof typeof OWN_NAMES | undefined {
  const name = String(meal?.name ?? "")
    .trim()
    .toLowerCase();
  return OWN_NAME_IDS.find((id) => OWN_NAMES[id].some((written) => written === name));
}

/** A planned meal's name for the client: one of `OWN_NAMES`, else that of its slot. */
export function planMealLabel(meal: Maybe<PlanMeal>, t: Translate): string {
  const own = ownNameOf(meal);
  return own ? t(`coach.nutrition.editor.mealTypes.${own}`) : planMealSlotLabel(inferPlanMealKey(meal), t);
}

export const resolvePlanFoodAmount = (planned: Maybe<PlanMealFood>): FoodAmount =>
  resolveStoredFoodAmount(planned, planned?.food);

export function planFoodMacros(planned: Maybe<PlanMealFood>): ScaledMacros {
  const { quantity, unit } = resolvePlanFoodAmount(planned);
  return scaleFoodMacros(planned?.food, quantity, unit);
}

function amountLine(amount: FoodAmount, food: Maybe<Food>, t: Translate): string {
  if (amount.quantity === 0) return "";
  const pieces = piecesIn(amount.quantity, amount.unit, food);
  const { quantity, unit }: FoodAmount = pieces > 0 ? { quantity: pieces, unit: "pcs" } : amount;
  const word = unit === "pcs" ? pieceLabelKey(food) : unit;
  return formatAmountLabel(roundAmountForUnit(quantity, unit), unit, t(`coach.nutrition.units.${word}`));
}

export const formatPlanFoodAmount = (planned: Maybe<PlanMealFood>, t: Translate): string =>
  amountLine(resolvePlanFoodAmount(planned), planned?.food, t);

function detailLine(amount: string, { calories }: Macros, t: Translate): string {
  const energy = `${roundTo(calories)} ${t("foodSearch.kcal")}`;
  return amount ? `${amount} · ${energy}` : energy;
}

export const formatPlanFoodDetail = (planned: Maybe<PlanMealFood>, t: Translate): string =>
  detailLine(formatPlanFoodAmount(planned, t), planFoodMacros(planned), t);

/** What was eaten of a planned food, calculated like the day's totals. */
export function formatEatenFoodDetail(
  planned: Maybe<PlanMealFood>,
  logged: LoggedFood,
  t: Translate,
): string {
  // Before the server has responded, the log has only the name of its food.
  const food = { ...planned?.food, ...logged.food };
  return detailLine(amountLine(loggedFoodAmount(logged), food, t), mealLogFoodMacros(logged), t);
}

export const adherenceRecordsFromRow = (row: Reply<AdherenceDay>): AdherenceRecord[] =>
  asArray(unwrap(row)?.records);

export const adherenceRecordByPlanFoodId = (row: Reply<AdherenceDay>): Map<string, AdherenceRecord> =>
  new Map(adherenceRecordsFromRow(row).map((record) => [record?.planMealFoodId, record]));

export const withoutAdherenceRecord = (
  records: Maybe<readonly AdherenceRecord[]>,
  planMealFoodId: string,
): AdherenceRecord[] => asArray(records).filter((record) => record?.planMealFoodId !== planMealFoodId);

/** The day's records with this food's outcome at the end. */
export const upsertAdherenceRecord = (
  records: Maybe<readonly AdherenceRecord[]>,
  planMealFoodId: string,
  { status, mealLogId }: Omit<AdherenceRecord, "planMealFoodId">,
): AdherenceRecord[] => [
  ...withoutAdherenceRecord(records, planMealFoodId),
  { planMealFoodId, status, mealLogId: mealLogId ?? null },
];
