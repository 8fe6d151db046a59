import { act, renderHook, waitFor } from "@testing-library/react-native";
import { clearWorkoutDraft, clearWorkoutDraftsOf, saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";
import type { DraftExercise } from "@/domain/training/session";
import { today } from "@/platform/today";
import { withQueue } from "../../../test/with-queue";
import { useHasWorkoutDraft, useProgramDayStatuses, useWorkoutInProgress } from "./program-day-statuses";
import { CACHED_WORKOUT_COUNT } from "./recent-workouts";
import { workoutDraftWrites } from "./workout-draft";
import { trainingRepository, useCreateWorkoutLog } from "./workout-logs";

const phone = withQueue();
const DAYS = [{ id: "push" }, { id: "pull" }, { id: "legs" }];
const draft = { exercises: [{ key: "squat" } as DraftExercise], startedAt: 1 };

function opened() {
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  const { result } = renderHook(
    () => ({
      ...useProgramDayStatuses(DAYS),
      isLegsBegun: useHasWorkoutDraft("legs"),
      legs: useWorkoutInProgress("legs"),
      isOtherDayBegun: useHasWorkoutDraft("legs", 3),
      log: useCreateWorkoutLog(),
    }),
    phone,
  );
  return {
    result,
    statuses: () => [...result.current.statuses].map(([id, { status }]) => `${id} ${status}`),
  };
}

test("a workout logged offline advances the next day; a begun one comes first", async () => {
  jest
    .spyOn(trainingRepository, "listWorkoutLogs")
    .mockResolvedValue([{ id: "1", routineId: "push", workoutDate: "2026-05-01T10:00" }]);
  const { result, statuses } = opened();
  await waitFor(() => expect(statuses()).toEqual(["push lastDone", "pull next", "legs idle"]));

  phone.setOnline(false);
  const pull = { routineId: "pull", workoutDate: new Date().toISOString(), exercises: [] };
  await act(async () => void (await result.current.log.mutateAsync({ log: pull })));
  await waitFor(() => expect(statuses()).toEqual(["push idle", "pull lastDone", "legs next"]));
  expect(result.current).toMatchObject({ focusRoutineId: "legs", isLegsBegun: false });

  const place = { clientId: phone.owner, routineId: "legs", dateIso: today() };
  const refresh = jest.spyOn(phone.client, "invalidateQueries");
  const legs = workoutDraftWrites(phone.client);
  await act(() => legs.save({ ...place, draft }));
  await act(() => legs.save({ ...place, draft }));
  expect(refresh).toHaveBeenCalledTimes(1);
  await waitFor(() => expect(statuses()).toEqual(["push idle", "pull lastDone", "legs inProgress"]));
  await waitFor(() => expect(result.current.isLegsBegun).toBe(true));
  expect(result.current).toMatchObject({ focusRoutineId: "legs", isOtherDayBegun: false });
  for (const completed of [true, false]) {
    const setRows = [{ completed }] as DraftExercise["setRows"];
    const squat = { key: "squat", setRows } as DraftExercise;
    await act(() => legs.save({ ...place, draft: { ...draft, exercises: [squat] } }));
    await waitFor(() => expect(result.current.legs).toEqual({ hasDoneSet: completed }));
  }
  await act(() => legs.clear(place));
  await waitFor(() => expect(result.current.isLegsBegun).toBe(false));
});

test("of several begun workouts the one changed last is next", async () => {
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockResolvedValue([]);
  const { result } = opened();
  const change = (routineId: string) =>
    act(() =>
      workoutDraftWrites(phone.client).save({ clientId: phone.owner, routineId, dateIso: today(), draft }),
    );
  for (const routineId of ["push", "legs", "push", "pull"]) {
    await change(routineId);
    await waitFor(() => expect(result.current.focusRoutineId).toBe(routineId));
  }
  await clearWorkoutDraftsOf(phone.owner);
});

test("if the completed workouts can't be fetched, the cached ones of the Day tab determine the next day", async () => {
  const done = { id: "1", routineId: "push", workoutDate: "2026-05-01T10:00" };
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockRejectedValue(new Error("down"));
  phone.client.setQueryData(queryKeys.workoutLogs({ limit: CACHED_WORKOUT_COUNT, clientId: phone.owner }), [
    done,
  ]);
  const { result } = opened();
  await waitFor(() => expect(result.current.focusRoutineId).toBe("pull"));
});

test("while the completed workouts are unknown, only a begun day has a status", async () => {
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockRejectedValue(new Error("down"));
  const place = { clientId: phone.owner, routineId: "pull", dateIso: today() };
  await saveWorkoutDraft({ ...place, draft });
  const { result, statuses } = opened();
  await waitFor(() => expect(result.current.logs.isFailed).toBe(true));
  await waitFor(() => expect(statuses()).toEqual(["pull inProgress"]));
  await clearWorkoutDraft(place);
});
