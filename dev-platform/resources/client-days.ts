import { z } from "zod";
import { CYCLE_HISTORY_DAYS, cycleStatusOn } from "@/day/period-days";
import { DAY_METRIC_IDS, normalizeDayMetricPreferences } from "@/domain/day/day-metrics";
import { buildDayMetricValues } from "@/domain/health/day-values";
import { activeMealPlanFrom } from "@/domain/nutrition/day-targets";
import { isSameSlot, resolveMealSlotKey } from "@/domain/nutrition/meal-slots";
import { logsBesidePlan, type PlannedMealEntry, plannedMealEntries } from "@/domain/nutrition/planned-meals";
import type { ClientToday } from "@/domain/staff/records";
import { createAccess } from "../access";
import { bodyOf, type Platform, queryOf, type Request, wrapped } from "../app";
import { assignmentsOf } from "../assignments";
import { daysOf, type StoredMeal, storedDay } from "../days";
import { metricPreferencesOf, shownHealthDay } from "../health";
import { notify } from "../notify";
import { activePlansOf } from "../nutrition-plans";
import { peopleOf } from "../people";
import { day } from "../shapes";
import type { Store } from "../store";
import { dayOf, todayOf } from "../today";
import { workoutsOf } from "../workouts";
import { measurementsOf } from "./measurements";
import { adherenceOf, intakesOf, profilesOf } from "./nutrition";
import { appointmentsOf } from "./sessions";
import { planSupplementsOf } from "./supplements";

const goalSchema = z.object({ targetSteps: z.number().int().min(1).max(100_000).nullable() });

const average = (shares: readonly number[]) =>
  shares.length > 0
    ? Math.round((shares.reduce((sum, share) => sum + Math.min(1, share), 0) / shares.length) * 100)
    : null;

