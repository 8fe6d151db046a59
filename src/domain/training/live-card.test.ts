import {
  buildLiveWorkoutActivityProps,
  findLiveWorkoutCurrentSet,
  type LiveWorkoutState,
  predictLiveWorkoutInput,
} from "./live-card";
import { buildSessionExercises, type SessionExercise } from "./session";
import { formatDuration, formatKilograms, formatRestClock, kilogramsToPounds } from "./workout-format";

const at = 1_000_000;
const exercise = (id: string, done: number, sets: number, equipment = ""): SessionExercise[] =>
  buildSessionExercises({
    exercises: [
      { id, exerciseId: id, exerciseName: id, equipment, sets: String(sets), reps: 12, weightKg: 20 },
    ],
  }).map((built) => ({
    ...built,
    setRows: built.setRows.map((set, index) => ({ ...set, completed: index < done })),
  }));
const state = (exercises: SessionExercise[], more: Partial<LiveWorkoutState> = {}): LiveWorkoutState => ({
  t: (key, params) => [key.replace("app.workoutSession.", ""), ...Object.values(params ?? {})].join(" "),
  locale: "en",
  isRightToLeft: false,
  workoutName: "Legs",
  exercises,
  activeExerciseIndex: 0,
  startedAt: 1,
  restEndsAt: 0,
  restTotalSeconds: 0,
  isResting: false,
  ...more,
});

test("the card shows the next set to do, starting over after the last exercise", () => {
  const exercises = [...exercise("a", 2, 10), ...exercise("b", 3, 3)];
  const card = buildLiveWorkoutActivityProps(state(exercises, { activeExerciseIndex: 1 }));
  expect(card).toMatchObject({
    mode: "lifting",
    exerciseName: "a",
    setShortLabel: "3/10",
    setLabel: "setNumber 3 / 10",
    targetLabel: "setValue 20 12",
    hasNextExercise: true,
  });
  expect(card?.setStates).toEqual([
    "done",
    "done",
    "current",
    "pending",
    "pending",
    "pending",
    "pending",
    "pending",
  ]);
  expect(findLiveWorkoutCurrentSet(exercises, 1)).toEqual({
    exerciseKey: "a",
    exerciseIndex: 0,
    setIndex: 2,
  });
});

test("no card without a running workout, and no set left in a finished one", () => {
  expect(buildLiveWorkoutActivityProps(state([]))).toBeNull();
  expect(buildLiveWorkoutActivityProps(state(exercise("a", 0, 1), { startedAt: null }))).toBeNull();
  expect(buildLiveWorkoutActivityProps(state(exercise("a", 2, 2, "body weight")))).toMatchObject({
    mode: "complete",
    completeDetail: "setsDone 2 2",
    targetLabel: "repsValue 12",
    pressResults: { "done-set": null, "next-exercise": null },
  });
});

test("what an action of the card leads to", () => {
  const exercises = exercise("a", 0, 2);
  const resting = { isResting: true, restEndsAt: at + 10_000, restTotalSeconds: 30 };
  const after = (action: string, more: Partial<LiveWorkoutState> = {}) =>
    predictLiveWorkoutInput(state(exercises, more), action, at);

  const done = after("done-set");
  expect(done).toMatchObject({ isResting: true, restEndsAt: at + 30_000, restTotalSeconds: 30 });
  expect(done && predictLiveWorkoutInput(done, "done-set", at)).toMatchObject({
    isResting: false,
    restEndsAt: 0,
    restTotalSeconds: 30,
  });
  expect(exercises[0]?.setRows[0]?.completed).toBe(false);

  expect(after("add-rest", resting)).toMatchObject({ restEndsAt: at + 25_000, restTotalSeconds: 45 });
  expect(after("add-rest", { ...resting, restEndsAt: 5 })?.restEndsAt).toBe(at + 15_000);
  expect(after("skip-rest", resting)).toMatchObject({ isResting: false, restEndsAt: 0 });
  expect(after("next-exercise")?.activeExerciseIndex).toBe(0);
  expect([after("add-rest"), after("dance")]).toEqual([null, null]);
});

test("clocks and weights", () => {
  expect([59.9, -5, "x", 65, 3600, 3725].map(formatDuration)).toEqual([
    "00:59",
    "00:00",
    "00:00",
    "01:05",
    "1:00:00",
    "1:02:05",
  ]);
  expect([75, 3600].map(formatRestClock)).toEqual(["01:15", "60:00"]);
  expect(["20", 12.345, null, undefined].map(formatKilograms)).toEqual(["20", "12.3", "0", "0"]);
  expect([100, "x"].map(kilogramsToPounds)).toEqual([220.5, 0]);
});
