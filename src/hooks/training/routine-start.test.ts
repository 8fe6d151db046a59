import { act, renderHook, waitFor } from "@testing-library/react-native";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { clearWorkoutDraft, saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";
import type { Reply } from "@/domain/replies";
import type { Routine } from "@/domain/training/records";
import type { DraftExercise } from "@/domain/training/session";
import { today } from "@/platform/today";
import { withCache } from "../../../test/with-cache";
import { programRepository } from "./program-repository";
import { useRoutineStart } from "./routine-start";

const DAY: Routine = { id: "legs", name: "Legs", programId: "plan", _count: { exercises: 1 } };
const withRow = (id: string): Routine => ({ ...DAY, programId: null, exercises: [{ id }] });
const on = (dayOfWeek: number): Routine => ({ ...DAY, exercises: [{ id: `on ${dayOfWeek}`, dayOfWeek }] });
const later = (answer: Reply<Routine>, ms: number) => () =>
  new Promise<Reply<Routine>>((resolve) => setTimeout(resolve, ms, answer));
const refused = () => Promise.reject(new Error("down"));

beforeEach(() => {
  jest.useFakeTimers();
});
afterEach(() => {
  jest.useRealTimers();
});

function starting(cached?: Routine) {
  const { client, wrapper } = withCache();
  if (cached) client.setQueryData(queryKeys.routine("legs"), { data: cached }, { updatedAt: 1 });
  const onStart = jest.fn();
  const { result } = renderHook(() => useRoutineStart(onStart), { wrapper });
  return { onStart, result, started: () => onStart.mock.calls.map(([{ exercises }]) => exercises?.[0]?.id) };
}

test.each([
  ["the latest exercises", later({ data: withRow("new") }, 800), withRow("old"), DAY, 800, "new"],
  ["the copy, when they take too long", later(withRow("new"), 20_000), withRow("old"), DAY, 1000, "old"],
  ["the copy, when they can't be read", refused, withRow("old"), DAY, 0, "old"],
  ["the latest exercises, also on another weekday", later(on(0), 800), undefined, on(4), 800, "on 0"],
  ["what the list said, without a copy", refused, undefined, withRow("listed"), 0, "listed"],
  [
    "what comes late, when there is nothing else",
    later(withRow("new"), 20_000),
    undefined,
    DAY,
    20_000,
    "new",
  ],
])("a workout starts with %s", async (_, read, cached, day, after, expected) => {
  jest.spyOn(programRepository, "getRoutine").mockImplementation(read);
  const { onStart, result, started } = starting(cached);
  act(() => {
    result.current.start(day);
    result.current.start(day);
  });
  if (after > 0) {
    await act(() => jest.advanceTimersByTimeAsync(after - 100));
    expect(result.current.startingId).toBe("legs");
    expect(started()).toEqual([]);
  }
  await act(() => jest.advanceTimersByTimeAsync(200));
  expect(started()).toEqual([expected]);
  expect(result.current.startingId).toBeNull();
  expect(onStart.mock.calls[0][0]).toMatchObject({ name: "Legs", programId: day.programId });
});

const days = (...daysOfWeek: number[]): Routine => ({
  ...DAY,
  exercises: daysOfWeek.flatMap((one) => on(one).exercises ?? []),
});

test.each([
  ["it out of the week", async () => on(0), undefined],
  ["the whole week, of which a copy is left", refused, days(0, 4)],
])("a day that is under way goes on when the coach has taken %s", async (_, read, copy) => {
  jest.useRealTimers();
  const squat = { exerciseId: "squat", secondaryMuscles: [], setRows: [{ completed: true }] };
  const exercises = [squat as Partial<DraftExercise> as DraftExercise];
  const place = { routineId: "legs", dayOfWeek: 4, dateIso: today() };
  await saveWorkoutDraft({ ...place, draft: { startedAt: 1, exercises } });
  jest.spyOn(programRepository, "getRoutine").mockImplementation(read);
  const { result, started } = starting(copy);
  act(() => result.current.start(on(4)));
  await waitFor(() => expect(started()).toEqual(["on 4"]));
  await clearWorkoutDraft(place);
});

test("in device-only mode a workout always starts from the latest version, without a timeout", async () => {
  rememberStorageMode("local");
  jest.spyOn(programRepository, "getRoutine").mockImplementation(later(withRow("new"), 3000));
  const { result, started } = starting(withRow("old"));
  act(() => result.current.start(DAY));
  await act(() => jest.advanceTimersByTimeAsync(3100));
  expect(started()).toEqual(["new"]);
  rememberStorageMode("server");
});

test("after a failed start there can be another", async () => {
  jest.spyOn(programRepository, "getRoutine").mockImplementation(refused);
  const { result, started } = starting();
  act(() => result.current.start(DAY));
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect([result.current.startingId, started()]).toEqual([null, []]);
  jest.spyOn(programRepository, "getRoutine").mockImplementation(async () => withRow("new"));
  act(() => result.current.start(DAY));
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect(started()).toEqual(["new"]);
});
