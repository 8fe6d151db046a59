import type { DailyLog } from "@/domain/day/records";
import { asArray, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { deviceRepository as device } from "@/sync/on-device/repository";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { exportEverything } from "../../hooks/storage/server-backup";
import { programRepository } from "../../hooks/training/program-repository";
import { authClient } from "../server/auth-client";
import { dailyLogs } from "../server/endpoints/daily-logs";
import { programs } from "../server/endpoints/programs";
import { routines } from "../server/endpoints/routines";
import { users } from "../server/endpoints/users";
import { type DataOrigin, noteDataHolder, noteOrigin, readOrigin } from "./data-origin";
import { writeLocalDataOwner } from "./data-owner";
import { openTable } from "./device-table";
import { editTime } from "./edit-times";
import { exportLocalData, importLocalData, whatImportReplaces } from "./export-file";
import { noteLoss } from "./lost-data";
import { photosToDownload, readImportLeft, resumeImport, switchServerDataToDevice } from "./move-to-phone";
import { switchDeviceDataToServer } from "./move-to-server";
import { clearOutbox, listOutbox, syncedServerIdFor } from "./outbox";
import {
  clearPendingPhotoBlobs,
  listPendingProgressPhotos,
  type PhotoUpload,
  savePendingPhotoBlob,
} from "./pending-photos";
import {
  clearUnsyncedProgramChanges,
  hasUnsyncedProgramChanges,
  listProgramDeletions,
  markProgramChangesUnsynced,
  rememberProgramDeletion,
} from "./programs/mirror";
import { forgetPulledServerPrograms, pullServerProgramsOnce } from "./programs/pull";
import { pushOfflineProgramChanges } from "./programs/push";
import { refreshProgramMirror } from "./programs/refresh";
import {
  COLLECTIONS,
  clearAllCollections,
  getRecord,
  listEntries,
  listRecords,
  MIGRATABLE_COLLECTIONS,
  putRecord,
  removeRecords,
  setLocalDataOwner,
} from "./records";
import { isLocalStorageMode, rememberStorageMode } from "./storage-mode";
import { isMoveRequired, noteMove, readStorageMove } from "./storage-move";
import { createStore, set } from "./stores";
import { followStorageMode, forgetServerUser, readServerUser } from "./user-storage-mode";

const platform = runningPlatform();
let owner = "";

// Which request is interrupted, counted from now on, and whether the server has processed it by then.
let breaksAt = Number.POSITIVE_INFINITY;
let carriedOut = false;
let count = 0;
/** Runs while the server is responding. */
let meanwhile: (() => void) | null = null;
let photosAre: "there" | "unreachable" | "gone" = "there";
/** By how much the phone's clock is ahead of the server's. */
let clockAhead = 0;

// Only the date stands still: what happens "later" is then plainly later.
const RUNNING = ["setTimeout", "clearTimeout", "setInterval", "clearInterval", "setImmediate"] as const;
const later = () => jest.setSystemTime(Date.now() + 60_000);

beforeAll(async () => {
  jest.useFakeTimers({
    doNotFake: [...RUNNING, "clearImmediate", "nextTick", "queueMicrotask", "performance"],
  });
  const through = globalThis.fetch;
  globalThis.fetch = (async (address, init) => {
    if (photosAre !== "there" && String(address).includes("/media/")) {
      if (photosAre === "gone") return new Response("Not found", { status: 404 });
      throw new TypeError("Network request failed");
    }
    const breaks = ++count === breaksAt;
    if (breaks && !carriedOut) throw new TypeError("Network request failed");
    jest.setSystemTime(Date.now() - clockAhead);
    const response = await through(address, init);
    jest.setSystemTime(Date.now() + clockAhead);
    meanwhile?.();
    if (breaks) throw new TypeError("Network request failed");
    return response;
  }) as typeof fetch;
});

/** A new platform and an empty phone, with a client signed in whose data are on the server. */
async function startOver() {
  breaksAt = Number.POSITIVE_INFINITY;
  meanwhile = null;
  photosAre = "there";
  clockAhead = 0;
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  const session = await authClient.getSession();
  owner = session.data?.user.id ?? "";
  await setLocalDataOwner(owner);
  forgetPulledServerPrograms(owner);
  clearUnsyncedProgramChanges();
  await clearAllCollections();
  await clearOutbox();
  await clearPendingPhotoBlobs();
  rememberStorageMode("server");
}
beforeEach(startOver);

/** Runs a job until it gets through, with the connection breaking one request later each time. */
async function throughBreaks(
  job: () => Promise<unknown>,
  { answersLost }: { answersLost: boolean },
): Promise<number> {
  carriedOut = answersLost;
  for (let at = 1; at < 80; at++) {
    count = 0;
    breaksAt = at;
    later();
    const done = await job().then(
      () => true,
      (error) => {
        if (!/Network request failed/.test(error.message)) throw error;
        return false;
      },
    );
    breaksAt = Number.POSITIVE_INFINITY;
    if (done) return at;
  }
  throw new Error("It never got through");
}

type Named = { id: string; title?: string; name?: string; routines?: Named[]; exercises?: unknown[] };
const unwrapped = async (reading: Promise<unknown>) => {
  const reply = (await reading) as { data?: unknown };
  return (reply?.data ?? reply) as Named[] & Named;
};

/** A program of the client on the server, with one day. */
async function newProgram(title: string): Promise<{ id: string; day: string }> {
  const { id } = await unwrapped(programs.create({ title }));
  const day = await unwrapped(programs.addRoutine(id, { name: `${title} day` }));
  return { id, day: day.id };
}

/** A new phone first pulls the programs from the server. */
async function takeNewPhone(): Promise<void> {
  await clearAllCollections();
  clearUnsyncedProgramChanges();
  forgetPulledServerPrograms(owner);
  await noteOrigin(owner, "elsewhere");
  await pullServerProgramsOnce(owner);
}

test.each([true, false])(
  "program edits made offline arrive exactly once, wherever the push is interrupted (responses lost: %s)",
  async (answersLost) => {
    await refreshProgramMirror();
    const [program] = await listRecords<Named>("program");
    const day = (await listRecords<Named & { programId?: string }>("routine")).find(
      ({ programId }) => programId === program?.id,
    );
    if (!program || !day) throw new Error("The demo client has no program");
    const later = new Date(Date.now() + 5000).toISOString();
    await putRecord("program", program.id, { ...program, title: "Edited here", updatedAt: later });
    await putRecord("routine", day.id, { ...day, name: "Edited day", updatedAt: later });
    await putRecord("program", "local-program-1", {
      id: "local-program-1",
      title: "Made here",
      local: true,
      createdById: owner,
    });
    await putRecord("routine", "local-routine-1", {
      id: "local-routine-1",
      name: "New day",
      programId: "local-program-1",
      local: true,
      exercises: day.exercises,
    });

    await throughBreaks(() => pushOfflineProgramChanges(), { answersLost });

    const titles = (await unwrapped(programs.list({ limit: 200 }))).map(({ title }) => title);
    expect(titles.filter((title) => title === "Made here" || title === "Edited here").sort()).toEqual([
      "Edited here",
      "Made here",
    ]);
    const made = (await unwrapped(programs.list({ limit: 200 }))).find(({ title }) => title === "Made here");
    expect((await unwrapped(programs.get(made?.id ?? ""))).routines?.map(({ name }) => name)).toEqual([
      "New day",
    ]);
    expect((await unwrapped(routines.get(day.id))).name).toBe("Edited day");
    // Public programs of others aren't mirrored.
    const own = await unwrapped(programs.list({ mine: true }));
    expect((await listRecords<Named>("program")).map(({ id }) => id).sort()).toEqual(
      own.map(({ id }) => id).sort(),
    );
  },
);

test.each(["without a connection", "on the device alone"])(
  "a weekly workout that is created or edited %s keeps its days",
  async (where) => {
    const isMoving = where === "on the device alone";
    const week = { daysPerWeek: 2, durationWeeks: 6, sessionNames: ["Push", "Pull"] };
    const { id } = await unwrapped(routines.create({ name: "Changed", ...week, assignedToId: owner }));
    await (isMoving ? switchServerDataToDevice() : refreshProgramMirror());
    later();
    const changed = { ...week, daysPerWeek: 3, sessionNames: ["Push", "Pull", "Legs"] };
    await device.updateRoutine(id, changed);
    const made = { name: "Made", ...week, isTemplate: false, assignedToId: owner };
    await device.createRoutine({ ...made, exercises: [{ exerciseId: "squat", dayOfWeek: 1 }] });
    await (isMoving ? switchDeviceDataToServer() : pushOfflineProgramChanges());

    expect(await unwrapped(routines.get(id))).toMatchObject(changed);
    const stored = await unwrapped(routines.list({ limit: 200 }));
    expect(stored.filter(({ name }) => name === "Made")).toMatchObject([made]);
  },
);

test("conflict: a day that the coach has edited, too, is kept in both versions", async () => {
  await refreshProgramMirror();
  const day = (await listRecords<Named & { programId?: string }>("routine")).find(
    ({ programId }) => programId,
  );
  if (!day) throw new Error("The demo client has no day");
  await putRecord("routine", day.id, {
    ...day,
    name: "Mine",
    pulledAt: "2026-01-01T00:00:00.000Z",
    updatedAt: new Date().toISOString(),
  });
  await routines.update(day.id, { name: "The coach's" });
  expect(await pushOfflineProgramChanges({ offlineCopySuffix: "copy" })).toMatchObject({ conflicts: 1 });
  const program = await unwrapped(programs.get(day.programId ?? ""));
  expect(program.routines?.map(({ name }) => name)).toEqual(
    expect.arrayContaining(["The coach's", "Mine (copy)"]),
  );
  const places = (program.routines as { orderInProgram?: number }[]).map((one) => one.orderInProgram);
  expect(places).toEqual(places.map((_, at) => at));

  // Until the mirror is refreshed, the device still shows its own version under the coach's day.
  later();
  await device.updateRoutine(day.id, { exercises: [] });
  await pushOfflineProgramChanges({ offlineCopySuffix: "copy" });
  expect((await unwrapped(programs.get(day.programId ?? ""))).routines).toHaveLength(
    program.routines?.length ?? 0,
  );
  expect((await unwrapped(routines.get(day.id))).name).toBe("The coach's");
});

test.each([
  ["has failed before its exercises", { method: "PUT", path: "/routines/*/exercises", status: 500 }],
  ["has lost the response with its id", { method: "POST", path: "/programs/*/routines", drop: "response" }],
  ["has succeeded", null],
] as const)("what is edited in a conflicting day after a push that %s reaches its copy", async (_, fault) => {
  const { id, day } = await newProgram("Spring");
  await refreshProgramMirror();
  later();
  await device.updateRoutine(day, { description: "Slowly" });
  await device.addExercisesToRoutine(day, { exerciseIds: ["squat"] });
  await routines.update(day, { description: "The coach's" });
  if (fault) await platform.control.fault({ ...fault, times: 1 });
  const pushed = pushOfflineProgramChanges({ offlineCopySuffix: "copy" });
  await (fault ? expect(pushed).rejects.toThrow() : pushed);
  const copies = async () =>
    (await unwrapped(programs.get(id))).routines?.filter((one) => one.id !== day) ?? [];
  const [copy] = await copies();
  await routines.update(copy?.id ?? "", { coverImage: "chosen-in-the-browser.jpg" });

  later();
  await device.updateRoutine(day, { description: "Very slowly" });
  await pushOfflineProgramChanges({ offlineCopySuffix: "copy" });
  expect(await copies()).toMatchObject([{ id: copy?.id, name: "Spring day (copy)" }]);
  expect(await unwrapped(routines.get(copy?.id ?? ""))).toMatchObject({
    description: "Very slowly",
    coverImage: "chosen-in-the-browser.jpg",
    exercises: [{ exerciseId: "squat" }],
  });
  expect(await unwrapped(routines.get(day))).toMatchObject({ description: "The coach's" });
});

const MINUTE = 60_000;

test.each([
  ["is a minute fast", MINUTE, MINUTE],
  ["is a minute slow", -MINUTE, -MINUTE],
  ["is set back by a day after the refresh", 0, -24 * 60 * MINUTE],
])(
  "conflicts are detected and the mirror is refreshed, even if the phone's clock %s",
  async (_, at, after) => {
    const soon = () => jest.setSystemTime(Date.now() + 1000);
    clockAhead = at;
    jest.setSystemTime(Date.now() + at);
    const { id, day } = await newProgram("Spring");
    await refreshProgramMirror();
    clockAhead = after;
    jest.setSystemTime(Date.now() + after - at);
    soon();
    await routines.update(day, { name: "The coach's" });
    soon();
    await device.updateRoutine(day, { name: "Mine" });
    expect(await pushOfflineProgramChanges({ offlineCopySuffix: "copy" })).toEqual({
      synced: 0,
      conflicts: 1,
    });
    const { routines: days } = await unwrapped(programs.get(id));
    expect(days?.map(({ name }) => name).sort()).toEqual(["Mine (copy)", "The coach's"]);

    // Online changes don't count as edits of the mirror.
    for (const name of ["Online", "Online again"]) {
      soon();
      await routines.update(day, { name });
      await refreshProgramMirror();
      expect(await getRecord("routine", day)).toMatchObject({ name });
    }
    expect(await pushOfflineProgramChanges()).toEqual({ synced: 0, conflicts: 0 });
  },
);

test("a mirrored program that only seems edited, by the timestamps of a slow clock, is replaced by the coach's version", async () => {
  const { id, day } = await newProgram("Legs");
  await refreshProgramMirror();
  const copies = async () => Promise.all([getRecord<Named>("program", id), getRecord<Named>("routine", day)]);
  const spoil = async (updatedAt: string) => {
    const [program, routine] = await copies();
    await putRecord("program", id, { ...program, updatedAt });
    await putRecord("routine", day, { ...routine, updatedAt });
  };
  await spoil("2098-01-01T00:00:00.000Z");
  await programs.update(id, { title: "The coach's" });
  await routines.update(day, { name: "The coach's" });
  // While something else is unsent, a day may have changed its place.
  markProgramChangesUnsynced();
  await refreshProgramMirror();
  expect(await copies()).toMatchObject([{ title: "Legs" }, { name: "Legs day" }]);
  expect(await pushOfflineProgramChanges()).toMatchObject({ conflicts: 0 });
  expect(await unwrapped(programs.get(id))).toMatchObject({
    title: "The coach's",
    routines: [{ name: "The coach's" }],
  });
  clearUnsyncedProgramChanges();
  await spoil("2099-01-01T00:00:00.000Z");
  await refreshProgramMirror();
  expect(await copies()).toMatchObject([{ title: "The coach's" }, { name: "The coach's" }]);
});

const serverDays = async () => (await unwrapped(routines.list({ limit: 200 }))).map(({ name }) => name);

test.each([true, false])(
  "offline edits that don't conflict create no copies and keep others' changes (responses lost: %s)",
  async (answersLost) => {
    const gone = await newProgram("Gone");
    const kept = await newProgram("Kept");
    later();
    await refreshProgramMirror();
    later();
    await device.deleteProgram(gone.id);
    rememberProgramDeletion("program", gone.id);
    await device.updateProgram(kept.id, { description: "Mine" });
    await device.detachRoutineFromProgram(kept.id, kept.day);
    await device.updateRoutine(kept.day, { name: "Renamed" });
    await programs.update(kept.id, { title: "The coach's" });
    const before = await serverDays();

    const deletions = listProgramDeletions();
    await throughBreaks(() => pushOfflineProgramChanges({ deletions }), { answersLost });

    expect(await unwrapped(programs.get(kept.id))).toMatchObject({
      title: "The coach's",
      description: "Mine",
    });
    const expected = before.map((name) => (name === "Kept day" ? "Renamed" : name));
    expect((await serverDays()).sort()).toEqual(expected.sort());
    expect(await getRecord("routine", gone.day)).toMatchObject({ programId: null });
  },
);

test("a refused edit doesn't block other programs, and leaves no duplicate on the device", async () => {
  const { id } = await unwrapped(programs.create({ title: "Refused" }));
  later();
  const other = await unwrapped(programs.create({ title: "Taken" }));
  await refreshProgramMirror();
  later();
  for (const one of [id, other.id]) await device.updateProgram(one, { title: "Edited" });
  const { data: day } = await device.addRoutineToProgram(id, { name: "Made here" });
  await device.addExercisesToRoutine(day.id, { exerciseIds: ["gone"] });
  await platform.control.fault({ method: "PATCH", path: `/programs/${id}`, status: 403 });
  await platform.control.fault({ method: "PUT", path: "/routines/:id/exercises", status: 404 });
  markProgramChangesUnsynced();
  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 403 });
  expect((await unwrapped(programs.get(other.id))).title).toBe("Edited");
  await refreshProgramMirror();
  expect((await unwrapped(device.getProgram(id))).routines?.map((one) => one.id)).toEqual([day.id]);
});

