import {
  buildWorkoutPlanSlides,
  clientWorkoutRoutines,
  formatWorkoutExerciseMeta,
  planWeekDays,
} from "./active-plan";
import { previousExerciseStats, previousSetRows, withLoggedSetsOnly } from "./exercise-history";
import { exerciseMatchesEquipment, isHomeFriendlyExercise } from "./exercise-taxonomy";
import { setRowsOrLegacy } from "./planned-sets";
import { buildSessionExercises, sessionExercisesFromDraft, sessionPayloadExercises } from "./session";
import { dominantBodyPart, sessionMuscleStates } from "./session-muscles";
import { buildSessionSummary, sessionHistoryRows } from "./session-summary";
import { countExerciseSets, sessionTotals } from "./set-maths";
import { routineToTrainingForm, trainingExercisesPayload } from "./training-form";
import { logsByIsoDate, recentPersonalRecords, workoutSummaryStatsFromLog } from "./training-week";

// Parsed, because no type would let such records pass.
const oddRows = `[null, 5, "row", {}, {
  "exerciseId": "x", "exercise": "squat", "sets": {}, "reps": [null], "notes": 7, "setRows": [null, {"weight": [], "reps": {}}],
  "dayOfWeek": "Monday", "order": [], "secondaryMuscles": "glutes", "bodyPart": "chest"
}, { "exerciseId": "y", "notes": { "setTargets": "ten", "text": 5, "targetWeightKg": "x" }, "setData": { "reps": 5 } }]`;

test.each(["null", "7", '"words"', "{}", "[]", oddRows])(
  "records of a wrong shape are read as empty: %s",
  (json) => {
    const rows = JSON.parse(json);
    const log = { workoutDate: "soon", exercises: rows };
    const logs = [log, { workoutDate: "2026-03-05", exercises: rows }];
    const t = (key: string) => key;

    for (const list of [rows, logs]) {
      expect(recentPersonalRecords(list, "en")).toEqual([]);
      expect(previousExerciseStats(withLoggedSetsOnly(list), "x").weightKg).toBeNull();
      expect(previousSetRows(list, "x")).toEqual([]);
      expect(logsByIsoDate(list).size).toBeLessThan(2);
      expect(sessionHistoryRows(list).every((row) => row.tonnageKg === 0)).toBe(true);
    }
    expect(buildSessionSummary(workoutSummaryStatsFromLog(log, "", "en", rows)).tonnageKg).toBe(0);
    expect(sessionTotals(rows).volumeKg + countExerciseSets(rows)).toBeLessThan(3);
    expect(sessionPayloadExercises(sessionExercisesFromDraft(rows)).length).toBeLessThan(2);
    expect([null, "chest"]).toContain(dominantBodyPart(rows));
    expect(Object.keys(sessionMuscleStates(rows)).length).toBeLessThan(2);

    const routine = { id: "r", name: rows, exercises: rows, daysPerWeek: rows, sessionNames: rows };
    const form = routineToTrainingForm(routine);
    expect(trainingExercisesPayload(form.exercises).length).toBe(buildSessionExercises(routine).length);
    expect(clientWorkoutRoutines(rows, "me")).toEqual([]);
    expect(planWeekDays(routine).length).toBeLessThan(8);
    const slides = {
      workoutPlans: [routine],
      activeDayByRoutine: {},
      preferredDay: 0,
      translate: t,
      locale: "en",
    };
    expect(buildWorkoutPlanSlides(slides)).toHaveLength(1);

    const exercise = { name: rows, equipment: rows };
    expect([
      exerciseMatchesEquipment(exercise, ["rope"]),
      isHomeFriendlyExercise(exercise, ["rope"]),
    ]).toEqual([false, false]);
    for (const row of Array.isArray(rows) ? rows.slice(3) : []) {
      expect(setRowsOrLegacy(row).length).toBeGreaterThan(0);
      expect(formatWorkoutExerciseMeta(row, t)).not.toContain("object");
    }
  },
);
