import { forgetItemsOf, writeLocalDataOwner } from "@/data/device/data-owner";
import { pushRecentActivityId, readRecentActivityIds } from "@/data/device/recent-activities";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { searchActivities } from "./activity-names";

const KEY = "korvane.recentActivities.ann";
const DEFAULTS = ["strength", "hike", "stairClimber", "bike", "walk"];

beforeEach(() => writeLocalDataOwner("ann"));

test("an activity is found by its name in the interface's language and by its id", () => {
  const found = (query: string, language: "en" | "de" | "ar") =>
    searchActivities(query, language).map(({ id }) => id);
  expect(found(" STAIR ", "en")).toEqual(["stairClimber"]);
  expect(found("run", "ar")).toEqual(expect.arrayContaining(["run", "inclineRun"]));
  expect(found("سباحة", "ar")).toContain("swim");
  expect(found("schwimm", "de")).toContain("swim");
  expect(found("schwimm", "en")).toEqual([]);
  expect([found("", "en").length, found("", "en")[0], found("", "en").at(-1)]).toEqual([
    56,
    "aerobics",
    "yoga",
  ]);
});

test.each([
  ["nothing", null, DEFAULTS],
  ["an empty list", "[]", DEFAULTS],
  ["something else", '{"yoga":1}', DEFAULTS],
  ["half a text", '["yoga"', DEFAULTS],
  ["activities of another version too", '["yoga","parkour",7,"walk"]', ["yoga", "walk"]],
  ["only activities of another version", '["parkour"]', []],
])("with %s stored, the recent activities are right", (_name, stored, recent) => {
  writeDeviceItem(KEY, stored);
  expect(readRecentActivityIds()).toEqual(recent);
});

test("each account on a phone has recent activities of its own", () => {
  writeDeviceItem(KEY, '["yoga"]');
  writeLocalDataOwner("ben");
  expect(readRecentActivityIds()).toEqual(DEFAULTS);
  pushRecentActivityId("golf");
  writeLocalDataOwner("ann");
  expect(readRecentActivityIds()).toEqual(["yoga"]);
  pushRecentActivityId("swim");
  writeLocalDataOwner("ben");
  expect(readRecentActivityIds()).toEqual(["golf", ...DEFAULTS]);
  forgetItemsOf("ben");
  expect(readRecentActivityIds()).toEqual(DEFAULTS);
  writeLocalDataOwner("ann");
  expect(readRecentActivityIds()).toEqual(["swim", "yoga"]);
});

test("the last activity comes first, without duplicates, and eight are stored", () => {
  writeDeviceItem(KEY, null);
  pushRecentActivityId("yoga");
  pushRecentActivityId("hike");
  expect(readRecentActivityIds()).toEqual(["hike", "yoga", "strength", "stairClimber", "bike", "walk"]);
  for (const id of ["golf", "swim", "run"] as const) pushRecentActivityId(id);
  expect(JSON.parse(readDeviceItem(KEY) ?? "")).toEqual([
    "run",
    "swim",
    "golf",
    "hike",
    "yoga",
    "strength",
    "stairClimber",
    "bike",
  ]);
});