test("offline edits of a program that was deleted on the server are dropped with its copy; a day added offline stays", async () => {
  const { id, day } = await newProgram("Gone");
  await refreshProgramMirror();
  later();
  await device.updateProgram(id, { description: "Mine" });
  await device.updateRoutine(day, { name: "Renamed" });
  await device.addRoutineToProgram(id, { name: "Added" });
  await programs.remove(id);
  await routines.remove(day);
  expect(await pushOfflineProgramChanges()).toEqual({ synced: 1, conflicts: 0 });
  expect(await serverDays()).toContain("Added");
  await refreshProgramMirror();
  expect([await getRecord("program", id), await getRecord("routine", day)]).toEqual([null, null]);
});

test("a day created in device-only mode can be reordered and deleted offline after its move to the server", async () => {
  const { id, day: first } = await newProgram("Spring");
  await switchServerDataToDevice();
  const { data: second } = await device.addRoutineToProgram(id, { name: "Second" });
  const { data: third } = await device.addRoutineToProgram(id, { name: "Third" });
  await switchDeviceDataToServer();
  await refreshProgramMirror();
  const push = async () => {
    const deletions = listProgramDeletions();
    later();
    await pushOfflineProgramChanges({ deletions });
    return (await unwrapped(programs.get(id))).routines?.map(({ name }) => name);
  };
  await device.reorderProgramRoutines(id, [third.id, first, second.id]);
  expect(await push()).toEqual(["Third", "Spring day", "Second"]);
  await device.deleteRoutine(third.id);
  expect(await push()).toEqual(["Spring day", "Second"]);
  // The server never knew of this one.
  clearUnsyncedProgramChanges();
  const { data: fourth } = await device.addRoutineToProgram(id, { name: "Fourth" });
  await device.deleteRoutine(fourth.id);
  expect(listProgramDeletions()).toEqual([]);
});

