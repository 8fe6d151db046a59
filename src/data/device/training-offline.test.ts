import { QueryClient } from "@tanstack/react-query";
import type { DraftExercise } from "@/domain/training/session";
import { queryKeys } from "../server/query-keys";
import { writeLocalDataOwner } from "./data-owner";
import {
  clearPlanOfflineCache,
  hydrateOfflinePlans,
  saveNutritionPlans,
  saveTrainingRoutines,
} from "./offline-plans";
import { warmPrograms } from "./programs/warm-up";
import {
  readActiveTrainingDay,
  readActiveTrainingPlanId,
  writeActiveTrainingDay,
  writeActiveTrainingPlanId,
} from "./training-choices";
import {
  clearWorkoutDraftsOf,
  listDraftRoutineIds,
  loadWorkoutDraft,
  saveWorkoutDraft,
} from "./workout-drafts";

const dateIso = "2026-05-01";
const exercises = [{ key: "squat" } as DraftExercise];
const save = (place: { clientId?: string; routineId?: string; dateIso?: string }, done = exercises) =>
  saveWorkoutDraft({ dateIso, ...place, draft: { exercises: done, startedAt: 1 } });

test("stored plans fill their owner's empty query cache as stale data, and nobody else's", async () => {
  await saveNutritionPlans([{ id: "diet" }], "ann");
  await saveTrainingRoutines([{ id: "legs" }], "ann");
  const client = new QueryClient();
  const keys = { plans: queryKeys.plansActive(), routines: queryKeys.routines() };
  await hydrateOfflinePlans(client, "ben", keys);
  expect(client.getQueryCache().getAll()).toEqual([]);

  client.setQueryData(keys.routines, { data: [] });
  await hydrateOfflinePlans(client, "ann", keys);
  expect(client.getQueryState(keys.plans)).toMatchObject({
    data: { data: [{ id: "diet" }] },
    dataUpdatedAt: expect.any(Number),
    isInvalidated: true,
  });
  expect(client.getQueryData(keys.routines)).toEqual({ data: [] });

  client.clear();
  await clearPlanOfflineCache();
  await hydrateOfflinePlans(client, "ann", keys);
  expect(client.getQueryCache().getAll()).toEqual([]);
});

test("each account has its own choice of routine and day", () => {
  writeLocalDataOwner("ann");
  writeActiveTrainingPlanId("legs");
  writeActiveTrainingDay("legs", 2);
  writeActiveTrainingDay("arms", 0);
  writeLocalDataOwner("ben");
  expect([readActiveTrainingPlanId(), readActiveTrainingDay("legs")]).toEqual([null, null]);
  writeLocalDataOwner("ann");
  expect([readActiveTrainingPlanId(), readActiveTrainingDay("legs"), readActiveTrainingDay("arms")]).toEqual([
    "legs",
    2,
    0,
  ]);
});

test("drafts are found by client, routine and day", async () => {
  writeLocalDataOwner("42");
  await save({ routineId: "legs" });
  await save({ clientId: "42" });
  await save({ clientId: "42", routineId: "empty" }, []);
  await save({ clientId: "42", routineId: "former", dateIso: "2026-04-27" });
  await save({ clientId: "420", routineId: "arms" });
  expect(new Set(await listDraftRoutineIds({ clientId: "42", dateIso }))).toEqual(new Set(["legs", "none"]));
  expect(await loadWorkoutDraft({ clientId: "42", routineId: "legs", dateIso })).toMatchObject({ exercises });
  await clearWorkoutDraftsOf("42");
  expect(await listDraftRoutineIds({ dateIso })).toEqual([]);
  expect(await listDraftRoutineIds({ clientId: "420", dateIso })).toEqual(["arms"]);
});

test("the first twelve programs are prefetched unless they are cached, and a failure doesn't stop the others", async () => {
  const queryClient = new QueryClient();
  queryClient.setQueryData(queryKeys.program("1"), {});
  const getProgram = jest.fn(async (id: string) => {
    if (id === "2") throw new Error("gone");
    return { id };
  });
  const programs = Array.from({ length: 20 }, (_, at) => ({ id: String(at + 1) }));
  const warm = (isCancelled: () => boolean) =>
    warmPrograms({
      queryClient,
      repository: { listPrograms: async () => ({ data: programs }), getProgram },
      params: { limit: 50 },
      isCancelled,
    });
  await warm(() => true);
  expect(getProgram).not.toHaveBeenCalled();
  await warm(() => false);
  expect(getProgram).toHaveBeenCalledTimes(11);
  expect(queryClient.getQueryData(queryKeys.program("12"))).toEqual({ id: "12" });
  queryClient.clear();
});
