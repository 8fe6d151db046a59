import {
  DAY_METRIC_IDS,
  normalizeDayMetricPreferences,
  pickHealthFields,
  pickSleepStages,
} from "./day-metrics";

test("without stored preferences seven metrics show and all but the cycle are shared", () => {
  const preferences = normalizeDayMetricPreferences(null);
  expect(preferences.order).toEqual(DAY_METRIC_IDS);
  expect(preferences.visible).toEqual([
    "hydration",
    "steps",
    "sleep",
    "activity",
    "caloriesBurned",
    "floors",
    "weight",
  ]);
  expect(preferences.sharedWithCoach).toEqual(DAY_METRIC_IDS.filter((id) => id !== "cycle"));
});

test("stored preferences keep their order, lose unknown ids, and may show nothing", () => {
  const preferences = normalizeDayMetricPreferences({
    order: ["weight", "steps", "weight", "aura"],
    visible: [],
    sharedWithCoach: ["aura", "steps", "weight"],
  });
  expect(preferences.order.slice(0, 3)).toEqual(["weight", "steps", "hydration"]);
  expect(preferences.order).toHaveLength(DAY_METRIC_IDS.length);
  expect(preferences.visible).toEqual([]);
  expect(preferences.sharedWithCoach).toEqual(["weight", "steps"]);
});

test("only valid values of a health day are kept", () => {
  const stage = { stage: "rem", start: "2026-03-05T01:00:00Z", end: "2026-03-05T02:00:00Z" };
  const day = {
    date: "2026-03-05",
    steps: 0,
    floors: -1,
    vo2Max: Number.POSITIVE_INFINITY,
    activeCalories: "300",
    wristTemperatureCelsius: 45,
    sleepStart: "late",
    sleepEnd: "2026-03-05T06:00:00Z",
    menstrualFlow: "extreme",
  };
  const kept = { steps: 0, sleepEnd: day.sleepEnd };
  expect(pickHealthFields({ ...day, sleepStages: { rem: 60 } })).toEqual(kept);
  expect(pickHealthFields({ ...day, sleepStages: [{ ...stage, source: "watch" }] })).toEqual({
    ...kept,
    sleepStages: [stage],
  });
  expect(pickHealthFields(null)).toEqual({});
  expect(pickSleepStages([{ ...stage, end: stage.start }, { ...stage, stage: "light" }, null])).toBeNull();
  expect(pickSleepStages(Array(400).fill(stage))).toHaveLength(300);
});