test("program edits made in device-only mode move to the server, whose later edits then refresh the mirror", async () => {
  const { id, day } = await newProgram("Spring");
  await routines.replaceExercises(day, { exercises: [{ exerciseId: "squat" }] });
  await switchServerDataToDevice();
  later();
  await device.updateProgram(id, { title: "Summer" });
  await device.updateRoutine(day, { name: "Renamed" });
  await device.replaceRoutineExercises(day, { exercises: [] });
  await device.addRoutineToProgram(id, { name: "Added" });
  await switchDeviceDataToServer();
  const program = await unwrapped(programs.get(id));
  expect([program.title, program.routines?.map(({ name }) => name).sort()]).toEqual([
    "Summer",
    ["Added", "Renamed"],
  ]);
  expect((await unwrapped(routines.get(day))).exercises).toEqual([]);

  later();
  await programs.update(id, { title: "Autumn" });
  await refreshProgramMirror();
  expect(await getRecord("program", id)).toMatchObject({ title: "Autumn" });
  expect(await pushOfflineProgramChanges()).toEqual({ synced: 0, conflicts: 0 });
});

test("a move to the phone replaces stale copies of programs, but keeps edits made here", async () => {
  const [elsewhere, here, given] = [
    await newProgram("Elsewhere"),
    await newProgram("Here"),
    await newProgram("Given"),
  ];
  await refreshProgramMirror();
  const copy = await getRecord<Named>("program", given.id);
  await putRecord("program", given.id, { ...copy, createdById: "coach", canEdit: false });
  later();
  await device.updateRoutine(here.day, { name: "Edited here" });
  later();
  for (const { id, day } of [elsewhere, here]) {
    await programs.update(id, { title: "Edited" });
    await routines.update(day, { name: "Edited elsewhere" });
  }
  await switchServerDataToDevice();
  const programOf = async ({ id }: Named) => {
    const { title, canEdit, routines: days } = (await unwrapped(device.getProgram(id))) as Program;
    return [title, canEdit, days?.map(({ name }) => name)];
  };
  expect(await programOf(elsewhere)).toEqual(["Edited", true, ["Edited elsewhere"]]);
  expect(await programOf(here)).toEqual(["Edited", true, ["Edited here"]]);
  expect(await programOf(given)).toEqual(["Given", true, ["Given day"]]);
});

test.each([true, false])(
  "deleted programs and reordered days stay so on a new phone with the backup, and after a move (responses lost: %s)",
  async (answersLost) => {
    const { id, day: first } = await newProgram("Kept");
    const [second, third] = [
      await programs.addRoutine(id, { name: "B" }),
      await programs.addRoutine(id, { name: "C" }),
    ].map((answer) => unwrap(answer)?.id ?? "") as [string, string];
    const gone = await newProgram("Gone");
    const isOurs = ({ title = "" }: Named) => ["Kept", "Gone"].includes(title);
    const days = async (reading: Promise<unknown>) =>
      (await unwrapped(reading)).routines?.map((one) => one.id);
    await switchServerDataToDevice();
    later();
    await device.deleteProgram(gone.id);
    await device.deleteRoutine(second);
    await device.reorderProgramRoutines(id, [third, first]);
    const file = JSON.parse(JSON.stringify(await exportLocalData()));

    await takeNewPhone();
    expect((await listRecords<Named>("program")).filter(isOurs)).toHaveLength(2);
    expect(await whatImportReplaces(file)).toMatchObject({ count: 0 });
    await importLocalData(file);
    const isAsThere = async () => {
      expect((await listRecords<Named>("program")).filter(isOurs)).toHaveLength(1);
      expect(await days(device.getProgram(id))).toEqual([third, first]);
    };
    await isAsThere();
    // After an interrupted move they are pulled again.
    forgetPulledServerPrograms(owner);
    await pullServerProgramsOnce(owner);
    await isAsThere();

    await throughBreaks(switchDeviceDataToServer, { answersLost });
    expect((await unwrapped(programs.list({ limit: 200 }))).filter(isOurs)).toHaveLength(1);
    expect(await days(programs.get(id))).toEqual([third, first]);
  },
);

test("after a move to the server, photos are queued for the check-in of their local day, with their captions", async () => {
  await switchServerDataToDevice();
  await clearPendingPhotoBlobs();
  for (const [hour, angle] of [
    [0, "front"],
    [23, "back"],
  ] as const) {
    // Before all check-ins of the demo account.
    const createdAt = new Date(2016, 4, 1, hour, 30).toISOString();
    const options = { angle, createdAt, caption: `At ${hour}`, localOnly: true };
    await savePendingPhotoBlob("data:image/jpeg;base64,AAAA", options);
  }
  const backup = await exportLocalData();
  await clearPendingPhotoBlobs();
  await importLocalData(backup);
  await switchDeviceDataToServer();
  const uploads = (await listOutbox()).filter(({ type }) => type === "body.uploadPhoto");
  expect(uploads.map(({ body }) => (body as PhotoUpload).caption).sort()).toEqual(["At 0", "At 23"]);
  const checkIns = (await listOutbox()).filter(({ type }) => type === "body.addMeasurement");
  expect(checkIns.map(({ body }) => body)).toEqual([{ date: "2016-05-01" }]);
});

test("an interrupted move to the phone imports each photo once", async () => {
  const photos = async () => (await listPendingProgressPhotos()).length;
  await switchServerDataToDevice();
  const whole = await photos();
  expect(whole).toBeGreaterThan(0);
  await startOver();
  // During the move, the user record with the new mode may arrive and resume it.
  const resumed: Promise<void>[] = [];
  meanwhile = () => {
    if (resumed.length === 0 && readStorageMove()) resumed.push(switchServerDataToDevice());
  };
  await throughBreaks(switchServerDataToDevice, { answersLost: true });
  await Promise.all(resumed);
  expect(await photos()).toBe(whole);
});

test("a move is aborted when another account signs in, whose storage mode stays as it is", async () => {
  meanwhile = () => writeLocalDataOwner("next");
  await expect(switchServerDataToDevice()).rejects.toThrow("Another account");
  expect(isLocalStorageMode()).toBe(false);
  meanwhile = null;
  writeLocalDataOwner(owner);
  await switchServerDataToDevice();
  meanwhile = () => writeLocalDataOwner("next");
  rememberStorageMode("local");
  await expect(switchDeviceDataToServer()).rejects.toThrow("Another account");
  expect(isLocalStorageMode()).toBe(true);
});

test("deleting a record that the server no longer has counts as synced", async () => {
  rememberProgramDeletion("routine", "gone");
  expect(await pushOfflineProgramChanges({ deletions: listProgramDeletions() })).toEqual({
    synced: 1,
    conflicts: 0,
  });
});

