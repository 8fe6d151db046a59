import { noteIdChange } from "@/data/device/programs/stable-ids";
import {
  clearAllCollections,
  getRecord,
  listRecords,
  putRecord,
  setLocalDataOwner,
} from "@/data/device/records";
import { serially } from "@/data/serially";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { deviceRepository as device } from "./repository";

beforeEach(async () => {
  await setLocalDataOwner("ann");
  await clearAllCollections();
});

const stored = (id: string) => getRecord<Routine>("routine", id);

/** A routine on the device with these rows. A row's id is also its exercise's. */
async function routineWith(rows: RoutineExercise[], id = "r1", fields: object = {}): Promise<string> {
  const exercises = rows.map((row, order) => ({ exerciseId: row.id, order, ...row }));
  await putRecord("routine", id, {
    id,
    name: id,
    exercises,
    createdAt: "2026-01-01T00:00:00.000Z",
    ...fields,
  });
  return id;
}

test("a program's days keep their order, and stay when the program goes", async () => {
  const { data: program } = await device.createProgram({ title: "Spring" });
  const [first, second, third] = await Promise.all(
    ["Push", "Pull", "Legs"].map(
      async (name) => (await device.addRoutineToProgram(program.id, { name })).data.id,
    ),
  );
  await device.reorderProgramRoutines(program.id, [third ?? "", first ?? ""]);
  const { data: days } = await device.getProgram(program.id);
  // "Pull" isn't in the new order, so it keeps its place, which "Push" gets as well.
  const places = days?.routines.map(({ name, orderInProgram }) => `${orderInProgram} ${name}`);
  expect(places?.sort()).toEqual(["0 Legs", "1 Pull", "1 Push"]);
  const { data: copy } = await device.cloneRoutine(second ?? "", { name: "Pull copy" });
  expect(copy).toMatchObject({ name: "Pull copy", programId: program.id, orderInProgram: 2 });

  const { data } = await device.deleteProgram(program.id);
  expect(data.orphanedRoutineIds.sort()).toEqual([first, second, third, copy.id].sort());
  expect((await device.getProgram(program.id)).data).toBeNull();
  expect(await listRecords("routine")).toEqual(
    Array(4).fill(expect.objectContaining({ programId: null, orderInProgram: null })),
  );
});

test("a set whose row is sent while the change waits for its turn is changed all the same", async () => {
  const set = { id: "set", setNumber: 1, reps: 5 };
  const id = await routineWith([{ id: "row", setRows: [set] }]);
  const sending = serially(`routine ${id}`, async () => {
    await new Promise((answered) => setTimeout(answered, 20));
    await routineWith([{ id: "row there", setRows: [{ ...set, id: "set there" }] }]);
    for (const one of ["row", "set"]) noteIdChange(one, `${one} there`);
  });
  await device.updateExerciseSet("row", "set", { reps: 8 });
  await sending;
  expect(await stored(id)).toMatchObject({ exercises: [{ setRows: [{ id: "set there", reps: 8 }] }] });
});

test("a program that the server lets nobody edit stays so in the mirror", async () => {
  await putRecord("program", "coach", { id: "coach", canEdit: false });
  await putRecord("program", "own", { id: "own" });
  const { data } = await device.listPrograms();
  expect(Object.fromEntries(data.map(({ id, canEdit }) => [id, canEdit]))).toEqual({
    coach: false,
    own: true,
  });
});

test("lists take page, owner and kind", async () => {
  await routineWith([], "a", { createdAt: "2026-01-01", createdById: "ann" });
  await routineWith([], "b", { createdAt: "2026-01-03", createdById: "ann", isTemplate: true });
  await routineWith([], "c", { createdAt: "2026-01-02", createdById: "bob", assignedToId: "ann" });
  const ids = async (params?: Parameters<typeof device.listRoutines>[0]) =>
    (await device.listRoutines(params)).data.map(({ id }) => id).join("");
  expect(await ids()).toBe("bca");
  expect(await ids({ limit: 2 })).toBe("bc");
  expect(await ids({ isTemplate: "false" })).toBe("ca");
  expect(await ids({ createdById: "ann", isTemplate: "true" })).toBe("b");
  expect(await ids({ assignedToId: "ann" })).toBe("c");
});

