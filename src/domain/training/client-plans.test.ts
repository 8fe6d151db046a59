import { exerciseCountOf, planEntriesOf } from "./client-plans";
import type { Routine } from "./records";

const day = (name: string, programId: string, orderInProgram?: number): Routine => ({
  id: name,
  name,
  programId,
  orderInProgram,
});

test("a program's days are one entry where the first of them stands, in their own order", () => {
  const entries = planEntriesOf([
    { id: "alone", programId: null },
    day("legs", "p", 2),
    { id: "other" },
    day("push", "p"),
    day("pull", "p", 1),
  ]);
  expect(entries.map(({ key }) => key)).toEqual(["alone", "p", "other"]);
  expect(entries[1]).toMatchObject({
    programId: "p",
    days: [{ id: "push" }, { id: "pull" }, { id: "legs" }],
  });
});

test("exercises are counted however a list tells their number", () => {
  const days: Routine[] = [{ exerciseCount: 4 }, { exercises: [{}, {}] }, { _count: { exercises: 3 } }, {}];
  expect(exerciseCountOf(days)).toBe(9);
});