test.each([true, false])(
  "a move to the server can be retried, wherever it was interrupted (responses lost: %s)",
  async (answersLost) => {
    await switchServerDataToDevice();
    expect([isLocalStorageMode(), readStorageMove()]).toEqual([true, null]);
    await putRecord("dailyLog", "2020-01-02", {
      logDate: "2020-01-02T00:00:00.000Z",
      lifestyleMetrics: { waterLiters: 1.5 },
      mealLogs: [],
    });
    await putRecord("measurement", "local-measurement-1", {
      id: "local-measurement-1",
      date: "2020-01-02",
      weight: 61.5,
      local: true,
    });
    await putRecord("routine", "local-routine-2", { id: "local-routine-2", name: "Cellar", local: true });
    await putRecord("workoutLog", "local-workout-1", {
      id: "local-workout-1",
      routineId: "local-routine-2",
      workoutDate: "2020-01-02T10:00:00.000Z",
    });
    await savePendingPhotoBlob("aGk=", {
      angle: "front",
      localOnly: true,
      createdAt: "2020-01-02T10:00:00.000Z",
    });

    await throughBreaks(() => switchDeviceDataToServer(), { answersLost });

    expect([isLocalStorageMode(), readStorageMove()]).toEqual([false, null]);
    expect(await getRecord("dailyLog", "2020-01-02")).toBeNull();
    const weights = (await platform.control.records("measurements")) as { weight?: number }[];
    expect(weights.filter(({ weight }) => Number(weight) === 61.5)).toHaveLength(1);
    const plans = (await platform.control.records("routines")) as { id: string; name?: unknown }[];
    const workouts = (await platform.control.records("workouts")) as { id: string; routineId?: string }[];
    const cellar = plans.filter(({ name }) => name === "Cellar").map(({ id }) => id);
    expect(workouts.filter(({ routineId }) => cellar.includes(routineId ?? ""))).toHaveLength(1);
    const uploads = (await listOutbox()).filter(({ type }) => type === "body.uploadPhoto");
    const photos = (await listPendingProgressPhotos()).map(({ pendingPhotoId }) => pendingPhotoId);
    expect(photos.length).toBeGreaterThan(0);
    expect(uploads.map(({ body }) => (body as { pendingPhotoId: string }).pendingPhotoId).sort()).toEqual(
      photos.sort(),
    );
  },
);

test("records logged between two tries of a move to the server stay on the phone until they have arrived", async () => {
  await switchServerDataToDevice();
  const path = "/users/me/storage-mode";
  await platform.control.fault({ path, times: 1, drop: "response" });
  // After the lost response, asking whether the server has switched fails as well.
  meanwhile = () => {
    meanwhile = null;
    void platform.control.fault({ path: "/users/me", times: 1, drop: "request" });
  };
  await expect(switchDeviceDataToServer()).rejects.toThrow();
  await putRecord("dailyLog", "2020-01-03", { logDate: "2020-01-03T00:00:00.000Z", mealLogs: [] });
  await platform.control.fault({ path, times: 1, drop: "request" });
  await expect(switchDeviceDataToServer()).rejects.toThrow();
  expect(await getRecord("dailyLog", "2020-01-03")).not.toBeNull();
  await switchDeviceDataToServer();
  expect(await listRecords("dailyLog")).toEqual([]);
});

test("a move to the server brings back no meal that was deleted on the phone, and leaves no health data here", async () => {
  await switchServerDataToDevice();
  const eaten = (await listRecords<DailyLog>("dailyLog")).find(({ mealLogs }) => mealLogs?.length);
  const day = eaten?.logDate?.slice(0, 10) ?? "";
  await device.deleteMealLog(eaten?.mealLogs?.[0]?.id ?? "");
  await putRecord("health", "day:2020-01-02", { date: "2020-01-02", steps: 900 });
  await switchDeviceDataToServer();
  const left = unwrap(await dailyLogs.get({ date: day }));
  expect(left?.mealLogs).toHaveLength((eaten?.mealLogs?.length ?? 0) - 1);
  expect(await listRecords("health")).toEqual([]);
});

test("photos are counted while they are downloaded, and a repeated import creates no duplicates", async () => {
  photosAre = "unreachable";
  await switchServerDataToDevice();
  const left = await readImportLeft();
  const photos = Array.from({ length: 18 }, (_, at) => ({
    ...left?.photos[0],
    createdAt: `2026-05-${10 + at}T10:00:00.000Z`,
  }));
  const note = createStore("korvane-storage-move", "v1");
  photosAre = "there";
  const [kept, counts] = [(await listPendingProgressPhotos()).length, [] as number[]];
  const stop = photosToDownload.subscribe(() => counts.push(photosToDownload.get()));
  for (const _ of ["at first", "the note of what had come was lost"]) {
    await set(owner, { ...left, photos }, note);
    await resumeImport();
    expect([(await listPendingProgressPhotos()).length - kept, await readImportLeft()]).toEqual([18, null]);
  }
  stop();
  expect([counts[0], counts.at(-1), counts.includes(9)]).toEqual([18, 0, true]);
});

test("a move to the server fails as long as photos that only the server has can't be downloaded", async () => {
  photosAre = "unreachable";
  await switchServerDataToDevice();
  expect(await listPendingProgressPhotos()).toEqual([]);
  // A backup contains at least their URLs.
  const addresses: unknown[] = [];
  for await (const { url } of (await exportEverything()).photos ?? []) addresses.push(url);
  expect(addresses).toContainEqual(expect.stringContaining("/media/"));
  await expect(switchDeviceDataToServer()).rejects.toThrow("Network request failed");
  expect([isLocalStorageMode(), readStorageMove()]).toEqual([true, null]);
  photosAre = "there";
  const { photosToUpload } = await switchDeviceDataToServer();
  expect(photosToUpload).toBeGreaterThan(0);

  // Photos that are gone for good don't block the move.
  await startOver();
  photosAre = "gone";
  await switchServerDataToDevice();
  expect(await switchDeviceDataToServer()).toEqual({ photosToUpload: 0 });
});

test("if another phone has moved the account to the server, this one keeps its records until their owner has been asked", async () => {
  const user = { id: owner, role: "client", dataStorageMode: "server" } as const;
  await followStorageMode({ ...user, dataStorageMode: "local" });
  // A new phone owes no data, even before it has applied the new mode.
  const heard = unwrap(await readServerUser(async () => user));
  expect(isMoveRequired(user)).toBe(false);
  await followStorageMode(heard);
  expect([isLocalStorageMode(), isMoveRequired(user)]).toEqual([false, false]);

  await followStorageMode({ ...user, dataStorageMode: "local" });
  forgetServerUser();
  await putRecord("dailyLog", "2020-01-02", { logDate: "2020-01-02T00:00:00.000Z", mealLogs: [] });
  // A persisted user record doesn't count.
  expect(isMoveRequired(user)).toBe(false);
  await followStorageMode(unwrap(await readServerUser(async () => user)));
  expect([isLocalStorageMode(), isMoveRequired(user)]).toEqual([true, true]);

  // Deselected data stay here, and the owner isn't asked again.
  await switchDeviceDataToServer({ dailyLog: false });
  await followStorageMode(user);
  expect([isLocalStorageMode(), isMoveRequired(user)]).toEqual([false, false]);
  expect(await listRecords("dailyLog")).toHaveLength(1);
});

test("programs deleted in device-only mode stay on the server if another phone has moved the account there", async () => {
  const { id } = await newProgram("In use elsewhere");
  await switchServerDataToDevice();
  await device.deleteProgram(id);
  // Without logs on this phone, the owner isn't asked about them.
  for (const name of MIGRATABLE_COLLECTIONS)
    await removeRecords(
      name,
      (await listEntries(name)).map(([key]) => key),
    );
  await clearPendingPhotoBlobs();
  const user = { id: owner, role: "client", dataStorageMode: "server" } as const;
  await followStorageMode(unwrap(await readServerUser(async () => user)));
  expect([isLocalStorageMode(), listProgramDeletions()]).toEqual([false, []]);

  // From now on, an offline deletion is pending for the server.
  await device.deleteProgram(id);
  await followStorageMode(user);
  expect(listProgramDeletions()).toEqual([{ kind: "program", id }]);
});

test("a program deleted between two tries of a move to the server is deleted there, too", async () => {
  const { id } = await newProgram("Gone");
  await refreshProgramMirror();
  noteMove(owner, { to: "server" });
  await device.deleteProgram(id);
  await switchDeviceDataToServer();
  await expect(programs.get(id)).rejects.toMatchObject({ status: 404 });
});

test.each([
  ["has brought the data", "/routines", true],
  ["hasn't brought them yet", "/users/me/storage-mode", false],
])("records deleted after a try of a move to the phone that %s stay deleted", async (_, path, isHere) => {
  const { id, day } = await newProgram("Gone");
  const { day: other } = await newProgram("Kept");
  await refreshProgramMirror();
  await platform.control.fault({ path, drop: "request" });
  await expect(switchServerDataToDevice()).rejects.toThrow();
  await platform.control.clearFaults();
  expect([isLocalStorageMode(), await getRecord("program", id)]).toEqual([isHere, expect.any(Object)]);
  await programRepository.deleteProgram(id);
  await programRepository.deleteRoutine(other);
  expect(await getRecord("routine", day)).toMatchObject({ programId: null });
  later();
  await programRepository.saveRoutine(day, { name: "Renamed" });
  await switchServerDataToDevice();
  expect([await getRecord("program", id), await getRecord("routine", other)]).toEqual([null, null]);
  expect(await getRecord("routine", day)).toMatchObject({ name: "Renamed", programId: null });
});

