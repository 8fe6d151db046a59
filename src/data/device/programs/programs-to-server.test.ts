import { asArray, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { deviceRepository as device } from "@/sync/on-device/repository";
import { DEMO_PASSWORD as password } from "../../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../../test/running-platform";
import { authClient } from "../../server/auth-client";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { noteOrigin } from "../data-origin";
import { exportLocalData, importLocalData } from "../export-file";
import { ownedJob } from "../owned-job";
import { clearAllCollections, listEntries, listRecords, putRecords, setLocalDataOwner } from "../records";
import { pushDeviceProgramsToServer, removeUploadedPrograms } from "./programs-to-server";
import { pullServerProgramsToDevice } from "./pull";

const platform = runningPlatform();
let owner = "";

/** The request that gets no response, counted from now on. */
let breaksAt = Number.POSITIVE_INFINITY;
/** Runs while the exercises of a day are being sent. */
let meanwhile: (() => Promise<unknown>) | null = null;
// Only the date stands still: what happens "later" is then plainly later.
const RUNNING = ["setTimeout", "clearTimeout", "setInterval", "clearInterval", "setImmediate"] as const;
const later = () => jest.setSystemTime(Date.now() + 60_000);
beforeAll(() => {
  jest.useFakeTimers({
    doNotFake: [...RUNNING, "clearImmediate", "nextTick", "queueMicrotask", "performance"],
  });
  const through = globalThis.fetch;
  globalThis.fetch = (async (address, init) => {
    const response = await through(address, init);
    const edit = String(address).endsWith("/exercises") ? meanwhile : null;
    if (edit) meanwhile = null;
    await edit?.();
    if (--breaksAt === 0) throw new TypeError("Network request failed");
    return response;
  }) as typeof fetch;
});

async function startOver(): Promise<void> {
  breaksAt = Number.POSITIVE_INFINITY;
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  owner = (await authClient.getSession()).data?.user.id ?? "";
  await setLocalDataOwner(owner);
  await clearAllCollections();
}
beforeEach(startOver);

const toServer = () => pushDeviceProgramsToServer();

/** Returns a function that restores the phone's present programs. */
async function copyOfPhone(): Promise<() => Promise<void>> {
  const collections = await Promise.all(
    (["program", "routine"] as const).map(async (name) => [name, await listEntries(name)] as const),
  );
  return async () => {
    await clearAllCollections();
    for (const [name, entries] of collections) await putRecords(name, entries);
  };
}

const programOf = async (id: string) => unwrap(await programs.get(id)) as Program;
const routineOf = async (id: string) => unwrap(await routines.get(id)) as Routine;
const exercisesIn = ({ exercises }: Routine) => asArray(exercises).map(({ exerciseId }) => exerciseId);
const own = <Item extends { createdById?: string | null }>(all: readonly Item[]) =>
  all.filter(({ createdById }) => createdById === owner);

test("an old phone with an interrupted upload duplicates no programs that another phone has uploaded from its backup", async () => {
  for (let at = 1, isDone = false; !isDone; at += 3) {
    await startOver();
    const { data: cellar } = await device.createProgram({ title: "Cellar" });
    for (const [name, exerciseIds] of [
      ["Push", ["bench-press", "squat"]],
      ["Pull", ["deadlift"]],
    ] as const) {
      const { data: day } = await device.addRoutineToProgram(cellar.id, { name });
      await device.addExercisesToRoutine(day.id, { exerciseIds });
    }
    await device.createRoutine({ name: "Short", exercises: [{ exerciseId: "squat" }] });
    const before = own(asArray(await programs.list({ limit: 200 }))).length;
    const backup = await copyOfPhone();
    breaksAt = at;
    isDone = await toServer().then(
      () => true,
      () => false,
    );
    breaksAt = Number.POSITIVE_INFINITY;
    const oldPhone = await copyOfPhone();

    later();
    await backup();
    await toServer();
    later();
    const [program] = asArray(await programs.list({ limit: 200 })).filter(({ title }) => title === "Cellar");
    const days = asArray((await programOf(program?.id ?? "")).routines);
    await programs.update(program?.id ?? "", { title: "Attic" });
    await routines.addExercises(days[0]?.id ?? "", { exerciseIds: ["plank"] });

    await oldPhone();
    await toServer();
    const after = own(asArray(await programs.list({ limit: 200 })));
    expect([
      at,
      after.length,
      after.map(({ title }) => title).filter((t) => t === "Cellar" || t === "Attic"),
    ]).toEqual([at, before + 1, ["Attic"]]);
    const stored = asArray((await programOf(program?.id ?? "")).routines);
    expect([at, stored.map(({ name }) => name)]).toEqual([at, ["Push", "Pull"]]);
    expect([at, exercisesIn(await routineOf(stored[0]?.id ?? ""))]).toEqual([
      at,
      ["bench-press", "squat", "plank"],
    ]);
    expect([at, exercisesIn(await routineOf(stored[1]?.id ?? ""))]).toEqual([at, ["deadlift"]]);
    expect(asArray(await routines.list({ limit: 200 })).filter(({ name }) => name === "Short")).toHaveLength(
      1,
    );
  }
});

/** A program of the client with one day, which this phone has pulled. */
async function pulledProgram(): Promise<{ id: string; day: string }> {
  const id = unwrap(await programs.create({ title: "Spring" }))?.id ?? "";
  const day = unwrap(await programs.addRoutine(id, { name: "Legs" }))?.id ?? "";
  await routines.replaceExercises(day, { exercises: [{ exerciseId: "squat" }] });
  await pullServerProgramsToDevice(owner);
  return { id, day };
}

type Edit = (plan: { id: string; day: string }) => Promise<unknown>;
const PLANK = { exerciseIds: ["plank"] };
const here = {
  plank: (({ day }) => device.addExercisesToRoutine(day, PLANK)) as Edit,
  names: (async ({ id, day }) => {
    await device.updateProgram(id, { title: "Here" });
    await device.updateRoutine(day, { name: "Here" });
  }) as Edit,
};
const there = {
  plank: (({ day }) => routines.addExercises(day, PLANK)) as Edit,
  names: (async ({ id, day }) => {
    await programs.update(id, { title: "There" });
    await routines.update(day, { name: "There" });
  }) as Edit,
  sharing: (({ id }) => programs.update(id, { visibility: "public" })) as Edit,
};

test.each<[string, Edit[], [title: string, name: string, hasPlank: boolean]]>([
  ["an exercise here, then names there", [here.plank, there.names], ["There", "There", true]],
  ["names there, then an exercise here", [there.names, here.plank], ["There", "There", true]],
  [
    "names here, then an exercise and the sharing there",
    [here.names, there.plank, there.sharing],
    ["Here", "Here", true],
  ],
  ["names here, then there", [here.names, there.names], ["There", "There", false]],
  ["names there, then here", [there.names, here.names], ["Here", "Here", false]],
])(
  "a program that was edited on both sides is merged, and of a field edited on both, the last side wins: %s",
  async (_, edits, expected) => {
    const plan = await pulledProgram();
    for (const edit of edits) {
      later();
      await edit(plan);
    }
    later();
    // Interrupted between the two requests of a day, the upload is resumed there.
    breaksAt = 6;
    await toServer().catch(() => undefined);
    breaksAt = Number.POSITIVE_INFINITY;
    await toServer();
    const day = await routineOf(plan.day);
    expect([(await programOf(plan.id)).title, day.name, exercisesIn(day).includes("plank")]).toEqual(
      expected,
    );

    // What has arrived isn't sent again.
    later();
    await there.names(plan);
    await toServer();
    expect([(await programOf(plan.id)).title, (await routineOf(plan.day)).name]).toEqual(["There", "There"]);
  },
);

test("without a snapshot, as in records of older versions, the later version wins", async () => {
  const plan = await pulledProgram();
  const withoutPulled = async () => {
    for (const kind of ["program", "routine"] as const)
      await putRecords(
        kind,
        (await listEntries(kind)).map(([id, record]) => [id, { ...record, pulled: undefined }]),
      );
  };
  await withoutPulled();
  later();
  await here.names(plan);
  later();
  await there.names(plan);
  await toServer();
  expect([(await programOf(plan.id)).title, (await routineOf(plan.day)).name]).toEqual(["There", "There"]);
});

test("a program that was deleted here and restored from a backup replaces the server's later version", async () => {
  const plan = await pulledProgram();
  await noteOrigin(owner, "whole");
  const backup = JSON.parse(JSON.stringify(await exportLocalData({ photos: false })));
  later();
  await there.names(plan);
  await device.deleteRoutine(plan.day);
  await device.deleteProgram(plan.id);
  later();
  await importLocalData(backup);
  await toServer();
  expect([(await programOf(plan.id)).title, (await routineOf(plan.day)).name]).toEqual(["Spring", "Legs"]);
});

test("a program created again after its deletion isn't matched with the old one on the server", async () => {
  const plan = await pulledProgram();
  const arms = unwrap(await programs.addRoutine(plan.id, { name: "Arms" }))?.id ?? "";
  await routines.replaceExercises(arms, { exercises: [{ exerciseId: "deadlift" }] });
  await device.deleteRoutine(plan.day);
  await device.deleteProgram(plan.id);
  later();
  const { data: program } = await device.createProgram({ title: "Spring" });
  await device.addRoutineToProgram(program.id, { name: "Legs", exercises: [{ exerciseId: "squat" }] });
  await device.addRoutineToProgram(program.id, { name: "Arms", exercises: [{ exerciseId: "plank" }] });
  await toServer();
  const [newest] = own(asArray(await programs.list({ limit: 200 }))).filter(
    ({ title }) => title === "Spring",
  );
  const days = asArray((await programOf(newest?.id ?? "")).routines);
  expect(days.map((day) => [day.name, ...exercisesIn(day)])).toEqual([
    ["Legs", "squat"],
    ["Arms", "plank"],
  ]);
});

test("a day that an older version has created on the server without its exercises gets them", async () => {
  const { data: day } = await device.createRoutine({ name: "Made", exercises: [{ exerciseId: "squat" }] });
  later();
  const serverId = unwrap(await routines.create({ name: "Made" }))?.id ?? "";
  const storedDay = (await listRecords<Routine>("routine")).find(({ id }) => id === day.id);
  await putRecords("routine", [[day.id, { ...storedDay, serverId, listedBefore: [] }]]);
  await toServer();
  expect(exercisesIn(await routineOf(serverId))).toEqual(["squat"]);
});

test("a program created again after its deletion gets none of the old one's days", async () => {
  const plan = await pulledProgram();
  const arms = unwrap(await programs.addRoutine(plan.id, { name: "Arms" }))?.id ?? "";
  await device.deleteRoutine(plan.day);
  await device.deleteProgram(plan.id);
  later();
  const { data: program } = await device.createProgram({ title: "Spring" });
  await device.addRoutineToProgram(program.id, { name: "Legs", exercises: [{ exerciseId: "squat" }] });
  await toServer();
  const [newest] = own(asArray(await programs.list({ limit: 200 })));
  expect(asArray((await programOf(newest?.id ?? "")).routines).map(({ name }) => name)).toEqual(["Legs"]);
  expect((await routineOf(arms)).programId).toBe(plan.id);
});

const onlySquat: Edit = ({ day }) =>
  routines.replaceExercises(day, { exercises: [{ exerciseId: "squat", sets: 1 }] });

test.each<[string, { here?: Edit; there?: Edit }, string[]]>([
  ["added here", { here: here.plank }, ["squat", "deadlift", "plank"]],
  ["taken out there", { there: onlySquat }, ["squat"]],
])(
  "if another phone has uploaded the same backup, an exercise that was %s is merged, and no day is duplicated",
  async (_, edit, left) => {
    const { data: cellar } = await device.createProgram({ title: "Cellar" });
    const exercises = [{ exerciseId: "squat" }, { exerciseId: "deadlift" }];
    const { data: push } = await device.addRoutineToProgram(cellar.id, { name: "Push", exercises });
    const backup = await copyOfPhone();
    later();
    await edit.here?.({ id: cellar.id, day: push.id });
    const oldPhone = await copyOfPhone();
    later();
    await backup();
    await toServer();
    const days = async () =>
      asArray(await routines.list({ limit: 200 })).filter(({ name }) => name === "Push");
    const [sent] = await days();
    later();
    await edit.there?.({ id: sent?.programId ?? "", day: sent?.id ?? "" });
    later();
    await oldPhone();
    await toServer();
    expect((await days()).map(exercisesIn)).toEqual([left]);
  },
);

test("a retried upload isn't matched with somebody else's program of the same name", async () => {
  await device.createProgram({ title: "Cellar" });
  await platform.control.fault({ method: "POST", path: "/programs", times: 1, drop: "request" });
  await expect(toServer()).rejects.toThrow();
  const shared = { title: "Cellar", visibility: "public", status: "published", createdById: "stranger" };
  const row = { id: "shared", ...shared, createdAt: "2090-01-01" };
  await platform.control.putRecord({ table: "programs", row });
  await toServer();
  expect(own(asArray(await programs.list({ limit: 200 }))).map(({ title }) => title)).toContain("Cellar");
});

test("exercises that have their id only in the nested `exercise` are uploaded", async () => {
  const { day } = await pulledProgram();
  const exercises = ["squat", "deadlift"].map((id) => ({ exercise: { id } }));
  const storedDay = (await listRecords<Routine>("routine")).find(({ id }) => id === day);
  await putRecords("routine", [[day, { ...storedDay, exercises }]]);
  later();
  await device.updateRoutine(day, { name: "Renamed" });
  await toServer();
  expect(exercisesIn(await routineOf(day))).toEqual(["squat", "deadlift"]);
});

test("a day that is renamed during its upload is uploaded again", async () => {
  const { data: day } = await device.createRoutine({ name: "Made", exercises: [{ exerciseId: "squat" }] });
  meanwhile = () => device.updateRoutine(day.id, { name: "Renamed" });
  await toServer();
  expect(await removeUploadedPrograms(ownedJob())).toBe(true);
  await toServer();
  expect(asArray(await routines.list({ limit: 200 })).map(({ name }) => name)).toContain("Renamed");
});
