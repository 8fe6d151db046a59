import { lastSessionByRoutine, pickFocusRoutineId, routineStatuses } from "./program-days";
import type { WorkoutLog } from "./records";

const DAYS = [{ id: "a" }, {}, { id: "b" }, { id: "c" }];
const on = (routineId: string, day: number): WorkoutLog => ({
  routineId,
  workoutDate: `2026-05-0${day}T10:00`,
});

test.each([
  ["never trained", DAYS, [], [], "a next, b idle, c idle", "a"],
  ["the second done last", DAYS, [on("a", 1), on("b", 2)], [], "a idle, b lastDone, c next", "c"],
  ["the last done last", DAYS, [on("c", 3), on("b", 2), on("c", 1)], [], "a next, b idle, c lastDone", "a"],
  ["two done at once", DAYS, [on("b", 2), on("a", 2)], [], "a lastDone, b next, c idle", "b"],
  ["only one day, done", [{ id: "a" }], [on("a", 1)], [], "a next", "a"],
  ["one begun", DAYS, [on("a", 1)], ["b"], "a lastDone, b inProgress, c idle", "b"],
  ["the one done last begun again", DAYS, [on("a", 1)], ["a"], "a inProgress, b idle, c idle", "a"],
  ["another plan's begun", DAYS, [on("a", 1)], ["x"], "a lastDone, b next, c idle", "b"],
  ["no days", null, [on("a", 1)], ["a"], "", null],
])("days in turn: %s", (_, routines, logs, inProgressRoutineIds, expected, focus) => {
  const lastSessionDates = lastSessionByRoutine(logs);
  const statuses = routineStatuses({ routines, lastSessionDates, inProgressRoutineIds });
  expect([...statuses].map(([id, { status }]) => `${id} ${status}`).join(", ")).toBe(expected);
  expect(pickFocusRoutineId(statuses)).toBe(focus);
});

test("the latest workout of a routine counts, if its log says when it was", () => {
  const logs: WorkoutLog[] = [
    on("a", 2),
    on("a", 1),
    { routineId: "b", workoutDate: "soon" },
    { workoutDate: "2026-05-01" },
  ];
  const dates = lastSessionByRoutine(logs);
  expect([...dates]).toEqual([["a", new Date("2026-05-02T10:00")]]);
  expect(routineStatuses({ routines: DAYS, lastSessionDates: dates }).get("a")?.lastDone).toBe(
    dates.get("a"),
  );
  expect(lastSessionByRoutine({} as WorkoutLog[]).size).toBe(0);
});