test("a backup doesn't delete a program that was trained with on this phone since", async () => {
  const [used, gone] = [await newProgram("Used"), await newProgram("Gone")];
  await switchServerDataToDevice();
  later();
  for (const { id } of [used, gone]) await device.deleteProgram(id);
  const file = JSON.parse(JSON.stringify(await exportLocalData()));
  await takeNewPhone();

  later();
  const workoutDate = new Date().toISOString();
  await device.createWorkoutLog({ routineId: used.day, exercises: [], workoutDate });
  await importLocalData(file);
  const program = await unwrapped(device.getProgram(used.id));
  expect(program.routines?.map(({ id }) => id)).toEqual([used.day]);
  expect(listProgramDeletions()).toEqual([{ kind: "program", id: gone.id }]);
});

test("deletions in another account's backup are ignored", async () => {
  const { id } = await newProgram("Shared");
  await switchServerDataToDevice();
  later();
  const deletions = [{ kind: "program", id }];
  await importLocalData({ ...(await exportLocalData()), ownerId: "jonas", collections: {}, deletions });
  expect([await getRecord("program", id), listProgramDeletions()]).toEqual([
    expect.objectContaining({ id }),
    [],
  ]);
});

test("a move to the phone merges the received days with those that an earlier move has left here", async () => {
  await switchServerDataToDevice();
  const here = { id: "here", mealName: "Breakfast" };
  await putRecord("dailyLog", "2020-01-02", { logDate: "2020-01-02T00:00:00.000Z", mealLogs: [here] });
  await switchDeviceDataToServer({ dailyLog: false });
  await dailyLogs.upsert({ date: "2020-01-02", waterLiters: 1 });
  await switchServerDataToDevice();
  expect(await getRecord("dailyLog", "2020-01-02")).toMatchObject({
    lifestyleMetrics: { waterLiters: 1 },
    mealLogs: [here],
  });
});

test("records that their owner has deleted on the phone are deleted on the server by the move", async () => {
  await switchServerDataToDevice();
  for (const name of MIGRATABLE_COLLECTIONS)
    await removeRecords(
      name,
      (await listEntries(name)).map(([key]) => key),
    );
  await clearPendingPhotoBlobs();
  await switchDeviceDataToServer();
  for (const table of ["measurements", "workouts"])
    expect((await platform.control.records(table)).filter((row) => Object(row).clientId === owner)).toEqual(
      [],
    );
});

const ownDays = async () =>
  (await platform.control.records("days")).filter((day) => Object(day).userId === owner).length;

/** The phone that had the data is lost, and the client signs in on another. */
async function onNewPhone(): Promise<void> {
  await clearAllCollections();
  await clearPendingPhotoBlobs();
  noteDataHolder(owner, false);
  await followStorageMode({ id: owner, role: "client", dataStorageMode: "local" });
}
const drink = () =>
  putRecord("dailyLog", "2020-01-02", {
    logDate: "2020-01-02T00:00:00.000Z",
    lifestyleMetrics: { waterLiters: 0.25 },
  });

const PHONES: [name: string, origin: DataOrigin, fill: () => Promise<unknown>][] = [
  ["a new phone", "elsewhere", async () => undefined],
  [
    "a phone with a backup",
    "partial",
    () => importLocalData({ version: 1, collections: { measurement: [{ id: "m" }] } }),
  ],
  ["a phone that an older version has filled", "partial", clearAllCollections],
  [
    "a phone of which a damaged file has taken something",
    "partial",
    async () => {
      await noteOrigin(owner, "whole");
      noteLoss([owner], "outbox");
    },
  ],
  [
    "an old phone, found again when the server has had the data since",
    "elsewhere",
    async () => {
      await noteOrigin(owner, "whole");
      const user = { id: owner, role: "client", dataStorageMode: "server" } as const;
      await followStorageMode(unwrap(await readServerUser(async () => user)));
      await followStorageMode({ ...user, dataStorageMode: "local" });
    },
  ],
];
test.each(PHONES)(
  "the data of %s are merged into the server's copy and don't replace it",
  async (_name, origin, fill) => {
    const before = await ownDays();
    await switchServerDataToDevice();
    await onNewPhone();
    await fill();
    await drink();
    expect(await readOrigin(owner)).toBe(origin);
    await throughBreaks(() => switchDeviceDataToServer(), { answersLost: true });
    expect([await ownDays(), await listRecords("dailyLog"), isLocalStorageMode()]).toEqual([
      before + 1,
      [],
      false,
    ]);
  },
);

test("records lost by damage that is only noticed during the move stay on the server", async () => {
  const workouts = async () =>
    (await platform.control.records("workouts")).filter((row) => Object(row).clientId === owner).length;
  const before = await workouts();
  await switchServerDataToDevice();
  const table = { file: "korvane_local_data.db", name: "local_data", columns: "value TEXT", isJson: true };
  await openTable(table).run("UPDATE local_data SET value = '{' WHERE collection LIKE '%/workoutLog'");
  await switchDeviceDataToServer();
  expect(await workouts()).toBe(before);
});

test("what a new phone's move leaves out comes to this phone, and the server keeps everything else", async () => {
  const onServer = () =>
    Promise.all(
      ["workouts", "measurements", "healthDays"].map(async (table) => {
        const rows = await platform.control.records(table);
        return rows.filter((row) => [Object(row).clientId, Object(row).userId].includes(owner)).length;
      }),
    );
  // Sent before the first log, when the health platform was connected.
  const date = "2025-03-01";
  const early = { userId: owner, date, steps: 7000 };
  await platform.control.putRecord({ table: "healthDays", row: { id: `${owner}:${date}`, ...early } });
  const before = { days: await ownDays(), others: await onServer() };
  await switchServerDataToDevice();
  const photosToUpload = (await listPendingProgressPhotos()).length;
  expect([...before.others, photosToUpload]).not.toContain(0);
  const [corrected, outdated] = await listRecords("measurement");
  await onNewPhone();
  await drink();
  const updatedAt = editTime(corrected ?? {});
  await putRecord("measurement", corrected?.id ?? "", { ...corrected, weight: 61, updatedAt });
  await putRecord("measurement", outdated?.id ?? "", { ...outdated, weight: 999, updatedAt: undefined });
  // The server refuses to move the data of a coached client to a phone.
  const [person] = (await platform.control.records("people")).filter(({ id }) => id === owner);
  await platform.control.putRecord({
    table: "people",
    row: { ...person, id: owner, ...{ coachId: "sara" } },
  });

  const downloads = async () => (await platform.control.requests({ path: "/media/*" })).length;
  const requested: number[] = [];
  for (const path of ["/integrations/health/days", "/media/*", "/users/me/storage-mode"]) {
    const former = await downloads();
    await platform.control.fault({ path, times: 1, drop: "request" });
    await expect(switchDeviceDataToServer({ dailyLog: false })).rejects.toThrow();
    requested.push((await downloads()) - former);
    // Until the phone has everything, the client can choose anew what moves.
    expect(readStorageMove() === null).toBe(path !== "/users/me/storage-mode");
  }
  // A retry downloads only the missing photo.
  expect(requested).toEqual([0, photosToUpload + 1, 1]);
  expect(await switchDeviceDataToServer({ dailyLog: false })).toEqual({ photosToUpload });
  expect([await ownDays(), await onServer()]).toEqual([0, before.others]);
  const weights = new Map(
    (await platform.control.records("measurements")).map((one) => [one.id, Object(one).weight]),
  );
  expect([corrected, outdated].map((one) => weights.get(one?.id ?? ""))).toEqual([61, outdated?.weight]);
  expect(await listRecords("dailyLog")).toHaveLength(before.days + 1);
});

test("an older server, which only returns single health days, keeps them when a new phone leaves something out", async () => {
  const healthDays = async () =>
    (await platform.control.records("healthDays")).filter((day) => Object(day).userId === owner).length;
  const before = await healthDays();
  await switchServerDataToDevice();
  await onNewPhone();
  await platform.control.fault({ path: "/integrations/health/days", status: 404 });
  await switchDeviceDataToServer({ dailyLog: false });
  expect([before > 0, await healthDays()]).toEqual([true, before]);
});

