import {
  activeWorkoutSessionPayload,
  buildWorkoutPlanSlides,
  clientCanManageWorkoutRoutine,
  dayHasExercises,
  formatWorkoutExerciseMeta,
  planWeekDays,
  preferredDayFromIso,
  resolveActiveDay,
  resolveActiveWorkoutRoutine,
  sessionOn,
} from "./active-plan";
import type { Routine, RoutineExercise } from "./records";

const t = (key: string, params: Record<string, unknown> = {}) => [key, ...Object.values(params)].join(" ");
const on = (...days: (number | undefined)[]): RoutineExercise[] =>
  days.map((dayOfWeek, index) => ({
    id: `row-${index}`,
    dayOfWeek,
    exercise: { name: { en: "Squat", de: "Kniebeuge" } },
  }));
const plan = (id: string, more: Routine = {}): Routine => ({ id, exercises: on(0), ...more });

test.each<[string, Routine[], string | null, string | null]>([
  ["the chosen one", [plan("a", { assignedToId: "me" }), plan("b", { createdById: "me" })], "b", "b"],
  [
    "the coach's before an own one",
    [plan("a", { createdById: "me" }), plan("b", { assignedToId: "me" })],
    null,
    "b",
  ],
  ["nobody else's", [plan("a", { createdById: "you" })], "a", null],
  [
    "never a template or an empty one",
    [plan("a", { createdById: "me", isTemplate: true }), plan("b", { createdById: "me", exercises: [] })],
    "a",
    null,
  ],
])("the active plan is %s", (_, routines, stored, id) => {
  expect(resolveActiveWorkoutRoutine({ data: routines }, "me", stored)?.id ?? null).toBe(id);
  expect(resolveActiveWorkoutRoutine(null, "me", stored)).toBeNull();
});

test("only clients without a coach manage the workouts that they made", () => {
  const own = plan("a", { createdById: "me" });
  expect([
    clientCanManageWorkoutRoutine(own, "me", false),
    clientCanManageWorkoutRoutine(own, "me", true),
    clientCanManageWorkoutRoutine(own, "you", false),
    clientCanManageWorkoutRoutine({}, undefined, false),
  ]).toEqual([true, false, false, false]);
});

test("a plan shows its empty days, but never as today", () => {
  const days = (routine: Routine) =>
    planWeekDays(routine).map((day) => [day.dayOfWeek, day.exercises.length]);
  const routine = plan("a", { daysPerWeek: "3", exercises: on(undefined, 5) });
  expect(days(routine)).toEqual([
    [0, 1],
    [1, 0],
    [2, 0],
    [5, 1],
  ]);
  expect(days(plan("a", { daysPerWeek: 1, exercises: on(4) }))).toEqual([[4, 1]]);
  expect(dayHasExercises(routine, 1)).toBe(false);

  const slides = (preferredDay: number) =>
    buildWorkoutPlanSlides({
      workoutPlans: [routine],
      activeDayByRoutine: {},
      preferredDay,
      translate: t,
      locale: "de",
    })[0];
  expect(slides(1)?.daySlides.some((slide) => slide.isToday)).toBe(false);
  expect(slides(5)).toMatchObject({ activeDayOfWeek: 5, routineName: "app.fitness.planFallback" });
  expect(slides(5)?.daySlides[3]).toMatchObject({
    isToday: true,
    label: "Day 6",
    items: [{ name: "Kniebeuge" }],
  });
});

test("the day to train", () => {
  const routine = plan("a", { exercises: on(0, 2, 4) });
  const remembered = { a: 0 };
  expect(resolveActiveDay(routine, 2, { remembered })).toBe(0);
  expect(resolveActiveDay(routine, 2, { remembered, lockToPreferredDay: true })).toBe(2);
  expect(resolveActiveDay(routine, 1, { remembered: { a: 4 }, lockToPreferredDay: true })).toBe(4);
  expect(resolveActiveDay(routine, 4, { remembered: { a: 3 } })).toBe(4);
  expect(resolveActiveDay(routine, null)).toBe(0);
  expect(resolveActiveDay({}, 0)).toBeNull();
  expect(["2026-03-09", "2026-03-15", "soon", null].map(preferredDayFromIso)).toEqual([0, 6, 0, 0]);
});

test("a workout holds the rows of its day, or of the first that has any", () => {
  const routine = plan("a", { exercises: on(3, 1, 3) });
  expect(activeWorkoutSessionPayload(routine, 3)).toMatchObject({
    id: "a",
    activeDayOfWeek: 3,
    exercises: [{ id: "row-0" }, { id: "row-2" }],
  });
  expect(activeWorkoutSessionPayload(routine, 0)?.activeDayOfWeek).toBe(1);
  expect([activeWorkoutSessionPayload(routine, null), activeWorkoutSessionPayload({}, 0)]).toEqual([
    null,
    null,
  ]);
});

test.each<[RoutineExercise, string]>([
  [{ sets: 3, reps: { min: 8, max: 12 } }, "app.fitness.setsReps 3 8–12"],
  [{ sets: 3, reps: { min: 10, max: 10 } }, "app.fitness.setsReps 3 10"],
  [{ sets: "3", reps: "" }, "app.fitness.setsOnly 3 3"],
  [
    { reps: { value: 12 }, notes: { targetWeightKg: 20 } },
    "app.fitness.repsOnly 12 · 20 plans.editor.kgUnit",
  ],
  [{ notes: "Slowly" }, ""],
  [
    { sets: 5, reps: 5, notes: { setTargets: [{ weightKg: 40, reps: 10 }] } },
    "app.fitness.setsReps 1 10 · 40 plans.editor.kgUnit",
  ],
  [{ sets: 5, setRows: [{ weight: 40, reps: 10 }] }, "app.fitness.setsReps 1 10 · 40 plans.editor.kgUnit"],
  [{ setRows: [{ weight: null, reps: 15 }], notes: { targetWeightKg: 10 } }, "app.fitness.setsReps 1 15"],
])("the plan's text of %j", (row, text) => {
  expect(formatWorkoutExerciseMeta(row, t)).toBe(text);
});

test.each([
  ["the one that was begun", 4, { begun: 0 }, [0, false]],
  ["the weekday's own", 4, { begun: 3, chosen: 0 }, [4, true]],
  ["the one last chosen", 2, { chosen: 0 }, [0, false]],
  ["the next of the week", 2, {}, [4, false]],
  ["the first of next week", 5, { chosen: 3 }, [0, false]],
])("what there is to train: %s", (_, weekday, others, expected) => {
  const exercises = [
    { id: "a", dayOfWeek: 0 },
    { id: "b", dayOfWeek: 4 },
  ];
  const session = sessionOn({ id: "week", exercises }, weekday, others);
  expect([session?.dayOfWeek, session?.isOfThatDay]).toEqual(expected);
  expect(sessionOn({ id: "empty", exercises: [] }, weekday, others)).toBeNull();
});
