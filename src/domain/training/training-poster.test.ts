import type { Program, Routine, WorkoutLog } from "./records";
import {
  focusRoutineIdOf,
  ownProgramOf,
  plannedWeekdayIndexes,
  trainingPosterState,
  trainingProgramId,
  weeklyDayToTrain,
} from "./training-poster";

const row = (dayOfWeek: number, bodyPart: string) => ({ dayOfWeek, sets: 4, exercise: { bodyPart } });
const weekly: Routine = {
  id: "weekly",
  name: { en: "Three days" },
  sessionNames: ["Push", "", " Legs "],
  exercises: [row(0, "chest"), row(2, "upper legs"), row(2, "waist"), row(4, "back")],
};
const dayOf = (dayOfWeek: number) => ({
  dayOfWeek,
  exercises: (weekly.exercises ?? []).filter((one) => one.dayOfWeek === dayOfWeek),
});
const programDays: Routine[] = [
  { id: "a", name: "Upper", _count: { exercises: 5 } },
  { id: "b", name: "Lower", _count: { exercises: 6 } },
];
const lower: Routine = { id: "b", name: "Lower", exercises: [row(0, "upper legs")] };
const [TUESDAY, WEDNESDAY] = [1, 2];

type Input = Parameters<typeof trainingPosterState>[0];
const poster = (more: Partial<Input>) =>
  trainingPosterState({
    todayLog: null,
    todayIndex: WEDNESDAY,
    activeRoutine: null,
    activeDay: null,
    hasOwnProgram: false,
    programDays: [],
    focusRoutineId: null,
    focusRoutine: null,
    isInProgress: false,
    hasDoneSet: false,
    locale: "en",
    ...more,
  });

test("a weekly workout stands on its days, and the others are for rest", () => {
  const plan = { activeRoutine: weekly, activeDay: dayOf(2) };
  expect(poster({ ...plan, isInProgress: true })).toEqual({
    kind: "workout",
    dayNumber: 3,
    sessionName: "Legs",
    muscleGroups: ["upper legs", "waist"],
    fallbackTitle: "Three days",
    minutes: 20,
    exerciseCount: 2,
    setCount: 8,
    routine: weekly,
    dayIndex: 2,
    isInProgress: true,
  });
  expect(poster({ ...plan, todayIndex: TUESDAY })).toEqual({ kind: "rest", dayNumber: 2 });
  expect(poster({})).toEqual({ kind: "noPlan" });
  // A workout in progress is offered even without a plan.
  expect(poster({ focusRoutine: weekly, isInProgress: true })).toMatchObject({
    kind: "workout",
    routine: weekly,
  });
});

test("a day left of a deleted program may be trained on any day, a coach’s only on its own", () => {
  const left: Routine = { id: "left", createdById: "me", exercises: [{ exercise: { bodyPart: "back" } }] };
  const activeDay = { dayOfWeek: 0, exercises: left.exercises ?? [] };
  // After an edit it is assigned to its owner.
  for (const activeRoutine of [left, { ...left, assignedToId: "me" }]) {
    expect(plannedWeekdayIndexes(activeRoutine, false)).toEqual([]);
    expect(poster({ activeRoutine, activeDay })).toMatchObject({ kind: "workout", routine: activeRoutine });
  }
  const given = { ...left, createdById: "coach", assignedToId: "me" };
  expect(plannedWeekdayIndexes(given, false)).toEqual([0]);
  expect(poster({ activeRoutine: given, activeDay })).toMatchObject({ kind: "rest" });
  // An own week with exercises on only one day so far isn't a single day.
  const week = { ...left, daysPerWeek: 3 };
  expect(poster({ activeRoutine: week, activeDay })).toMatchObject({ kind: "rest" });
});

