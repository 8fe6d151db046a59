import {
  clientForLabel,
  clientInitials,
  formatAssignmentStatus,
  formatSignedWeight,
  formatWeightKpi,
  resolveComplianceRate,
  todayStripItems,
} from "./client-texts";

const NOW = new Date("2026-03-12T12:00:00Z");
beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

const t = ((key: string, values: Record<string, unknown> = {}) =>
  [key.split(".").at(-1), ...Object.values(values)].join(" ")) as never;

test.each([
  [1.25, "weightUp 1.3"],
  ["-2", "weightDown 2"],
  [-0.04, "weightSame"],
  ["abc", "—"],
  ["", "—"],
  [null, "—"],
])("a change of %p kg reads %p", (change, text) => {
  expect(formatSignedWeight(change, t)).toBe(text);
});

test("without a change the latest weight shows", () => {
  expect([formatWeightKpi(null, 80.04, t), formatWeightKpi(1, 80, t), formatWeightKpi(null, "", t)]).toEqual([
    "latestWeight 80",
    "weightUp 1",
    "—",
  ]);
});

test.each([
  [-3, "clientForDays 1"],
  [59, "clientForDays 59"],
  [60, "clientForMonths 1"],
  [730, "clientForMonths 23"],
  [731, "clientForYears 2"],
])("a client since %p days", (days, text) => {
  expect(clientForLabel(new Date(NOW.getTime() - days * 86_400_000), t)).toBe(text);
});

test("an unreadable start of coaching shows nothing", () => {
  expect([clientForLabel("soon", t), clientForLabel(null, t)]).toEqual([null, null]);
});

test("the strip tells what is done, open or unknown", () => {
  const strip = todayStripItems(
    {
      meals: { logged: 3, planned: 3 },
      supplements: { taken: 1, planned: 2 },
      weightKg: 80.25,
      steps: 12345,
    },
    { t, locale: "en" },
  );
  expect(strip.map(({ id, value, tone }) => [id, value, tone])).toEqual([
    ["meals", "3/3", "done"],
    ["workout", "—", "plain"],
    ["supplements", "1/2", "open"],
    ["weight", "80.3", "plain"],
    ["steps", "12.3K", "plain"],
    ["active", "no", "plain"],
  ]);
  const [meals, workout] = todayStripItems({ workout: { hasLog: true } }, { t, locale: "en" });
  expect([meals?.value, workout?.spokenValue, workout?.tone]).toEqual(["—", "workoutStarted", "open"]);
  expect(todayStripItems(null, { t, locale: "en" })).toEqual([]);
});

test("adherence comes from the progress once that has arrived", () => {
  const client = { workoutsTotal: 4, complianceRate: 75 };
  expect(resolveComplianceRate({ complianceRate: 0 }, client, true)).toBe(0);
  expect(resolveComplianceRate(null, client, true)).toBeNull();
  expect(resolveComplianceRate(null, client, false)).toBe(75);
  expect(resolveComplianceRate(null, { ...client, workoutsTotal: 0 }, false)).toBeNull();
});

test("a status without a translation shows as it is", () => {
  const keys = ((key: string) => key) as never;
  expect([formatAssignmentStatus("frozen", keys), formatAssignmentStatus("", keys)]).toEqual(["frozen", "—"]);
  expect(formatAssignmentStatus("active", t)).toBe("active");
});

test("initials are those of the first two names", () => {
  expect(["ada king lovelace", " ", "", null, "édith"].map(clientInitials)).toEqual([
    "AK",
    "",
    "?",
    "?",
    "É",
  ]);
});
