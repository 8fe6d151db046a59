import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { asArray } from "@/domain/replies";
import { createWorkoutLog } from "@/sync/on-device/workout-logs";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import {
  useExerciseHistory,
  useFavoriteExercises,
  useRecentExercises,
  useToggleFavoriteExercise,
} from "./exercises";

const platform = runningPlatform();
const SQUAT = "exercise-barbell-back-squat";

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "noah", password });
});

test("in device-only mode the history comes from the workouts on the phone", async () => {
  writeLocalDataOwner("user-noah");
  rememberStorageMode("local");
  const { wrapper } = withCache();
  const read = () =>
    renderHook(() => [useExerciseHistory(SQUAT), useRecentExercises({ limit: 2 })] as const, { wrapper });
  const first = read();
  await waitFor(() => expect(first.result.current.map(({ data }) => data)).toEqual([[], []]));
  expect(await platform.control.requests({ path: "/exercises" })).toEqual([]);
  first.unmount();

  const setData = [{ reps: 5, weight: 80, completed: true }];
  for (const [workoutDate, ...ids] of [
    ["2026-05-02", "exercise-plank", SQUAT],
    ["2026-05-04", SQUAT],
    ["2026-05-03", "exercise-deadlift"],
  ]) {
    const exercises = ids.map((exerciseId) => ({ exerciseId, setData }));
    await createWorkoutLog({ workoutDate, exercises, isCompleted: true });
  }
  const leftOut = [{ exerciseId: "exercise-plank", setData: [{ reps: 5, completed: false }] }];
  await createWorkoutLog({ workoutDate: "2026-05-05", exercises: leftOut, isCompleted: true });
  const { result } = read();
  await waitFor(() => expect(asArray(result.current[1].data)).toHaveLength(2));
  const [history, recent] = result.current;
  expect(asArray(history.data).map(({ setRows }) => setRows)).toEqual([setData, setData]);
  expect(asArray(recent.data).map(({ id }) => id)).toEqual([SQUAT, "exercise-deadlift"]);
  rememberStorageMode("server");
});

test("a favourite whose response got lost shows all the same", async () => {
  const { wrapper } = withCache();
  const { result } = renderHook(() => [useFavoriteExercises(), useToggleFavoriteExercise()] as const, {
    wrapper,
  });
  await waitFor(() => expect(result.current[0].isSuccess).toBe(true));
  await platform.control.fault({ method: "POST", path: "/exercises/favorites", times: 1, drop: "response" });
  act(() => result.current[1].mutate({ exerciseId: SQUAT, isFavorite: false }));
  await waitFor(() => expect(asArray(result.current[0].data)).toMatchObject([{ exerciseId: SQUAT }]));
});

test("a favourite is updated optimistically, and rolled back if refused", async () => {
  await platform.control.clearFaults();
  const { wrapper } = withCache();
  const { result } = renderHook(() => [useFavoriteExercises(), useToggleFavoriteExercise()] as const, {
    wrapper,
  });
  await waitFor(() => expect(result.current[0].isSuccess).toBe(true));
  const ids = () => asArray(result.current[0].data).map(({ exerciseId }) => exerciseId);
  const before = ids();
  await platform.control.fault({ path: "/exercises/favorites", method: "POST", delay: 300, status: 403 });
  act(() => result.current[1].mutate({ exerciseId: "exercise-plank", isFavorite: false }));
  await waitFor(() => expect(ids()).toEqual(["exercise-plank", ...before]));
  await waitFor(() => expect(ids()).toEqual(before));
});