test("if another phone has moved the account, this phone's records stay until they have arrived themselves", async () => {
  const user = { id: owner, role: "client", dataStorageMode: "server" } as const;
  await followStorageMode({ ...user, dataStorageMode: "local" });
  await putRecord("dailyLog", "2020-01-02", { logDate: "2020-01-02T00:00:00.000Z", mealLogs: [] });
  await platform.control.fault({ path: "/users/me/storage-mode", times: 1, drop: "request" });
  await expect(switchDeviceDataToServer({ workoutLog: false })).rejects.toThrow();
  expect(await listRecords("dailyLog")).toHaveLength(1);
  // The owner is still asked, with the scope chosen before.
  expect([isMoveRequired(user), readStorageMove()?.scope]).toEqual([true, { workoutLog: false }]);
  await switchDeviceDataToServer({ workoutLog: false });
  expect([isMoveRequired(user), await listRecords("dailyLog")]).toEqual([false, []]);
});

test("a move doesn't begin offline", async () => {
  const unreachable = { path: "/users/me", drop: "request" } as const;
  await platform.control.fault(unreachable);
  await expect(switchServerDataToDevice()).rejects.toThrow();
  expect(readStorageMove()).toBeNull();
  await platform.control.clearFaults();
  await switchServerDataToDevice();
  await platform.control.fault(unreachable);
  await expect(switchDeviceDataToServer()).rejects.toThrow();
  expect([readStorageMove(), isLocalStorageMode()]).toEqual([null, true]);
});

test("a move to the phone that is refused after a lost response is rolled back, and the data stay on the server", async () => {
  const days = async () => (await platform.control.records("days")).length;
  const before = await days();
  await platform.control.fault({ path: "/users/me/storage-mode", times: 3, drop: "response" });
  await expect(switchServerDataToDevice()).rejects.toThrow();
  expect(readStorageMove()).toEqual({ to: "local" });

  // Meanwhile a coach has accepted the client, whose data stay on the server from now on.
  const [person] = (await platform.control.records("people")).filter(({ id }) => id === owner);
  await platform.control.putRecord({
    table: "people",
    row: { ...person, id: owner, ...{ coachId: "sara" } },
  });
  await expect(switchServerDataToDevice()).rejects.toThrow("stay on the server");
  expect(readStorageMove()).toBeNull();
  await switchDeviceDataToServer();
  expect(await days()).toBe(before);
});

test("a workout created here stays here until the server has its exercises", async () => {
  await switchServerDataToDevice();
  const exercises = [{ exerciseId: "gone" }];
  const { data: workout } = await device.createRoutine({ name: "Mine", exercises });
  const refusal = { status: 404, body: { error: "Exercise not found" } };
  await platform.control.fault({ method: "PUT", path: "/routines/:id/exercises", ...refusal });
  await expect(switchDeviceDataToServer()).rejects.toThrow("Exercise not found");
  expect(await getRecord("routine", workout.id)).toMatchObject({ exercises });
});

test("program edits made during a move to the server are pushed afterwards, and show until then", async () => {
  await switchServerDataToDevice();
  const { data: program } = await device.createProgram({ title: "Cellar" });
  const dayWithSquats = async (name: string) => {
    const { data: day } = await device.addRoutineToProgram(program.id, { name });
    const { data: rows } = await device.addExercisesToRoutine(day.id, {
      exerciseIds: ["squat"],
      setCount: 1,
    });
    return rows[0]?.id ?? "";
  };
  const squats = await dayWithSquats("Push");
  await dayWithSquats("Pull");
  const ask = users.me;
  const asking = jest.spyOn(users, "me").mockImplementationOnce(ask);
  // The second request comes after the upload of the programs, and before that of the records.
  asking.mockImplementationOnce(async (...options) => {
    later();
    await programRepository.addExerciseSet(squats, { reps: 8 });
    await programRepository.addRoutineToProgram(program.id, { name: "Legs" });
    await programRepository.createProgram({ title: "Attic" });
    return ask(...options);
  });
  await switchDeviceDataToServer();
  /** As open pages see it, which still use the program's first id. */
  const shown = async () => {
    const { routines: days } = unwrap(await programRepository.getProgram(program.id)) as Program;
    const sets = async ({ id = "", name }: Routine) => {
      const day = unwrap(await programRepository.getRoutine(id)) as Routine;
      return [name, asArray(day.exercises).flatMap(({ setRows }) => asArray(setRows)).length];
    };
    return Promise.all(asArray(days).map(sets));
  };
  const changed = [
    ["Push", 2],
    ["Pull", 1],
    ["Legs", 0],
  ];
  expect([hasUnsyncedProgramChanges(), await shown()]).toEqual([true, changed]);
  await pushOfflineProgramChanges();
  clearUnsyncedProgramChanges();
  expect(await shown()).toEqual(changed);
  const titles = (await unwrapped(programs.list({ mine: true }))).map(({ title }) => title);
  expect(titles.filter((title) => title === "Cellar" || title === "Attic").sort()).toEqual([
    "Attic",
    "Cellar",
  ]);
});

test.each([true, false])(
  "a day added to a server program arrives once, with the edits made during the move (response lost: %s)",
  async (isLost) => {
    const { id } = await unwrapped(programs.create({ title: "Spring" }));
    await switchServerDataToDevice();
    const { data: legs } = await device.addRoutineToProgram(id, { name: "Legs" });
    const { data: arms } = await device.addRoutineToProgram(id, { name: "Arms" });
    const send = users.storageMode;
    jest.spyOn(users, "storageMode").mockImplementationOnce(async (...move) => {
      const answer = await send(...move);
      later();
      await device.addExercisesToRoutine(legs.id, { exerciseIds: ["squat"] });
      if (!isLost) {
        await device.deleteRoutine(arms.id);
        return answer;
      }
      // The next request fails as well, so it can't tell whether the records have arrived.
      [count, breaksAt] = [0, 1];
      throw new TypeError("Network request failed");
    });
    if (isLost) await expect(switchDeviceDataToServer()).rejects.toThrow("Network request failed");
    await switchDeviceDataToServer();
    expect(hasUnsyncedProgramChanges()).toBe(true);
    await pushOfflineProgramChanges({ deletions: listProgramDeletions() });
    const days = asArray((await unwrapped(programs.get(id))).routines);
    expect(days.map(({ name }) => name)).toEqual(isLost ? ["Legs", "Arms"] : ["Legs"]);
    const { exercises } = unwrap(await routines.get(days[0]?.id ?? "")) as Routine;
    expect(asArray(exercises).map(({ exerciseId }) => exerciseId)).toEqual(["squat"]);
  },
);

/** A day with all kinds of fields: however the server writes them, it has to stay equal. */
async function plannedDay(programId: string): Promise<{ id: string }> {
  const { data: day } = await device.addRoutineToProgram(programId, { name: "Cellar day" });
  const rows = await device.addExercisesToRoutine(day.id, {
    exerciseIds: ["squat", "bench-press", "deadlift"],
    dayOfWeek: 1,
  });
  const [squat = "", press = "", last = ""] = rows.data.map(({ id }) => id ?? "");
  await device.createSuperset({ routineExerciseIds: [squat, press] });
  await device.updateRoutineExercise(squat, { note: "Slowly", restSeconds: 90 });
  await device.addExerciseSet(press, { weight: "42.50", reps: 8, rir: "2" });
  await device.reorderRoutineExercises(day.id, [last, squat, press]);
  return day;
}

test("a backup from before a move to the server and back replaces nothing and creates no duplicates", async () => {
  await switchServerDataToDevice();
  const date = "2020-01-02";
  await device.upsertDailyLog({
    date,
    waterLiters: 0.5,
    drinkLog: { id: "water", liters: 0.5 },
    moodScore: 4,
  });
  await device.logNutrition({ type: "MEAL_COMPLETED", payload: { date, mealName: "Soup", calories: 200 } });
  await device.addMeasurement({ date: `${date}T08:00:00.000Z`, weight: "60.50" });
  const { data: program } = await device.createProgram({ title: "Cellar" });
  const day = await plannedDay(program.id);
  await device.createRoutine({ name: "Short", exercises: [{ exerciseId: "squat" }] });
  const { data: workout } = await device.createWorkoutLog({
    date: `${date}T10:00:00.000Z`,
    routineId: day.id,
    exercises: [{ exerciseId: "squat", setData: [{ reps: 8, weight: 40 }] }],
  });
  await device.completeWorkoutLog(workout.id ?? "", { duration: 30 });
  const file = JSON.parse(JSON.stringify(await exportLocalData({ photos: false })));
  const counts = async () =>
    Promise.all(COLLECTIONS.map(async (name) => [name, (await listRecords(name)).length]));
  const before = await counts();

  await switchDeviceDataToServer();
  await switchServerDataToDevice();
  expect(await whatImportReplaces(file)).toEqual({ count: 0, isForeign: false });
  await importLocalData(file);
  expect(await counts()).toEqual(before);

  await device.updateMeasurement({ id: (await listRecords<Named>("measurement"))[0]?.id ?? "", weight: 70 });
  await device.upsertDailyLog({ date, moodScore: 5 });
  expect(await whatImportReplaces(file)).toMatchObject({ count: 2 });
});

