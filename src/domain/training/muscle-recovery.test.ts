import { MUSCLE_GROUPS } from "../day/muscle-groups";
import { muscleMapStates, muscleRecoveryRows } from "./muscle-recovery";

const NOW = Date.parse("2026-05-20T08:00:00Z");
const hoursAgo = (hours: number) => new Date(NOW - hours * 3_600_000).toISOString();
const daysAgo = (days: number) => hoursAgo(days * 24);

test.each([
  [71, 2, "fatigued"],
  [72, 3, "moderate"],
  [167, 6, "moderate"],
  [168, 7, "fresh"],
  [-5, 0, "fatigued"],
])("a group trained %i hours ago rests since %i days and is %s", (hours, days, bucket) => {
  expect(muscleRecoveryRows({ chest: hoursAgo(hours) }, NOW)[0]).toEqual({ group: "chest", days, bucket });
});

test("the more recent training decides, and the main one in a draw", () => {
  const status = {
    lastTrainedPrimary: { back: daysAgo(5), chest: daysAgo(4), neck: "yesterday" },
    lastTrainedSecondary: { back: daysAgo(1), chest: daysAgo(4), waist: daysAgo(9) },
  };
  expect(muscleMapStates(status, NOW)).toEqual({
    back: { bucket: "fatigued", isSecondary: true },
    chest: { bucket: "moderate", isSecondary: false },
    waist: { bucket: "fresh", isSecondary: true },
  });
  expect(muscleMapStates(null, NOW)).toEqual({});
});

test("the rows begin with what was trained last; the others keep their order", () => {
  const rows = muscleRecoveryRows(
    { chest: daysAgo(4), back: daysAgo(4), "upper legs": daysAgo(1), biceps: daysAgo(0) },
    NOW,
  );
  const trained = ["upper legs", "chest", "back"];
  expect(rows.map(({ group }) => group)).toEqual([
    ...trained,
    ...MUSCLE_GROUPS.filter((group) => !trained.includes(group)),
  ]);
  expect(muscleRecoveryRows(undefined, NOW).map(({ days, bucket }) => [days, bucket])).toEqual(
    MUSCLE_GROUPS.map(() => [null, "fresh"]),
  );
});