/** A client's day as their coach sees it, and the steps that the coach asks for. */
export function registerClientDays({ api, store }: Platform): void {
  const { readingOf, subjectOf } = createAccess({ store });
  const dateOf = (c: Request) => queryOf(c, z.object({ date: day.optional() })).date ?? todayOf(c);

  /** Workouts on the caller's local day: for an early one it may still be the day before in UTC. */
  const workoutsOn = (c: Request, store: Store, clientId: string, date: string) =>
    workoutsOf(store, clientId).filter(({ workoutDate }) => dayOf(c, new Date(workoutDate)) === date);

  /** What isn't shared with the coach doesn't leave the server. */
  const sharedBy = (store: Store, clientId: string) =>
    normalizeDayMetricPreferences(metricPreferencesOf(store).get(clientId)).sharedWithCoach;

  /** For each meal planned that day, as on the client's own card, whether anything of it was eaten. */
  const plannedMealsOf = (
    store: Store,
    clientId: string,
    date: string,
    mealLogs: readonly StoredMeal[],
  ): boolean[] => {
    const entries = plannedMealEntries({
      meals: activeMealPlanFrom(activePlansOf(store, clientId))?.meals,
      isoDate: date,
      adherenceRow: adherenceOf(store).get(`${clientId}:${date}`),
      mealLogs,
      includeEmptyMeals: true,
    });
    const beside = logsBesidePlan(entries, mealLogs).map(resolveMealSlotKey);
    const isBegun = ({ itemCount, eatenCount, mealKey }: PlannedMealEntry) =>
      itemCount > 0 ? eatenCount > 0 : beside.some((slot) => isSameSlot(slot, mealKey));
    return entries.filter(({ isUnplanned }) => !isUnplanned).map(isBegun);
  };

  const todayFor = (c: Request, store: Store, clientId: string, date: string): ClientToday => {
    const coachId = peopleOf(store).get(clientId)?.coachId;
    const coaching = assignmentsOf(store).find((one) => one.clientId === clientId && one.coachId === coachId);
    const logs = storedDay(store, clientId, date)?.mealLogs.filter((one) => one.mealTiming !== "drink") ?? [];
    const plannedMeals = plannedMealsOf(store, clientId, date, logs);
    // Each food that is ticked off is a log of its own.
    const loggedMeals = new Set(logs.map(({ mealTiming }) => mealTiming)).size;
    const meals = {
      logged: plannedMeals.length > 0 ? plannedMeals.filter(Boolean).length : loggedMeals,
      planned: plannedMeals.length,
    };
    const workouts = workoutsOn(c, store, clientId, date);
    const workout = {
      hasLog: workouts.length > 0,
      isCompleted: workouts.some(({ isCompleted }) => isCompleted),
    };
    const taken = intakesOf(store).filter((one) => one.clientId === clientId && one.takenAt.startsWith(date));
    const takenIds = [...new Set(taken.map(({ supplementId }) => supplementId))];
    const plannedIds = planSupplementsOf(store)
      .filter((one) => one.clientId === clientId)
      .map(({ supplementId }) => supplementId);
    const supplements = {
      taken: takenIds.filter((id) => plannedIds.length === 0 || plannedIds.includes(id)).length,
      planned: plannedIds.length,
    };
    const shared = sharedBy(store, clientId);
    const weightKg = measurementsOf(store, clientId).find((one) => one.date === date && one.weight)?.weight;
    const steps = shownHealthDay(store, clientId, date).steps;
    const next = appointmentsOf(store)
      .filter(
        (one) =>
          one.clientId === clientId &&
          one.coachId === coachId &&
          one.sessionType === "follow_up" &&
          one.status !== "cancelled" &&
          Date.parse(one.scheduledAt) > Date.now(),
      )
      .sort((a, b) => a.scheduledAt.localeCompare(b.scheduledAt))[0];
    return {
      percentDone: average([
        ...(meals.planned > 0 ? [meals.logged / meals.planned] : []),
        ...(supplements.planned > 0 ? [supplements.taken / supplements.planned] : []),
        ...(workout.hasLog ? [workout.isCompleted ? 1 : 0.5] : []),
      ]),
      clientSince: coaching?.createdAt ?? null,
      nextSession: next ? { id: next.id, scheduledAt: next.scheduledAt } : null,
      meals,
      workout,
      supplements,
      weightKg: shared.includes("weight") ? (weightKg ?? null) : null,
      steps: shared.includes("steps") ? (steps ?? null) : null,
      isActiveToday: workout.hasLog || loggedMeals > 0 || taken.length > 0,
    };
  };

  api.get("/coach/clients/:id/today", (c) =>
    c.json(wrapped(todayFor(c, ...readingOf(c, c.req.param("id")), dateOf(c)))),
  );

  api.get("/coach/clients/:id/day-metrics", (c) => {
    const [store, clientId] = readingOf(c, c.req.param("id"));
    const date = dateOf(c);
    const shared = sharedBy(store, clientId);
    const measurements = measurementsOf(store, clientId);
    const latest = (metric: "weight" | "bodyFat") =>
      shared.includes(metric) ? measurements.find((one) => one[metric]) : undefined;
    const [weighed, fat] = [latest("weight"), latest("bodyFat")];
    const health = shownHealthDay(store, clientId, date);
    const lifestyle = storedDay(store, clientId, date)?.lifestyleMetrics;
    const history = daysOf(store, clientId).filter(({ logDate }) => logDate.slice(0, 10) <= date);
    const values = buildDayMetricValues({
      healthDay: health,
      lifestyle,
      latestWeightKg: weighed?.weight,
      latestWeightDate: weighed?.date,
      latestBodyFatPercent: fat?.bodyFat,
      latestBodyFatDate: fat?.date,
      completedWorkouts: workoutsOn(c, store, clientId, date).filter(({ isCompleted }) => isCompleted),
      cycleStatus: shared.includes("cycle")
        ? cycleStatusOn({ isoDate: date, lifestyle, health }, history.slice(0, CYCLE_HISTORY_DAYS))
        : null,
      todayIso: date,
    });
    const hidden = DAY_METRIC_IDS.filter((id) => !shared.includes(id)).map((id) => [id, null]);
    return c.json(wrapped({ shared, values: { ...values, ...Object.fromEntries(hidden) } }));
  });

  const goalOf = (store: Store, clientId: string) => profilesOf(store).get(clientId)?.targetSteps ?? null;

  api.get("/coach/clients/:id/steps-goal", (c) =>
    c.json(wrapped({ targetSteps: goalOf(...readingOf(c, c.req.param("id"))) })),
  );

  api.put("/coach/clients/:id/steps-goal", async (c) => {
    const id = subjectOf(c, c.req.param("id"));
    const goal = await bodyOf(c, goalSchema);
    profilesOf(store).put({ ...profilesOf(store).get(id), id, ...goal });
    notify(store, id, {
      type: "client_steps_goal_updated",
      title: "New steps goal",
      body: goal.targetSteps ? `${goal.targetSteps} steps a day.` : "There is no goal any more.",
    });
    return c.json(wrapped(goal));
  });
}
