import { readableRecord } from "./record-kinds";

const SPOILT = { a: { b: 1 } };

test.each([
  [
    "dailyLog",
    {
      logDate: "2026-05-01T00:00:00.000Z",
      mealLogs: [{ id: "1", notes: SPOILT, foods: [null, { unit: "g", quantity: "2" }] }],
    },
    { logDate: "2026-05-01T00:00:00.000Z", mealLogs: [{ id: "1", foods: [{ unit: "g", quantity: "2" }] }] },
  ],
  [
    "dailyLog",
    {
      lifestyleMetrics: {
        steps: "900",
        notes: JSON.stringify({ drinks: SPOILT, feelTags: ["calm", SPOILT], x: 1 }),
      },
    },
    { lifestyleMetrics: { steps: "900", notes: JSON.stringify({ feelTags: ["calm"], x: 1 }) } },
  ],
  ["dailyLog", { mealLogs: SPOILT, trainerNote: [], updatedAt: "soon" }, {}],
  [
    "workoutLog",
    { name: SPOILT, workoutDate: SPOILT, exercises: [7, { sets: 3 }] },
    { name: {}, exercises: [{ sets: 3 }] },
  ],
  ["measurement", { weight: SPOILT, waist: "80.5", photos: "none" }, { waist: "80.5" }],
  [
    "program",
    { title: { en: "Strong", de: 1, ar: null }, routines: 5 },
    { title: { en: "Strong", de: "1", ar: null } },
  ],
  [
    "routine",
    { exercises: [{ reps: { min: 8, max: [] }, notes: SPOILT, setRows: {} }] },
    { exercises: [{ reps: { min: 8 }, notes: SPOILT }] },
  ],
  ["health", { date: "2026-05-01", steps: "many", sleepStages: "deep" }, { date: "2026-05-01" }],
] as const)("of a %s only what can't be read is left out", (collection, spoilt, readable) => {
  expect(readableRecord(collection, spoilt)).toEqual(readable);
});

test("valid records stay unchanged, including numbers as text, texts by language and unknown fields", () => {
  const workout = {
    id: "w",
    serverId: { from: "elsewhere" },
    name: { en: "Legs", de: null },
    duration: "45",
    workoutDate: "2026-05-01",
    exercises: [{ exercise: { name: "Squat", instructions: [1] }, setData: [{ reps: "8", weightKg: null }] }],
  };
  expect(JSON.stringify(readableRecord("workoutLog", workout))).toBe(JSON.stringify(workout));
  const day = { lifestyleMetrics: { notes: '{ "drinks": [] }' } };
  expect(readableRecord("dailyLog", day)).toEqual(day);
});
