// A client's day, computed from the records as the server sends them: nothing is mounted and nothing is faked.
import { activeMealPlanFrom, targetsForDay } from "./nutrition/day-targets";
import { sumMealLogsMacros } from "./nutrition/macros";
import { plannedMealEntries } from "./nutrition/planned-meals";
import { unwrap } from "./replies";
import {
  activeWorkoutSessionPayload,
  preferredDayFromIso,
  resolveActiveDay,
  resolveActiveWorkoutRoutine,
} from "./training/active-plan";
import { previousExerciseStats, withLoggedSetsOnly } from "./training/exercise-history";
import { buildSessionExercises, sessionPayloadExercises } from "./training/session";
import { buildSessionSummary } from "./training/session-summary";
import { routineToTrainingForm } from "./training/training-form";

const MONDAY = "2026-12-21";

const oats = {
  id: "oats",
  name: { en: "Oats" },
  servingSize: 100,
  calories: "370",
  protein: 13,
  carbs: 60,
  fat: 7,
};
const eggs = {
  id: "eggs",
  name: '{"en":"Egg"}',
  servingSize: 50,
  servingUnit: "egg",
  calories: 78,
  protein: 6,
};
const cake = {
  id: "cake",
  servingSize: 3,
  servingUnit: "piece",
  calories: 210,
  sourceType: "user_submitted",
};

const plans = {
  success: true,
  data: [
    { id: "old", status: "ended", meals: [{ foods: [] }] },
    {
      id: "plan",
      status: "active",
      meals: [
        {
          name: "Breakfast",
          dayType: "monday",
          mealTiming: "08:00",
          foods: [
            { id: "p-oats", food: oats, quantity: "80", unit: "g" },
            { id: "p-eggs", food: eggs, quantity: 2, unit: "egg" },
          ],
        },
        { name: "Snack", dayType: null, foods: [{ id: "p-cake", food: cake, quantity: 1, unit: "piece" }] },
        {
          name: "Lunch",
          dayType: "tuesday",
          foods: [{ id: "p-late", food: oats, quantity: 500, unit: "g" }],
        },
      ],
    },
  ],
};

const dailyLog = {
  success: true,
  data: {
    logDate: `${MONDAY}T00:00:00.000Z`,
    mealLogs: [
      {
        id: "l1",
        mealTiming: "breakfast",
        foods: [{ foodId: "eggs", food: eggs, quantity: 2, unit: "pcs" }],
      },
      {
        id: "l2",
        mealTiming: "snack2",
        status: "rejected",
        foods: [{ foodId: "cake", food: cake, quantity: 1, unit: "pcs" }],
      },
      { id: "l3", mealTiming: "snack", status: "pending_sync", foods: [{ calories: 100, protein: null }] },
    ],
  },
};

const adherence = {
  data: { records: [{ planMealFoodId: "p-cake", status: "accepted" as const, mealLogId: "l2" }] },
};

test("the targets of a day, the food eaten and the planned food that is left", () => {
  const plan = activeMealPlanFrom(plans);
  const { targets, isFromPlan } = targetsForDay({ plan, profile: { data: null }, isoDate: MONDAY });
  expect(isFromPlan).toBe(true);
  expect(targets.calories).toBeCloseTo(0.8 * 370 + 2 * 78 + 70);

  const mealLogs = unwrap(dailyLog)?.mealLogs;
  expect(sumMealLogsMacros(mealLogs)).toEqual({ calories: 256, protein: 12, carbs: 0, fat: 0 });

  const entries = plannedMealEntries({
    meals: plan?.meals,
    isoDate: MONDAY,
    adherenceRow: adherence,
    mealLogs,
  });
  const open = entries
    .flatMap(({ foodStatuses }) => foodStatuses)
    .filter(({ status }) => status === "pending");
  expect(open.map(({ foodRow }) => foodRow.id)).toEqual(["p-oats", "p-cake"]);
});

const squat = { id: "squat", name: { en: "Squat", de: "Kniebeuge" }, bodyPart: "upper legs" };
const pushUp = { id: "push-up", name: "Push-up", bodyPart: "chest", secondaryMuscles: ["triceps"] };

const routines = {
  data: [
    { id: "template", isTemplate: true, assignedToId: "ada", exercises: [{ exerciseId: "squat" }] },
    {
      id: "strength",
      assignedToId: "ada",
      daysPerWeek: 2,
      exercises: [
        {
          id: "r1",
          exercise: squat,
          dayOfWeek: 0,
          order: 0,
          setRows: [
            { setNumber: 2, weight: "65", reps: 8 },
            { setNumber: 1, weight: 60, reps: 10 },
          ],
        },
        {
          id: "r2",
          exercise: pushUp,
          dayOfWeek: 0,
          order: 1,
          sets: 1,
          notes: { setTargets: [{ reps: 20 }] },
        },
        { id: "r3", exercise: squat, dayOfWeek: 1, order: 0 },
      ],
    },
  ],
};

const workoutLogs = [
  {
    workoutDate: "2026-12-14T17:00:00.000Z",
    exercises: [
      {
        exerciseId: "squat",
        setData: [
          { weight: 60, reps: 10, completed: true },
          { weight: 100, reps: 10, completed: false },
        ],
      },
    ],
  },
];

test("a planned workout, its log and its summary", () => {
  const routine = resolveActiveWorkoutRoutine(routines, "ada", null);
  const day = resolveActiveDay(routine, preferredDayFromIso(MONDAY), { lockToPreferredDay: true });
  const session = buildSessionExercises(
    routineToTrainingForm(activeWorkoutSessionPayload(routine, day), "de"),
  );
  expect(
    session.map(({ exerciseName, setRows }) => [
      exerciseName,
      ...setRows.map((set) => `${set.weight}×${set.reps}`),
    ]),
  ).toEqual([
    ["Kniebeuge", "60×10", "65×8"],
    ["Push-up", "×20"],
  ]);

  const trained = session.map((exercise) => ({
    ...exercise,
    setRows: exercise.setRows.map((set) => ({ ...set, completed: exercise.exerciseId === "squat" })),
  }));
  expect(sessionPayloadExercises(trained)).toMatchObject([
    {
      exerciseId: "squat",
      order: 0,
      bodyPart: "upper legs",
      secondaryMuscles: [],
      setData: [
        { weight: 60, reps: 10, rpe: null, completed: true },
        { weight: 65, reps: 8, rpe: null, completed: true },
      ],
    },
    {
      exerciseId: "push-up",
      order: 1,
      bodyPart: "chest",
      secondaryMuscles: ["triceps"],
      setData: [{ weight: null, reps: 20, rpe: null, completed: false }],
    },
  ]);

  const earlier = withLoggedSetsOnly(workoutLogs);
  const summary = buildSessionSummary({
    title: "",
    workoutDate: `${MONDAY}T17:00:00.000Z`,
    durationSeconds: 1800,
    exercises: trained.map((exercise) => ({
      ...exercise,
      name: String(exercise.exerciseName),
      previousBestOneRepMax: previousExerciseStats(earlier, exercise.exerciseId).bestOneRepMax,
    })),
  });
  expect(summary).toMatchObject({
    durationSeconds: 1800,
    tonnageKg: 1120,
    setCount: 2,
    repCount: 18,
    prCount: 1,
  });
});