test("sets planned as a list are there when one is added, and every change is one version", async () => {
  const notes = {
    text: "slow",
    setTargets: [
      { weightKg: 60, reps: 8 },
      { weightKg: 50, reps: 10 },
    ],
  };
  await routineWith([{ id: "squat", sets: 2, notes, setRows: [] }]);
  const { data: added } = await device.addExerciseSet("squat", { reps: 12 });
  expect(added).toMatchObject({ setNumber: 3, weight: 50, reps: 12 });
  const sets = async () => (await stored("r1"))?.exercises?.[0]?.setRows ?? [];
  expect((await sets()).map(({ weight, reps }) => [weight, reps])).toEqual([
    [60, 8],
    [50, 10],
    [50, 12],
  ]);
  expect(new Set((await sets()).map(({ id }) => id)).size).toBe(3);

  await device.updateExerciseSet("squat", added.id ?? "", { weight: null });
  await device.deleteExerciseSet("squat", (await sets())[0]?.id ?? "");
  expect((await sets()).map(({ setNumber, weight }) => [setNumber, weight])).toEqual([
    [1, 50],
    [2, null],
  ]);
  await device.updateRoutineExercise("squat", { note: "slower", exercise: null });
  await device.updateRoutine("r1", { name: "Legs", exercises: [] });
  const routine = await stored("r1");
  expect(routine).toMatchObject({ name: "Legs", version: 4 });
  expect(routine?.exercises?.[0]).toMatchObject({ sets: 2, notes: { ...notes, text: "slower" } });
});

test("changes of one routine that are made at once all stay", async () => {
  await routineWith([{ id: "a" }, { id: "b" }, { id: "c" }]);
  await Promise.all([
    device.updateRoutineExercise("a", { restSeconds: 60 }),
    device.addExercisesToRoutine("r1", { exerciseIds: ["d"], exercises: [{ id: "d", name: "Dip" }] }),
    device.reorderRoutineExercises("r1", ["c", "a", "b"]),
    device.createSuperset({ routineExerciseIds: ["a", "b"] }),
    device.deleteRoutineExercise("b"),
  ]);
  const { data } = await device.getRoutine("r1");
  expect(data?.exercises?.map(({ exerciseId, restSeconds }) => [exerciseId, restSeconds])).toEqual([
    ["c", undefined],
    ["a", 60],
    ["d", null],
  ]);
  expect(data?.exercises?.[2]).toMatchObject({ order: 3, exercise: { name: "Dip" }, sets: 3 });
  expect(data?.version).toBe(5);
});

test("a replaced list keeps what is known of its exercises", async () => {
  await routineWith([{ id: "a", exercise: { id: "a", name: "Squat" } }, { id: "b" }]);
  const { data } = await device.replaceRoutineExercises("r1", {
    exercises: [
      { exerciseId: "b", sets: 4 },
      { exerciseId: "a", setRows: [{ setNumber: 1, reps: 5 }] },
    ],
  });
  expect(data.exercises).toMatchObject([
    { exerciseId: "b", exercise: null, sets: 4, order: 0 },
    {
      exerciseId: "a",
      exercise: { name: "Squat" },
      sets: 3,
      order: 1,
      setRows: [{ id: expect.any(String) }],
    },
  ]);
});

test("an edit is later than the record that it changes, even when the server's clock runs ahead", async () => {
  const pulledAt = new Date(Date.now() + 60_000).toISOString();
  await routineWith([{ id: "a" }], "r1", { pulledAt });
  await device.updateRoutineExercise("a", { restSeconds: 60 });
  expect(((await stored("r1"))?.updatedAt ?? "") > pulledAt).toBe(true);
});

test.each([
  ["Program not found on this device", () => device.updateProgram("x", {})],
  ["Program not found on this device", () => device.addRoutineToProgram("x", {})],
  ["Routine not found on this device", () => device.addExercisesToRoutine("x", { exerciseIds: [] })],
  ["Exercise row not found on this device", () => device.reorderRoutineExercises("r1", ["a", "x"])],
  ["Exercise row not found on this device", () => device.deleteRoutineExercise("x")],
  ["Set not found on this device", () => device.deleteExerciseSet("a", "x")],
  ["A superset needs at least one exercise row", () => device.createSuperset({ routineExerciseIds: [] })],
  ["One or more exercise rows not found", () => device.createSuperset({ routineExerciseIds: ["a", "x"] })],
  ["A superset cannot span two routines", () => device.createSuperset({ routineExerciseIds: ["a", "b"] })],
  ["A superset needs at least two exercises", () => device.createSuperset({ routineExerciseIds: ["a"] })],
])("says %s", async (message, change) => {
  await routineWith([{ id: "a" }]);
  await routineWith([{ id: "b" }], "r2");
  await expect(change()).rejects.toThrow(message);
});
