import {
  nextSetRow,
  parseNumericInput,
  plannedSetCount,
  plannedSets,
  renumberSets,
  setRowsOrLegacy,
  summarizeSets,
} from "./planned-sets";
import type { RoutineExercise } from "./records";

const set = (
  setNumber: number,
  weight: number | null,
  reps: number | string | null,
  rir: string | null = null,
) => ({
  setNumber,
  weight,
  reps,
  rir,
});

describe("planned sets", () => {
  const oneByOne: RoutineExercise = {
    id: "r",
    setRows: [set(2, 42.5, 8), set(1, 40, 10, "2"), set(3, null, null)],
  };
  const asList: RoutineExercise = {
    id: "r",
    sets: 3,
    setRows: [],
    notes: {
      setTargets: [
        { weightKg: 40, reps: 10, rir: "2" },
        { weightKg: 42.5, reps: 8 },
        { weightKg: 0, reps: 0 },
      ],
    },
  };
  const planned = [
    { weightKg: 40, reps: 10, rir: "2" },
    { weightKg: 42.5, reps: 8, rir: null },
    { weightKg: null, reps: null, rir: null },
  ];

  test("read the same whether they were saved one by one or as a list", () => {
    expect(plannedSets(oneByOne)).toEqual(planned);
    expect(plannedSets(asList)).toEqual(planned);
    expect(setRowsOrLegacy(asList).map(({ id, ...row }) => row)).toEqual(
      setRowsOrLegacy(oneByOne).map(({ id, ...row }) => row),
    );
  });

  test("edited one by one win over an older list", () => {
    expect(plannedSets({ ...asList, setRows: [set(1, 60, "8-12")] })).toEqual([
      { weightKg: 60, reps: "8-12", rir: null },
    ]);
  });

  test.each<[string, unknown]>([
    ["plain notes", { notes: "slowly" }],
    ["words for lists", { setRows: "three", notes: { setTargets: "four" } }],
    ["empty lists", { setRows: [null], notes: { setTargets: [] } }],
    ["nothing", {}],
  ])("are none in a row with %s", (_, row) => {
    expect(plannedSets(row as RoutineExercise)).toEqual([]);
  });

  test("are counted, else the row's own number", () => {
    expect([asList, { sets: "4" }, { sets: "x" }, {}].map(plannedSetCount)).toEqual([3, 4, 0, 0]);
  });
});

test("old rows with only a count and repetitions become sets", () => {
  const reps = (row: RoutineExercise) => setRowsOrLegacy(row).map((one) => one.reps);
  expect(setRowsOrLegacy({ id: "x", sets: 2, reps: 12 })).toEqual([
    { id: "legacy-x-1", ...set(1, null, 12) },
    { id: "legacy-x-2", ...set(2, null, 12) },
  ]);
  expect(reps({ sets: 3, reps: [12, 10] })).toEqual([12, 10, null]);
  expect(reps({ sets: 0, reps: "8-12" })).toEqual([null, null, null]);
});

test("a new set is like the last one, and a deleted one leaves no gap", () => {
  const rows = [set(1, 70, 10), set(2, 75, 9), set(3, 80, 8, "2")];
  expect(nextSetRow(rows)).toEqual(set(4, 80, 8, "2"));
  expect(nextSetRow([])).toEqual(set(1, null, 10));
  expect(renumberSets(rows.filter((row) => row.setNumber !== 2))).toEqual([
    set(1, 70, 10),
    set(2, 80, 8, "2"),
  ]);
});

test("a summary names the repetitions once, or all where they differ", () => {
  const summary = (...reps: (number | null)[]) =>
    summarizeSets(reps.map((count, index) => set(index + 1, null, count)));
  expect(summary(10, 10, 10)).toEqual({ sets: 3, reps: 10 });
  expect(summary(12, 10, null)).toEqual({ sets: 3, reps: "12·10·–" });
  expect(summary(null)).toEqual({ sets: 1, reps: null });
  expect(summary()).toBeNull();
  expect(summarizeSets([null as never, set(1, null, 8)])).toEqual({ sets: 1, reps: 8 });
});

test("a typed number is read strictly", () => {
  expect([" 12.5 ", "12,5", "12 kg", "", null, "0"].map(parseNumericInput)).toEqual([
    12.5,
    null,
    null,
    null,
    null,
    0,
  ]);
});
