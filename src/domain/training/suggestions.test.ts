import type { Routine } from "./records";
import { suggestedExercises, weekdayToExtend, workoutToExtend } from "./suggestions";

test.each<[string, Routine[], string | undefined]>([
  [
    "one that was assigned",
    [
      { id: "a", createdById: "me" },
      { id: "b", assignedToId: "me" },
    ],
    "b",
  ],
  ["an own one", [{ id: "a" }, { id: "b", createdById: "me" }], "b"],
  ["no template", [{ id: "a", isTemplate: true, createdById: "me" }, { id: "b" }], "b"],
  ["a template where there is nothing else", [{ id: "a", isTemplate: true }], "a"],
  ["none", [], undefined],
])("suggestions go to %s", (_, routines, expected) => {
  expect(workoutToExtend(routines, "me")?.id).toBe(expected);
});

test("at most twelve exercises are suggested; those that go make room for the next", () => {
  const pool = Array.from({ length: 16 }, (_, index) => ({ id: `${index}` }));
  const workout = { exercises: [{ exerciseId: "0" }, { exercise: { id: "1" } }] };
  const ids = suggestedExercises([{ name: "Nameless" }, ...pool], workout, new Set(["2"])).map(
    ({ id }) => id,
  );
  expect(ids).toEqual(pool.slice(3, 15).map(({ id }) => id));
});

test.each([
  ["today's day", [0, 2], 2],
  ["the first day, when today has none", [4, 1], 1],
  ["Monday in an empty workout", [], 0],
])("an exercise goes to %s", (_, days, expected) => {
  const wednesday = new Date(2026, 4, 6);
  expect(weekdayToExtend({ exercises: days.map((dayOfWeek) => ({ dayOfWeek })) }, wednesday)).toBe(expected);
});