test("a backup restores a program under the server id that it has got since", async () => {
  await switchServerDataToDevice();
  const { data: program } = await device.createProgram({ title: "Cellar" });
  const day = await plannedDay(program.id);
  const { data: second } = await device.addRoutineToProgram(program.id, { name: "Second" });
  const file = JSON.parse(JSON.stringify(await exportLocalData({ photos: false })));
  await switchDeviceDataToServer();
  await switchServerDataToDevice();

  later();
  const here = await Promise.all([program.id, day.id, second.id].map(syncedServerIdFor));
  const [programHere, dayHere, secondHere] = here.map(String) as [string, string, string];
  await device.replaceRoutineExercises(dayHere, { exercises: [] });
  await device.deleteRoutine(secondHere);
  // The server has this version, too.
  await switchDeviceDataToServer();
  await switchServerDataToDevice();
  expect(await whatImportReplaces(file)).toEqual({ count: 1, isForeign: false });
  await importLocalData(file);
  expect(await whatImportReplaces(file)).toEqual({ count: 0, isForeign: false });

  // Deleted as a whole, it comes back with its days.
  await device.deleteProgram(programHere);
  await importLocalData(file);

  later();
  await switchDeviceDataToServer();
  await pushOfflineProgramChanges();
  await refreshProgramMirror();
  const isOurs = ({ title }: Named) => title === "Cellar";
  expect((await listRecords<Named>("program")).filter(isOurs)).toHaveLength(1);
  const days = (await unwrapped(programs.get(programHere))).routines ?? [];
  expect(days.map(({ name }) => name)).toEqual(["Cellar day", "Second"]);
  expect((await unwrapped(routines.get(dayHere))).exercises).toMatchObject([
    { exerciseId: "deadlift" },
    { exerciseId: "squat", notes: "Slowly" },
    { exerciseId: "bench-press", setRows: [{}, {}, {}, { weight: "42.50", reps: 8, rir: "2" }] },
  ]);
});

test("records restored from a backup aren't replaced by the server's versions at the next move", async () => {
  await switchServerDataToDevice();
  const { data: program } = await device.createProgram({ title: "Cellar" });
  const { data: day } = await device.addRoutineToProgram(program.id, { name: "Cellar day" });
  const { data: workout } = await device.createWorkoutLog({ routineId: day.id, exercises: [] });
  const file = JSON.parse(JSON.stringify(await exportLocalData({ photos: false })));
  const changed = { description: "Since then" };
  const round = async () => {
    later();
    await switchDeviceDataToServer();
    await switchServerDataToDevice();
    later();
  };
  await round();
  const here = await Promise.all([program.id, day.id].map(syncedServerIdFor));
  const [programHere, dayHere] = here.map(String) as [string, string];
  const isAsBefore = async () => {
    expect(await getRecord("program", programHere)).toMatchObject({ title: "Cellar", description: null });
    expect(await getRecord("routine", dayHere)).toMatchObject({ name: "Cellar day", description: null });
    expect(await getRecord("workoutLog", workout.id)).toMatchObject({ routineId: dayHere });
    expect(await whatImportReplaces(file)).toMatchObject({ count: 0 });
  };

  await device.updateProgram(programHere, { title: "Renamed", ...changed });
  await device.updateRoutine(dayHere, { name: "Renamed", ...changed });
  await round();
  await importLocalData(file);
  await isAsBefore();
  await round();
  await isAsBefore();

  // The server still has what is deleted here, in its latest version.
  await device.updateProgram(programHere, { title: "Renamed", ...changed });
  await device.updateRoutine(dayHere, { name: "Renamed", ...changed });
  await round();
  await removeRecords("program", [programHere]);
  await removeRecords("routine", [dayHere]);
  await removeRecords("workoutLog", [workout.id ?? ""]);
  await importLocalData(file);
  await round();
  await isAsBefore();
});

test("on a new phone, an old backup doesn't overwrite the server's newer programs", async () => {
  const { id, day } = await newProgram("Spring");
  await switchServerDataToDevice();
  const file = JSON.parse(JSON.stringify(await exportLocalData({ photos: false })));
  later();
  await switchDeviceDataToServer();
  await programs.update(id, { title: "Summer" });
  await routines.update(day, { name: "Summer day" });
  await switchServerDataToDevice();

  later();
  await clearAllCollections();
  await importLocalData(file);
  expect(await getRecord("program", id)).toMatchObject({ title: "Spring" });
  later();
  await switchDeviceDataToServer();
  const program = await unwrapped(programs.get(id));
  expect([program.title, program.routines?.map(({ name }) => name)]).toEqual(["Summer", ["Summer day"]]);
});

test("the origin of a new phone's data stays 'elsewhere' until the last photo of a backup is imported", async () => {
  const file = { ...(await exportLocalData()), photos: [{ url: "/media/any" }] };
  await noteOrigin(owner, "elsewhere");
  const origins: Promise<DataOrigin>[] = [];
  meanwhile = () => void origins.push(readOrigin(owner));
  await importLocalData(file);
  expect([await origins[0], await readOrigin(owner)]).toEqual(["elsewhere", "partial"]);
});

test("a backup fills an empty phone; an invalid one changes nothing and is refused with a reason", async () => {
  await putRecord("dailyLog", "2020-01-02", { logDate: "2020-01-02T00:00:00.000Z" });
  await putRecord("health", "day:2020-01-02", { date: "2020-01-02", steps: 900 });
  await putRecord("health", "connection:apple_health", { provider: "apple_health" });
  const file = JSON.parse(JSON.stringify(await exportLocalData()));
  file.photos = [
    { dataUrl: "data:image/jpeg;base64,aGk=", angle: "back", createdAt: "2020-01-03T08:00:00.000Z" },
  ];
  await clearAllCollections();
  await expect(importLocalData({ ...file, version: 2 })).rejects.toThrow(
    "Invalid backup file: unsupportedVersion",
  );
  expect(await listRecords("dailyLog")).toEqual([]);
  expect(await importLocalData(file)).toMatchObject({ dailyLog: 1, health: 2, photos: 1 });
  expect(await getRecord("health", "day:2020-01-02")).toMatchObject({ steps: 900 });
  expect((await listPendingProgressPhotos()).map(({ createdAt }) => createdAt)).toContain(
    "2020-01-03T08:00:00.000Z",
  );
});

test("program edits made on the server during an interrupted move to the phone are pulled, too", async () => {
  const { id = "" } = unwrap(await programs.create({ title: "Cellar" })) ?? {};
  await programs.addRoutine(id, { name: "Push" });
  await refreshProgramMirror();
  await platform.control.fault({ path: "/users/me/storage-mode", drop: "response" });
  await expect(switchServerDataToDevice()).rejects.toThrow();
  // By now, the user record says that the data are here.
  await pullServerProgramsOnce(owner);
  await programs.addRoutine(id, { name: "Pull" });
  await platform.control.clearFaults();
  await switchServerDataToDevice();
  const days = unwrap(await device.getProgram(id))?.routines;
  expect(days?.map(({ name }) => name)).toEqual(["Push", "Pull"]);
});

