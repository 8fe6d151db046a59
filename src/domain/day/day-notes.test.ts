import { mergeDailyLogNotes, readDailyLogNotesObject, touchesDailyLogNotes } from "./day-notes";
import type { DailyLogUpsert } from "./records";

const AT = "2026-03-05T08:00:00.000Z";
beforeEach(() => jest.useFakeTimers({ now: new Date(AT) }));
afterEach(() => jest.useRealTimers());

test.each<[string, unknown, DailyLogUpsert, object]>([
  ["a first value", undefined, { coffeeCups: 2 }, { textNote: "", coffeeCups: 2 }],
  ["a plain note", "Tired", { mindfulMinutes: 5 }, { textNote: "Tired", mindfulMinutes: 5 }],
  ["broken JSON", "{oops", { coffeeCups: 1 }, { textNote: "{oops", coffeeCups: 1 }],
  ["an emptied plain note", "Tired", { notes: "" }, { textNote: "" }],
  ["an empty text beside other notes", '{"textNote":"Tired"}', { notes: "" }, { textNote: "Tired" }],
  ["unknown fields", '{"weather":"rain"}', { cycle: null }, { weather: "rain", cycle: null }],
  [
    "an activity",
    "Tired",
    { activityLog: { id: "run" } },
    { textNote: "Tired", activities: [{ id: "run", loggedAt: AT }] },
  ],
  [
    "a whole list of drinks beside a new one",
    '{"drinks":[{"id":"tea"}]}',
    { drinkLog: { id: "milk" }, drinks: [{ id: "water" }] },
    { drinks: [{ id: "water" }] },
  ],
])("merges %s", (_what, notes, update, merged) => {
  expect(JSON.parse(mergeDailyLogNotes(notes, update))).toEqual(merged);
});

test("lists keep their newest entries and the time that an entry brings", () => {
  const entries = Array.from({ length: 70 }, (_, index) => ({ id: String(index), loggedAt: "then" }));
  const notes = mergeDailyLogNotes(JSON.stringify({ activities: entries.slice(0, 40) }), {
    activityLog: { id: "new", loggedAt: "now" },
    drinks: entries,
  });
  const { activities = [], drinks = [] } = readDailyLogNotesObject(notes);
  expect(activities).toHaveLength(40);
  expect([activities?.[0]?.id, activities?.at(-1)]).toEqual(["1", { id: "new", loggedAt: "now" }]);
  expect([drinks?.length, drinks?.[0]?.id]).toEqual([60, "10"]);
});

test("a plain note is no notes object, and numbers of the day touch no notes", () => {
  expect(readDailyLogNotesObject("Tired")).toEqual({});
  expect(touchesDailyLogNotes({ date: "2026-03-05", waterLiters: 2 })).toBe(false);
  expect(touchesDailyLogNotes({ cycle: null })).toBe(true);
});