test("a workout in progress is offered, whichever is planned", () => {
  const dayFor = (begunDay: number | null) =>
    weeklyDayToTrain({ activeRoutine: weekly, activeDay: dayOf(2) }, begunDay)?.dayOfWeek;
  // The plan may have lost that day since.
  expect([dayFor(4), dayFor(null), dayFor(6)]).toEqual([4, 2, 2]);
  const begun = { activeRoutine: weekly, activeDay: dayOf(4), todayIndex: TUESDAY, isInProgress: true };
  expect(poster(begun)).toMatchObject({ kind: "workout", dayIndex: 4, isInProgress: true });
});

test("a program's day shows what its list says until it has been read", () => {
  const program = { hasOwnProgram: true, programDays, focusRoutineId: "b" };
  const listed = { kind: "workout", dayNumber: 2, fallbackTitle: "Lower" };
  expect(poster(program)).toMatchObject({ ...listed, exerciseCount: 6, routine: null, isInProgress: false });
  // The weekly workout beside it neither takes its place nor plans a rest.
  const beside = { activeRoutine: weekly, activeDay: dayOf(0), todayIndex: TUESDAY };
  expect(poster({ ...program, ...beside, focusRoutine: lower })).toMatchObject({
    ...listed,
    sessionName: "Lower",
    exerciseCount: 1,
    routine: lower,
    dayIndex: null,
  });
});

test("a workout done today comes before everything else", () => {
  const todayLog: WorkoutLog = {
    id: "log",
    routineId: "b",
    routine: { name: "Lower" },
    exercises: [{ bodyPart: "back" }, { bodyPart: "chest", setData: [{ reps: 8, completed: false }] }],
  };
  const done = { kind: "done", todayLog, muscleGroups: ["back"], fallbackTitle: "Lower" };
  expect(poster({ todayLog })).toMatchObject({ ...done, dayNumber: 3, routine: null });
  expect(poster({ todayLog, activeRoutine: weekly, activeDay: dayOf(4) })).toMatchObject({
    ...done,
    dayNumber: 5,
    routine: weekly,
    dayIndex: 4,
  });
  expect(poster({ todayLog, hasOwnProgram: true, programDays })).toMatchObject({ ...done, dayNumber: 2 });
  // Another one goes on once a set of it is done; until then there is a way to the plan.
  const second = { todayLog, isInProgress: true };
  expect(poster(second)).toMatchObject({ ...done, isInProgress: false });
  expect(poster({ ...second, hasDoneSet: true })).toMatchObject({ ...done, isInProgress: true });
});

test("an own program has days and isn't a stranger's public one; it plans no weekdays", () => {
  const programs: Program[] = [
    { id: "empty", createdById: "me", _count: { routines: 0 } },
    { id: "library", visibility: "public", createdById: "coach", _count: { routines: 3 } },
    { id: "mine", visibility: "public", createdById: "me", _count: { routines: 3 } },
  ];
  const own = ownProgramOf(programs, "me");
  expect(own?.id).toBe("mine");
  const second = { id: "second", _count: { routines: 1 } };
  const followed = { programId: "second", amongIds: ["mine", "second"] };
  expect(ownProgramOf([...programs, second], "me", followed)?.id).toBe("second");
  expect(ownProgramOf(programs, "me", followed)?.id).toBe("mine");
  // A coach's new program replaces the earlier choice.
  const given = { id: "given", _count: { routines: 1 } };
  expect(ownProgramOf([given, ...programs, second], "me", followed)?.id).toBe("given");
  expect(ownProgramOf([{ visibility: "public", _count: { routines: 1 } }], undefined)).toBeNull();
  expect([
    trainingProgramId(own, { programId: "other" }),
    trainingProgramId(null, { program: { id: "other" } }),
    trainingProgramId(null, weekly),
  ]).toEqual(["mine", "other", null]);
  expect([plannedWeekdayIndexes(weekly, false), plannedWeekdayIndexes(weekly, true)]).toEqual([
    [0, 2, 4],
    [],
  ]);
  expect([
    focusRoutineIdOf("b", programDays, true),
    focusRoutineIdOf(null, programDays, true),
    focusRoutineIdOf(null, programDays, false),
  ]).toEqual(["b", "a", null]);
});