describe("the order of a program's days", () => {
  const ORDER = ["D", "B", "A", "C"];
  const daysThere = async (id: string) =>
    (await unwrapped(programs.get(id))).routines?.map(({ name }) => name) ?? [];
  /** A program with the days A to D on the server. */
  const programOfFour = async (): Promise<string> => {
    const { id } = await unwrapped(programs.create({ title: "Four" }));
    for (const name of ["A", "B", "C", "D"]) await programs.addRoutine(id, { name });
    return id;
  };
  const reorder = async (
    { getProgram, reorderProgramRoutines }: Pick<typeof device, "getProgram" | "reorderProgramRoutines">,
    id: string,
    names: string[],
  ) => {
    const days = (await unwrapped(getProgram(id))).routines ?? [];
    const ids = names.flatMap((name) => days.find((day) => day.name === name)?.id ?? []);
    await reorderProgramRoutines(id, ids);
  };
  const inBrowser = {
    getProgram: programs.get,
    reorderProgramRoutines: programs.reorderRoutines,
  } as unknown as typeof device;

  test.each([true, false])(
    "chosen in a browser isn't overwritten when an interrupted move is resumed (responses lost: %s)",
    async (answersLost) => {
      const id = await programOfFour();
      await switchServerDataToDevice();
      later();
      await reorder(device, id, ORDER);
      let isChosen = false;
      const move = () =>
        switchDeviceDataToServer().catch(async (error) => {
          const people = await platform.control.records("people");
          const me = people.find((person) => person.id === owner) as { dataStorageMode?: string };
          if (me.dataStorageMode === "server" && !isChosen) {
            expect(await daysThere(id)).toEqual(ORDER);
            await reorder(inBrowser, id, ["C", "A", "D", "B"]);
            isChosen = true;
          }
          throw error;
        });
      await throughBreaks(move, { answersLost });
      expect([isChosen, await daysThere(id)]).toEqual([true, ["C", "A", "D", "B"]]);
    },
  );

  test.each([true, false])(
    "chosen offline arrives with the new days, wherever the push is interrupted (responses lost: %s)",
    async (answersLost) => {
      const id = await programOfFour();
      await refreshProgramMirror();
      later();
      await device.addRoutineToProgram(id, { name: "New" });
      const chosen = ["D", "New", "B", "A", "C"];
      await reorder(device, id, chosen);
      const { data: made } = await device.createProgram({ title: "Made" });
      for (const name of ["1", "2", "3"]) await device.addRoutineToProgram(made.id, { name });
      await reorder(device, made.id, ["3", "1", "2"]);

      await throughBreaks(() => pushOfflineProgramChanges(), { answersLost });
      expect(await daysThere(id)).toEqual(chosen);
      const there = (await unwrapped(programs.list({ mine: true }))).filter(({ title }) => title === "Made");
      expect(there).toHaveLength(1);
      expect(await daysThere(there[0]?.id ?? "")).toEqual(["3", "1", "2"]);
      // Each is on the phone once, under the server's id.
      await refreshProgramMirror();
      const names = (await listRecords<Named>("routine")).map(({ name }) => name);
      expect(names.filter((name) => [...chosen, "1", "2", "3"].includes(name ?? "")).sort()).toEqual(
        [...chosen, "1", "2", "3"].sort(),
      );
    },
  );

  test("chosen in a browser isn't overwritten by a push that only renames or adds days", async () => {
    const id = await programOfFour();
    await refreshProgramMirror();
    later();
    const day = (await listRecords<Named>("routine")).find(({ name }) => name === "B")?.id ?? "";
    await device.updateRoutine(day, { name: "Back" });
    await device.addRoutineToProgram(id, { name: "New" });
    await reorder(inBrowser, id, ORDER);
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(["D", "Back", "A", "C", "New"]);
  });

  test("is retried after a server error, but not after a refusal, and brings back no day deleted on the server", async () => {
    const id = await programOfFour();
    await refreshProgramMirror();
    later();
    await device.addRoutineToProgram(id, { name: "New" });
    await reorder(device, id, ["New", ...ORDER]);
    const path = "/programs/:id/routines";
    const down = await platform.control.fault({ method: "PATCH", path, status: 503 });
    await expect(pushOfflineProgramChanges()).rejects.toThrow();
    const added = (await unwrapped(programs.get(id))).routines?.find(({ name }) => name === "New");
    await routines.remove(added?.id ?? "");
    await platform.control.clearFaults(down);
    await platform.control.fault({ method: "PATCH", path, status: 403, times: 1 });
    for (const _ of ["refused", "nothing is left to send"]) await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(["A", "B", "C", "D"]);
  });

  test("chosen after a failed push isn't overwritten by the one of that push", async () => {
    const id = await programOfFour();
    await refreshProgramMirror();
    later();
    await device.addRoutineToProgram(id, { name: "New" });
    await reorder(device, id, [...ORDER, "New"]);
    markProgramChangesUnsynced();
    const down = { method: "PATCH", path: "/programs/:id/routines", status: 503, times: 1 };
    await platform.control.fault(down);
    await expect(pushOfflineProgramChanges()).rejects.toThrow();
    later();
    const chosen = ["C", "New", "A", "D", "B"];
    await reorder(programRepository as unknown as typeof device, id, chosen);
    expect(await daysThere(id)).toEqual(chosen);
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(chosen);
  });

  /** Created offline. The push has uploaded it, and failed at the order of another program. */
  const programMadeHere = async (): Promise<string> => {
    const other = await programOfFour();
    await refreshProgramMirror();
    later();
    await reorder(device, other, ORDER);
    const { data: made } = await device.createProgram({ title: "Made" });
    for (const name of ["1", "2", "3"]) await device.addRoutineToProgram(made.id, { name });
    markProgramChangesUnsynced();
    const down = { method: "PATCH", path: "/programs/:id/routines", status: 503, times: 1 };
    await platform.control.fault(down);
    await expect(pushOfflineProgramChanges()).rejects.toThrow();
    later();
    return (await unwrapped(programs.list({ mine: true }))).find(({ title }) => title === "Made")?.id ?? "";
  };

  test("brings back no program that was deleted after a failed push", async () => {
    await programRepository.deleteProgram(await programMadeHere());
    await pushOfflineProgramChanges();
    const titles = (await unwrapped(programs.list({ mine: true }))).map(({ title }) => title);
    expect(titles).not.toContain("Made");
  });

  test("chosen after a failed push also stays in a program created on this phone", async () => {
    const id = await programMadeHere();
    await reorder(programRepository as unknown as typeof device, id, ["3", "1", "2"]);
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(["3", "1", "2"]);
  });

  test("brings back no day that was deleted after a failed push", async () => {
    const id = await programMadeHere();
    await reorder(programRepository as unknown as typeof device, id, ["3", "1", "2"]);
    const day = (await unwrapped(programs.get(id))).routines?.find(({ name }) => name === "1");
    await programRepository.deleteRoutine(day?.id ?? "");
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(["3", "2"]);
  });

  test("includes a day that was added after a failed push", async () => {
    const id = await programMadeHere();
    await programRepository.addRoutineToProgram(id, { name: "New" });
    const chosen = ["New", "3", "1", "2"];
    await reorder(programRepository as unknown as typeof device, id, chosen);
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(chosen);
  });

  test("isn't sent again after a move to the phone and back", async () => {
    const id = await programOfFour();
    await refreshProgramMirror();
    later();
    await reorder(device, id, ORDER);
    const down = { method: "PATCH", path: "/programs/:id/routines", status: 503, times: 1 };
    await platform.control.fault(down);
    await expect(pushOfflineProgramChanges()).rejects.toThrow();
    await switchServerDataToDevice();
    await switchDeviceDataToServer();
    expect(await daysThere(id)).toEqual(ORDER);
    await reorder(inBrowser, id, ["C", "A", "D", "B"]);
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(["C", "A", "D", "B"]);
  });

  test("loses no edit made in a new day while the order is being sent", async () => {
    const id = await programOfFour();
    await refreshProgramMirror();
    later();
    const day = await unwrapped(device.addRoutineToProgram(id, { name: "New" }));
    await reorder(device, id, ["New", ...ORDER]);
    const send = programs.reorderRoutines;
    jest.spyOn(programs, "reorderRoutines").mockImplementationOnce(async (...order) => {
      later();
      await device.updateRoutine(day.id, { name: "Renamed" });
      return send(...order);
    });
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(["New", ...ORDER]);
    // As long as something is unsent, there is another push.
    await pushOfflineProgramChanges();
    expect(await daysThere(id)).toEqual(["Renamed", ...ORDER]);
  });

  test.each([[["A"]], [["A", "B"]]])(
    "includes a day that was added before %s during a push",
    async (days) => {
      const { id } = await unwrapped(device.createProgram({ title: "Made here" }));
      for (const name of days) await device.addRoutineToProgram(id, { name });
      const create = programs.create;
      jest.spyOn(programs, "create").mockImplementationOnce(async (...program) => {
        later();
        await device.addRoutineToProgram(id, { name: "C" });
        await reorder(device, id, ["C", ...days]);
        return create(...program);
      });
      await pushOfflineProgramChanges();
      await pushOfflineProgramChanges();
      const made = (await unwrapped(programs.list({ mine: true }))).find(
        ({ title }) => title === "Made here",
      );
      expect(await daysThere(made?.id ?? "")).toEqual(["C", ...days]);
    },
  );

  test("chosen in device-only mode moves to the server", async () => {
    const id = await programOfFour();
    await switchServerDataToDevice();
    later();
    await device.addRoutineToProgram(id, { name: "New" });
    await reorder(device, id, ["D", "New", "B", "A", "C"]);
    await switchDeviceDataToServer();
    expect(await daysThere(id)).toEqual(["D", "New", "B", "A", "C"]);
    await switchServerDataToDevice();
    later();
    await device.addRoutineToProgram(id, { name: "Newer" });
    await reorder(device, id, ["D", "Newer", "New", "B", "A", "C"]);
    await switchDeviceDataToServer();
    expect(await daysThere(id)).toEqual(["D", "Newer", "New", "B", "A", "C"]);
  });
});
