import type { LifestyleMetrics } from "../day/records";
import { buildDayMetricValues, type DaySources } from "./day-values";
import type { HealthDay } from "./records";

const TODAY = "2026-05-04";
const notes = (content: object): LifestyleMetrics => ({ notes: JSON.stringify(content) });
const drinks = [{ id: "tea", liters: 0.5 }];

test.each<[string, DaySources, object]>([
  [
    "sleep of the health store before that of the log",
    { healthDay: { sleepMinutes: 420 }, lifestyle: { sleepHours: 6 } },
    { sleep: 420, sleepFromHealth: true },
  ],
  [
    "no night and no mindful minutes where both were set back to 0",
    { lifestyle: { sleepHours: 0, notes: JSON.stringify({ mindfulMinutes: 0 }) } },
    { sleep: null, mindfulMinutes: null },
  ],
  ["logged hours in minutes", { lifestyle: { sleepHours: "6.25" } }, { sleep: 375, sleepFromHealth: false }],
  [
    "a logged 0 hides no drinks",
    { lifestyle: { waterLiters: 0, ...notes({ drinks }) }, healthDay: { waterLiters: 1.2 } },
    { hydration: 0.5 },
  ],
  [
    "logged water before that of the store",
    { lifestyle: { waterLiters: 2 }, healthDay: { waterLiters: 1 } },
    { hydration: 2 },
  ],
  [
    "workouts and activities together",
    {
      lifestyle: notes({ activities: [{ durationMin: 20 }] }),
      completedWorkouts: [
        null as never,
        { name: "Swim", duration: 45 },
        { routine: { name: "Legs" }, name: "Copy", duration: null },
      ],
    },
    {
      activity: 65,
      activityWorkouts: [
        { name: "Swim", minutes: 45 },
        { name: "Legs", minutes: 0 },
      ],
    },
  ],
  [
    "a period day without its flow",
    { lifestyle: notes({ cycle: { period: true } }), healthDay: { menstrualFlow: "light" } },
    { cycle: "unspecified" },
  ],
  [
    "no period logged",
    { lifestyle: notes({ cycle: { period: false, flow: "heavy" } }), healthDay: { menstrualFlow: "light" } },
    { cycle: "light" },
  ],
  [
    "nothing at all",
    {},
    { hydration: 0, activity: 0, steps: null, sleep: null, weight: null, cycle: null, latestDates: {} },
  ],
])("%s", (_name, sources, expected) => {
  expect(buildDayMetricValues(sources)).toMatchObject(expected);
});

const latest = (value: number, date: string): HealthDay => ({ latest: { bodyMassKg: { value, date } } });

test.each<[string, HealthDay, string | null, object]>([
  [
    "today's own value wins",
    { bodyMassKg: 80.4 },
    "2026-05-03",
    { weight: 80.4, weightFromHealth: true, latestDates: {} },
  ],
  [
    "the newer measurement wins",
    latest(79, "2026-05-01"),
    "2026-05-03T21:00:00+02:00",
    { weight: 81, latestDates: { weight: "2026-05-03" } },
  ],
  [
    "on equal dates the store wins",
    latest(79, "2026-05-03"),
    "2026-05-03T21:00:00.000Z",
    { weight: 79, weightFromHealth: false, latestDates: { weight: "2026-05-03" } },
  ],
  ["no health value", {}, "2026-05-03", { weight: 81, latestDates: { weight: "2026-05-03" } }],
  ["a measurement without its date is older than any", latest(79, "2026-05-01"), null, { weight: 79 }],
])("the weight of a day: %s", (_name, healthDay, latestWeightDate, expected) => {
  expect(
    buildDayMetricValues({ healthDay, latestWeightKg: 81, latestWeightDate, todayIso: TODAY }),
  ).toMatchObject(expected);
});
