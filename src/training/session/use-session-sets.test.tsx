import { act, renderHook } from "@testing-library/react-native";
import { buildSessionExercises } from "@/domain/training/session";
import { restControls } from "@/hooks/training/rest-timer";
import { I18nProvider } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { useSessionSets } from "./use-session-sets";

const rest = { start: jest.spyOn(restControls, "start"), end: jest.spyOn(restControls, "end") };
const told = jest.spyOn(toast, "error").mockReturnValue("");

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
});
afterEach(() => jest.useRealTimers());

function training(...restSeconds: (number | string)[]) {
  return trainingOf("chest", ...restSeconds);
}

function trainingOf(bodyPart: string, ...restSeconds: (number | string)[]) {
  const exercises = buildSessionExercises({
    exercises: restSeconds.map((seconds, index) => ({
      id: `row-${index}`,
      exerciseId: `exercise-${index}`,
      bodyPart,
      sets: 2,
      reps: 8,
      weightKg: 60,
      restSeconds: seconds,
    })),
  });
  const begun = { exercises, startedAt: Date.now(), lastTickAt: null };
  const steps = { onExerciseDone: jest.fn(), onAllDone: jest.fn() };
  const { result, unmount } = renderHook(() => useSessionSets(begun, steps), { wrapper: I18nProvider });
  return {
    ...steps,
    unmount,
    result,
    toggle: (row: number, set: number) => act(() => result.current.toggleSet(`row-${row}`, set)),
    done: () =>
      result.current.trained.exercises.map(({ setRows }) =>
        setRows.map(({ completed }) => Number(completed)).join(""),
      ),
  };
}
const pass = (ms: number) => act(() => void jest.advanceTimersByTime(ms));

test("a rest begins only while the exercise has open sets, and lasts 30 seconds where none is planned", () => {
  const { toggle, onExerciseDone, done } = training(90, 0);
  toggle(0, 0);
  expect(rest.start.mock.calls).toEqual([[90]]);
  toggle(0, 0);
  expect([rest.start.mock.calls.length, rest.end.mock.calls.length]).toEqual([1, 0]);
  toggle(0, 0);
  toggle(0, 1);
  expect([rest.start.mock.calls.length, rest.end.mock.calls.length]).toEqual([2, 1]);
  pass(449);
  expect(onExerciseDone).not.toHaveBeenCalled();
  pass(1);
  expect(onExerciseDone).toHaveBeenCalledWith(0);
  toggle(1, 0);
  expect(rest.start).toHaveBeenLastCalledWith(30);
  expect(done()).toEqual(["11", "10"]);
});

test("completing the last set is reported, unless it is unchecked or the workout has ended by then", () => {
  const { toggle, onAllDone, result, unmount } = training(90);
  toggle(0, 0);
  toggle(0, 1);
  toggle(0, 1);
  pass(1000);
  expect(onAllDone).not.toHaveBeenCalled();
  toggle(0, 1);
  pass(350);
  expect(onAllDone).toHaveBeenCalledTimes(1);

  toggle(0, 1);
  toggle(0, 1);
  act(() => result.current.cancelSteps());
  pass(1000);
  toggle(0, 1);
  toggle(0, 1);
  unmount();
  jest.advanceTimersByTime(1000);
  expect(onAllDone).toHaveBeenCalledTimes(1);
});

test("a new set copies the last one; neither a completed set nor the only one can be removed", () => {
  const { toggle, result, done } = training(90);
  act(() => result.current.changeSet("row-0", 1, { weight: "62.5", weightKg: "62.5" }));
  act(() => result.current.addSet("row-0"));
  expect(result.current.trained.exercises[0]?.setRows[2]).toMatchObject({
    weightKg: "62.5",
    reps: "8",
    completed: false,
  });
  toggle(0, 2);
  act(() => result.current.removeSet("row-0"));
  expect([done(), told.mock.calls]).toEqual([["001"], [["Uncheck the set before removing it."]]]);
  toggle(0, 2);
  for (let times = 0; times < 4; times++) act(() => result.current.removeSet("row-0"));
  expect(done()).toEqual(["0"]);
});

test.each([
  ["chest", 3, 0],
  ["chest", 3.1, 3.1],
  ["Cardio", 10, 0],
])("%s with the first set done after %d hours counts as begun after %d", (bodyPart, first, start) => {
  const { toggle, result } = trainingOf(bodyPart, 90);
  const opened = Date.now();
  const after = (hours: number) => jest.setSystemTime(opened + hours * 3_600_000);
  after(first);
  toggle(0, 0);
  after(first + 5);
  toggle(0, 1);
  expect((result.current.trained.startedAt - opened) / 3_600_000).toBe(start);
});
