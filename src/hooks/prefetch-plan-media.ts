import { type Query, type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { cacheFoodsAsync } from "@/data/device/food-cache";
import { readKeepWeekOffline } from "@/data/device/keep-week-offline";
import { cacheMediaUrlsAsync } from "@/data/device/media-cache";
import { hydrateOfflinePlans, saveNutritionPlans, saveTrainingRoutines } from "@/data/device/offline-plans";
import { ownedJob } from "@/data/device/owned-job";
import { isDue, warmPrograms } from "@/data/device/programs/warm-up";
import { serially } from "@/data/serially";
import { library } from "@/data/server/endpoints/library";
import { queryKeys } from "@/data/server/query-keys";
import type { Food, NutritionPlan } from "@/domain/nutrition/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { clientOwnedRoutines } from "@/domain/training/active-plan";
import { exerciseThumbnail } from "@/domain/training/exercise-pictures";
import type { Exercise, Routine } from "@/domain/training/records";
import { scopeClientIdParams, scopeUserIdParams } from "./core/user-scope";
import { useCurrentUser } from "./me";
import { useActivePlans } from "./nutrition/plans";
import { listOwnPrograms, PROGRAM_LIST, useOwnWorkouts, WORKOUT_LIST } from "./training/own-plans";
import { programRepository } from "./training/program-repository";

type List<Item> = Reply<readonly Item[]>;

const distinct = <Item>(items: (Item | null | undefined | "")[]): Item[] => [
  ...new Set(items.filter((item): item is Item => Boolean(item))),
];

const rowsOf = (routines: List<Routine>) => asArray(routines).flatMap(({ exercises }) => asArray(exercises));

export const collectNutritionPlanFoods = (plans: List<NutritionPlan>): Food[] =>
  asArray(plans)
    .flatMap(({ meals }) => asArray(meals))
    .flatMap(({ foods }) => asArray(foods))
    .flatMap(({ food }) => (food?.id ? [food] : []));

export const collectNutritionPlanMediaUrls = (plans: List<NutritionPlan>): string[] =>
  distinct(
    collectNutritionPlanFoods(plans).map(({ imageUrl }) =>
      typeof imageUrl === "string" ? imageUrl.trim() : "",
    ),
  );

export const collectTrainingPlanExerciseIds = (routines: List<Routine>): string[] =>
  distinct(rowsOf(routines).map(({ exerciseId, exercise }) => exerciseId ?? exercise?.id)).map(String);

export const collectTrainingPlanMediaUrls = (routines: List<Routine>): string[] =>
  distinct(rowsOf(routines).map(({ exercise }) => exercise && exerciseThumbnail(exercise)));

interface Plans {
  userId: string | undefined;
  plans: NutritionPlan[];
  /** The plans have been fetched: only then does an empty list mean that there are none. */
  areKnown: boolean;
  routines: Routine[];
}

/** Prefetches the exercises that aren't cached yet, in one request. */
async function readExercises(client: QueryClient, ids: string[]): Promise<void> {
  const missing = ids.filter((id) => client.getQueryData(queryKeys.exercise(id)) === undefined);
  if (missing.length === 0) return;
  const found = await library.exercisesByIds(missing).catch(() => null);
  for (const exercise of asArray(found))
    if (exercise.id) client.setQueryData(queryKeys.exercise(exercise.id), { success: true, data: exercise });
}

async function warmOfflinePlans(
  client: QueryClient,
  { userId, plans, areKnown, routines }: Plans,
  isCancelled: () => boolean,
): Promise<void> {
  // After a sign-out nothing more is stored: the next account would find it.
  const { check } = ownedJob();
  if (areKnown || plans.length > 0) await saveNutritionPlans(plans, userId);
  check();
  if (routines.length > 0) await saveTrainingRoutines(routines, userId);
  if (!readKeepWeekOffline() || (plans.length === 0 && routines.length === 0)) return;

  const foods = collectNutritionPlanFoods(plans);
  if (foods.length > 0) cacheFoodsAsync(foods);

  const ids = collectTrainingPlanExerciseIds(routines);
  if (!isCancelled()) await readExercises(client, ids);
  check();
  const pictures = ids.map((id) => {
    const exercise = unwrap(client.getQueryData<Reply<Exercise>>(queryKeys.exercise(id)));
    return exercise && exerciseThumbnail(exercise);
  });
  const urls = distinct([
    ...collectNutritionPlanMediaUrls(plans),
    ...collectTrainingPlanMediaUrls(routines),
    ...pictures,
  ]);
  if (!isCancelled() && urls.length > 0) cacheMediaUrlsAsync(urls);
}

/** Prefetches the client's plans with their foods, exercises and pictures, so that they open offline. */
export function usePrefetchPlanMedia({ enabled = true }: { enabled?: boolean } = {}) {
  const client = useQueryClient();
  const userId = useCurrentUser()?.id;
  const onceADay = { enabled: enabled && (({ state }: Pick<Query, "state">) => isDue(state)) };
  const plansQuery = useActivePlans(undefined, onceADay);
  const routinesQuery = useOwnWorkouts(WORKOUT_LIST, onceADay);

  useEffect(() => {
    if (!enabled || !userId) return;
    const plans = queryKeys.plansActive(scopeClientIdParams(null, userId));
    const routines = queryKeys.routines(scopeUserIdParams(WORKOUT_LIST, userId));
    hydrateOfflinePlans(client, userId, { plans, routines }).catch(() => undefined);
  }, [enabled, client, userId]);

  const { data: plans, isSuccess: areKnown } = plansQuery;
  const { data: routines } = routinesQuery;
  useEffect(() => {
    if (!enabled) return;
    let isStale = false;
    const isCancelled = () => isStale;
    const found = {
      userId,
      plans: asArray(plans),
      areKnown,
      routines: clientOwnedRoutines(asArray(routines), userId),
    };
    // One pass at a time. Of those that wait, only the newest runs.
    serially("plan-warm-up", async () => {
      if (!isStale) await warmOfflinePlans(client, found, isCancelled);
    }).catch(() => undefined);
    const repository = {
      listPrograms: () => listOwnPrograms({ ...PROGRAM_LIST, userId }),
      getProgram: programRepository.getProgram,
    };
    if (userId) void warmPrograms({ queryClient: client, repository, params: PROGRAM_LIST, isCancelled });
    return () => {
      isStale = true;
    };
  }, [enabled, client, userId, plans, areKnown, routines]);

  return { plansQuery, routinesQuery };
}
