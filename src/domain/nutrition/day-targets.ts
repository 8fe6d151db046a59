import { parseTimestamp, toIsoDate } from "../dates";
import { numberOrZero } from "../numbers";
import { asArray, type Reply, unwrap } from "../replies";
import { resolveNutritionTargets, roundedMacros, sumMacros } from "./macros";
import { isSnackSlot, resolveMealSlotKey } from "./meal-slots";
import { dayTypeFromIso, ownNameOf, planFoodMacros } from "./plan-meals";
import { dayTargets, mealsForDay, mealTargetMacros } from "./plan-week";
import type { MacroFields, Macros, MealLog, NutritionPlan, NutritionProfile, PlanMeal } from "./records";

/** The macros of all foods planned for a day. */
export const plannedTotalsForDay = (meals: readonly PlanMeal[] | null | undefined, isoDate: string): Macros =>
  sumMacros(
    mealsForDay(meals, dayTypeFromIso(isoDate)).flatMap((meal) => asArray(meal?.foods).map(planFoodMacros)),
  );

/** Whether a coach made the plan, be it a former one; a client's own plan has the client's id as `coachId`. */
export const isCoachsPlan = (plan: NutritionPlan | null | undefined): boolean =>
  Boolean(plan?.coachId) && plan?.coachId !== plan?.clientId;

const hasFood = (meal: PlanMeal): boolean => asArray(meal?.foods).length > 0;

/** Suhoor and iftar are no snacks, even if their time makes them one. */
const isOfFasting = (meal: PlanMeal): boolean => ["suhoor", "iftar"].includes(ownNameOf(meal) ?? "");

/** An empty meal that still has to be planned. Snacks often stay empty on purpose, and so do meals before a workout. */
const isGap = (meal: PlanMeal): boolean =>
  !hasFood(meal) && (!isSnackSlot(resolveMealSlotKey(meal)) || isOfFasting(meal));

/**
 * A client without a coach plans a day bit by bit. While a meal is empty, the sum of the others is no target: with only
 * lunch planned, breakfast would already exceed it.
 */
const isStillBeingPlanned = (plan: NutritionPlan | null | undefined, isoDate: string): boolean =>
  Boolean(plan?.clientId) &&
  !isCoachsPlan(plan) &&
  mealsForDay(plan?.meals, dayTypeFromIso(isoDate)).some(isGap);

/** A meal that the coach has set a target for and not filled yet. */
const isYetToBeFilled = (meal: PlanMeal): boolean => isGap(meal) && mealTargetMacros(meal).calories > 0;

export interface DayTargets {
  targets: Macros;
  isFromPlan: boolean;
}

/**
 * A client's targets for a day: the totals of the planned foods once these have any energy, even if another total is 0;
 * else the profile's targets. While the coach is still filling the day, the targets of its meals count, as on the
 * coach's own page.
 */
export function targetsForDay({
  plan,
  profile,
  isoDate,
}: {
  plan: NutritionPlan | null | undefined;
  profile: Reply<NutritionProfile>;
  isoDate: string;
}): DayTargets {
  const planned = plannedTotalsForDay(plan?.meals, isoDate);
  if (planned.calories <= 0 || isStillBeingPlanned(plan, isoDate))
    return { targets: resolveNutritionTargets(profile), isFromPlan: false };
  const dayType = dayTypeFromIso(isoDate);
  const isUnfinished = isCoachsPlan(plan) && mealsForDay(plan?.meals, dayType).some(isYetToBeFilled);
  return { targets: isUnfinished ? dayTargets(plan?.meals, dayType) : planned, isFromPlan: true };
}

/** The targets of a day in whole numbers; null while neither plan nor profile holds any. */
export function knownTargetsForDay(day: Parameters<typeof targetsForDay>[0]): Macros | null {
  const { targets, isFromPlan } = targetsForDay(day);
  if (!isFromPlan && numberOrZero(unwrap(day.profile)?.targetCalories) <= 0) return null;
  return roundedMacros(targets);
}

/** The queries behind a day's food and its target, by the names that the tabs give them. */
const SOURCES = ["log", "profile", "plans"];

/**
 * Whether the eaten food can be shown beside its target. If only the day's log is missing, meals logged on this phone
 * since are enough: the sum isn't a made-up 0 then.
 */
export function areDayFiguresKnown(
  unread: readonly string[],
  mealLogs: readonly MealLog[],
  day: Parameters<typeof targetsForDay>[0],
): boolean {
  const missing = unread.filter((name) => SOURCES.includes(name));
  if (missing.length === 0) return true;
  return missing.join() === "log" && mealLogs.length > 0 && knownTargetsForDay(day) !== null;
}

type PlansReply = readonly NutritionPlan[] | { data?: readonly NutritionPlan[] | null } | null | undefined;

const plansToFollow = (reply: PlansReply): NutritionPlan[] =>
  asArray(reply).filter((plan) => plan?.status === "active" && asArray(plan.meals).length > 0);

/** Whether a plan has food on at least one day. An empty plan gives way to a newer one at once. */
export const isPlanFilled = ({ meals }: NutritionPlan): boolean => asArray(meals).some(hasFood);

/** The first plan with any food, else the first: while a coach fills a new plan, the previous one stays valid. */
const followedOf = (plans: readonly NutritionPlan[]): NutritionPlan | null =>
  plans.find(isPlanFilled) ?? plans[0] ?? null;

/** The plan that a client follows, of the active ones that have meals. */
export const activeMealPlanFrom = (reply: PlansReply): NutritionPlan | null =>
  followedOf(plansToFollow(reply));

/** The plan that a client followed on a past day. Plans that began later don't count, unless there is no other. */
export function pastMealPlanFrom(reply: PlansReply, isoDate: string): NutritionPlan | null {
  const hasBegun = ({ startDate }: NutritionPlan) => {
    const start = parseTimestamp(startDate);
    return !start || toIsoDate(start) <= isoDate;
  };
  return followedOf(plansToFollow(reply).filter(hasBegun)) ?? activeMealPlanFrom(reply);
}

const GOAL_MACROS = ["protein", "carbs", "fat"] as const;
export type GoalMacro = (typeof GOAL_MACROS)[number];

/** The macros whose target is reached for the first time by the added amount. */
export const crossedGoals = ({
  eaten,
  targets,
  added,
  celebrated,
}: {
  eaten: Macros;
  targets: Macros;
  added: MacroFields;
  celebrated: ReadonlySet<GoalMacro>;
}): GoalMacro[] =>
  GOAL_MACROS.filter((macro) => {
    const target = numberOrZero(targets[macro]);
    const before = numberOrZero(eaten[macro]);
    const after = before + numberOrZero(added[macro]);
    return target > 0 && !celebrated.has(macro) && before < target && after >= target;
  });
