import { noteDataHolder, noteOrigin, readOrigin } from "@/data/device/data-origin";
import { exportLocalData, importLocalData } from "@/data/device/export-file";
import { switchServerDataToDevice } from "@/data/device/move-to-phone";
import { switchDeviceDataToServer } from "@/data/device/move-to-server";
import { clearOutbox, enqueueTogether, listOutbox, outboxCount } from "@/data/device/outbox";
import {
  clearPendingPhotoBlobs,
  getPendingPhotoBlob,
  listPendingProgressPhotos,
  type PhotoUpload,
  savePendingPhotoBlob,
} from "@/data/device/pending-photos";
import { forgetPulledServerPrograms } from "@/data/device/programs/pull";
import { pushOfflineProgramChanges } from "@/data/device/programs/push";
import {
  COLLECTIONS,
  clearAllCollections,
  listEntries,
  listRecords,
  putRecords,
  setLocalDataOwner,
} from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { isMoveRequired, noteMove, readStorageMove } from "@/data/device/storage-move";
import { createStore, entries, setTogether } from "@/data/device/stores";
import { followStorageMode, readServerUser } from "@/data/device/user-storage-mode";
import { authClient } from "@/data/server/auth-client";
import { body } from "@/data/server/endpoints/body";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { programs } from "@/data/server/endpoints/programs";
import { routines } from "@/data/server/endpoints/routines";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { readDrinksFromNotes } from "@/domain/day/drinks";
import type { Measurement } from "@/domain/day/records";
import { asArray, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { deviceRepository as device } from "@/sync/on-device/repository";
import { connectOutbox, flushOutbox, hideWaitingEntries } from "@/sync/sending/sender";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { switchStorageMode } from "./storage-switch";

// An old phone is used again, after its backup was restored on a new one and moved from there to the server.

const platform = runningPlatform();
const DAY = "2020-01-02";
const GLASS = { id: "water", liters: 0.25 };
let owner = "";

/** The n-th request from now on loses its response. */
let breaksAt = Number.POSITIVE_INFINITY;
/** The connection breaks with the main request of a move, which may still arrive, or is dead already. */
let line: "fine" | "loses the request" | "loses the answer" | "dead" = "fine";
let picturesAre: "there" | "broken" = "there";
/** What happens on another device while a move is still sending its programs, or the photos after it. */
let meanwhile: (() => Promise<unknown>) | null = null;
beforeAll(() => {
  const through = globalThis.fetch;
  globalThis.fetch = (async (address, init) => {
    if (picturesAre === "broken" && String(address).includes("/media/"))
      return new Response("Sorry", { status: 500 });
    if (line === "dead" || (line !== "fine" && String(address).endsWith("/storage-mode"))) {
      if (line === "loses the answer") await through(address, init);
      line = "dead";
      throw new TypeError("Network request failed");
    }
    if (meanwhile && init?.method === "POST" && /\/(programs|photos)$/.test(String(address))) {
      const others = meanwhile;
      meanwhile = null;
      await others();
    }
    const response = await through(address, init);
    if (--breaksAt === 0) throw new TypeError("Network request failed");
    return response;
  }) as typeof fetch;
});

beforeEach(async () => {
  breaksAt = Number.POSITIVE_INFINITY;
  line = "fine";
  picturesAre = "there";
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  owner = (await authClient.getSession()).data?.user.id ?? "";
  await setLocalDataOwner(owner);
  connectOutbox(withCache().client);
  forgetPulledServerPrograms(owner);
  await clearOutbox();
  await emptyPhone();
  rememberStorageMode("server");
  await switchServerDataToDevice();
});
afterEach(hideWaitingEntries);

async function emptyPhone(): Promise<void> {
  await clearAllCollections();
  await clearPendingPhotoBlobs();
  noteDataHolder(owner, false);
  noteMove(owner, null);
}

const follow = async () => {
  const me = unwrap(await readServerUser(() => users.me()));
  await followStorageMode(me);
  return me;
};

/** Switches to another phone. The returned function switches back to this one. */
async function putAside(): Promise<() => Promise<void>> {
  const records = await Promise.all(
    COLLECTIONS.map(async (name) => [name, await listEntries(name)] as const),
  );
  const photos = await Promise.all(
    (await listPendingProgressPhotos()).map(
      async (photo) => [await getPendingPhotoBlob(photo.pendingPhotoId), photo] as const,
    ),
  );
  const [origin, move] = [await readOrigin(owner), readStorageMove()];
  await emptyPhone();
  return async () => {
    await emptyPhone();
    for (const [name, entries] of records) await putRecords(name, entries);
    for (const [picture, photo] of photos)
      await savePendingPhotoBlob(picture, { ...photo, createdAt: photo.createdAt ?? undefined });
    noteDataHolder(owner, true);
    rememberStorageMode("local");
    await noteOrigin(owner, origin);
    // During a move the app ignores the server's mode.
    if (move) return noteMove(owner, move);
    const me = await follow();
    expect(me && isMoveRequired(me)).toBe(true);
  };
}

async function toServer(): Promise<void> {
  await switchDeviceDataToServer();
  for (let passes = 0; (await outboxCount()) > 0 && passes < 5; passes++) {
    await flushOutbox({ force: true });
    await flushOutbox({ force: true, lane: "photos" });
  }
  expect(await outboxCount()).toBe(0);
}

/** The same, but the app is closed at a later request each time, until the move succeeds. */
async function toServerThoughItBreaks(): Promise<void> {
  for (let at = 1; ; at += 3) {
    breaksAt = at;
    const isDone = await switchDeviceDataToServer().then(
      () => true,
      (error) => {
        if (!/Network request failed/.test(error.message)) throw error;
        return false;
      },
    );
    breaksAt = Number.POSITIVE_INFINITY;
    if (isDone) return toServer();
  }
}

const checkIns = async () => asArray<Measurement>(await body.measurements({ take: 1000 }));
const own = <Item extends { createdById?: string | null }>(all: readonly Item[]) =>
  all.filter(({ createdById }) => createdById === owner);
const onServer = async () => ({
  checkIns: (await checkIns()).length,
  photos: (await checkIns()).flatMap(({ photos }) => photos ?? []).length,
  programs: own(asArray(await programs.list({ limit: 200 })))
    .map(({ title }) => title)
    .sort(),
  routines: own(asArray(await routines.list({ limit: 200 })))
    .map(({ name }) => name)
    .sort(),
});

async function newProgram(title: string): Promise<string> {
  const { data: program } = await device.createProgram({ title });
  for (const name of ["Push", "Pull"]) {
    const { data: day } = await device.addRoutineToProgram(program.id, { name: `${title} ${name}` });
    const rows = await device.addExercisesToRoutine(day.id, { exerciseIds: ["squat", "deadlift"] });
    await device.addExerciseSet(rows.data[0]?.id ?? "", { weight: "42.50", reps: 8, rir: "2" });
  }
  return program.id;
}

const drink = () => device.upsertDailyLog({ date: DAY, drinkLog: GLASS });

/** The old phone has all of this, and a new one has moved its backup to the server. */
async function movedFromNewPhone(): Promise<() => Promise<void>> {
  const backup = JSON.parse(JSON.stringify(await exportLocalData()));
  const takeUpOld = await putAside();
  await follow();
  await importLocalData(backup);
  await toServer();
  return takeUpOld;
}

test("a move from an old phone adds only its last glass, even if it is interrupted again and again", async () => {
  await newProgram("Cellar");
  // Two programs with the same name were made on purpose.
  await newProgram("Attic");
  await newProgram("Attic");
  await device.createRoutine({ name: "Short", exercises: [{ exerciseId: "squat" }] });
  const weighed = await device.addMeasurement({ date: `${DAY}T08:00:00.000Z`, weight: 60 });
  await device.upsertDailyLog({ date: DAY, moodScore: 2 });
  await drink();
  await drink();
  for (const [angle, picture] of [
    ["front", "AAAA"],
    ["back", "BBBB"],
    ["front", "CCCC"],
  ] as const)
    await savePendingPhotoBlob(`data:image/jpeg;base64,${picture}`, {
      angle,
      createdAt: new Date(2020, 0, 3, 12).toISOString(),
      localOnly: true,
    });

  const before = await onServer();
  const takeUpOld = await movedFromNewPhone();
  const all = await onServer();
  expect(all).toMatchObject({
    photos: before.photos + 3,
    programs: [...before.programs, "Attic", "Attic", "Cellar"].sort(),
  });
  await body.updateMeasurement({ id: weighed.data.id, weight: 65 });
  await dailyLogs.upsert({ date: DAY, moodScore: 4 });

  await takeUpOld();
  await drink();
  await toServerThoughItBreaks();
  expect(await onServer()).toEqual(all);
  expect((await checkIns()).find(({ id }) => id === weighed.data.id)).toMatchObject({ weight: 65 });
  const day = unwrap(await dailyLogs.get({ date: DAY }))?.lifestyleMetrics;
  expect([day?.moodScore, readDrinksFromNotes(day?.notes).length]).toEqual([4, 3]);
  expect([
    await listRecords("measurement"),
    await listRecords("dailyLog"),
    await listPendingProgressPhotos(),
  ]).toEqual([[], [], []]);
});

/** The move to the server is interrupted, and it isn't known whether the server has switched. */
async function moveBreaksOff(how: "loses the request" | "loses the answer"): Promise<void> {
  line = how;
  await expect(switchDeviceDataToServer()).rejects.toThrow("Network request failed");
  line = "fine";
  expect(readStorageMove()?.to).toBe("server");
}

const PHOTO = { angle: "front", createdAt: new Date(2020, 0, 2, 12).toISOString(), localOnly: true };

/** The old phone's move was interrupted, and a new phone has moved its backup to the server. */
async function movedMeanwhile(): Promise<() => Promise<void>> {
  const backup = JSON.parse(JSON.stringify(await exportLocalData()));
  await moveBreaksOff("loses the request");
  const takeUpOld = await putAside();
  await follow();
  await importLocalData(backup);
  await toServer();
  return takeUpOld;
}

test.each(["on a new phone", "in the browser"])(
  "resuming an interrupted move undoes nothing that was changed %s since",
  async (where) => {
    const { data: weighed } = await device.addMeasurement({ date: DAY, weight: 60 });
    await device.upsertDailyLog({ date: DAY, moodScore: 2 });
    await savePendingPhotoBlob("data:image/jpeg;base64,AAAA", PHOTO);
    const takeUpOld = where === "on a new phone" ? await movedMeanwhile() : null;
    if (!takeUpOld) await moveBreaksOff("loses the answer");
    await body.updateMeasurement({ id: weighed.id, weight: 65 });
    await dailyLogs.upsert({ date: DAY, moodScore: 4 });
    await takeUpOld?.();
    await toServerThoughItBreaks();

    const there = (await checkIns()).filter(({ date }) => date === DAY);
    expect(there).toMatchObject([{ weight: 65, photos: [{ angle: "front" }] }]);
    expect(unwrap(await dailyLogs.get({ date: DAY }))?.lifestyleMetrics?.moodScore).toBe(4);
  },
);

test("an old phone's move deletes nothing, even if another phone takes the data between two tries", async () => {
  let takeUpOld = await movedMeanwhile();
  await body.addMeasurement({ date: DAY, weight: 65 });
  const all = await onServer();

  await takeUpOld();
  await moveBreaksOff("loses the request");
  takeUpOld = await putAside();
  rememberStorageMode("server");
  await switchServerDataToDevice();
  await emptyPhone();
  await takeUpOld();
  await toServer();
  expect(await onServer()).toEqual(all);
});

test("a move undoes no correction made on the server while it was uploading its programs", async () => {
  const { data: weighed } = await device.addMeasurement({ date: DAY, weight: 60 });
  await device.upsertDailyLog({ date: DAY, moodScore: 2 });
  await newProgram("Cellar");
  const payload = await exportLocalData(null, { forMove: true });
  meanwhile = async () => {
    await users.storageMode({ mode: "server", payload });
    await body.updateMeasurement({ id: weighed.id, weight: 65 });
    await dailyLogs.upsert({ date: DAY, moodScore: 4 });
  };
  await toServer();
  expect((await checkIns()).filter(({ date }) => date === DAY)).toMatchObject([{ weight: 65 }]);
  expect(unwrap(await dailyLogs.get({ date: DAY }))?.lifestyleMetrics?.moodScore).toBe(4);
});

test("after a refused program, the account stays on the server if another phone has just moved it there", async () => {
  await newProgram("Cellar");
  const payload = await exportLocalData(null, { forMove: true });
  meanwhile = () => users.storageMode({ mode: "server", payload });
  await platform.control.fault({ method: "POST", path: "/programs", times: 1, status: 400, body: {} });
  await expect(switchDeviceDataToServer()).rejects.toThrow();
  expect([readStorageMove(), unwrap(await users.me())?.dataStorageMode]).toEqual([null, "server"]);
});

test("after a refused move from an old phone, an account that is on the server stays there", async () => {
  const takeUpOld = await movedMeanwhile();
  await takeUpOld();
  await platform.control.fault({ path: "/users/me/storage-mode", times: 1, status: 400, body: {} });
  await expect(switchDeviceDataToServer()).rejects.toThrow();
  expect([readStorageMove(), unwrap(await users.me())?.dataStorageMode]).toEqual([null, "server"]);
});

test.each([
  ["on the server", "Server", 71],
  ["on the old phone", "Phone", 72],
])(
  "of a program, a day and a weight edited in both places, the last edit wins: %s",
  async (where, name, weight) => {
    const [program] = await listRecords<{ id: string }>("program");
    const day = (await listRecords<{ id: string; programId?: string }>("routine")).find(
      ({ programId }) => programId === program?.id,
    );
    const [weighed] = await listRecords<{ id: string }>("measurement");
    if (!program || !day || !weighed) throw new Error("The demo client has no program or no weight");
    const editHere = async () => {
      await device.updateProgram(program.id, { title: "Phone" });
      await device.updateRoutine(day.id, { name: "Phone" });
      await device.addExercisesToRoutine(day.id, { exerciseIds: ["plank"] });
      await device.updateMeasurement({ id: weighed.id, weight: 72 });
    };
    const editThere = async () => {
      await programs.update(program.id, { title: "Server" });
      await routines.update(day.id, { name: "Server" });
      await body.updateMeasurement({ id: weighed.id, weight: 71 });
    };
    const isHereLast = where === "on the old phone";
    if (!isHereLast) await editHere();
    const takeUpOld = await movedFromNewPhone();
    await editThere();
    await takeUpOld();
    if (isHereLast) await editHere();
    await toServerThoughItBreaks();

    expect(await pushOfflineProgramChanges()).toMatchObject({ conflicts: 0 });
    const stored = unwrap(await routines.get(day.id)) as Routine;
    expect([(unwrap(await programs.get(program.id)) as Program).title, stored.name]).toEqual([name, name]);
    expect(asArray(stored.exercises).some(({ exerciseId }) => exerciseId === "plank")).toBe(true);
    expect((await checkIns()).find(({ id }) => id === weighed.id)).toMatchObject({ weight });
  },
);

const photoStore = createStore("korvane-pending-photos", "v1");

/** Puts a phone aside whose records are on the server, along with its pending photos. */
async function layAside(): Promise<() => Promise<void>> {
  const [photos, queue] = [await entries(photoStore), await listOutbox()];
  await clearPendingPhotoBlobs();
  await clearOutbox();
  return async () => {
    if (photos.length > 0) await setTogether(photos, photoStore);
    await enqueueTogether(queue);
  };
}

test("two phones uploading the same photos in turns create no duplicates, even if all responses get lost", async () => {
  await clearPendingPhotoBlobs();
  const pictures = ["AAAA", "BBBB", "CCCC", "DDDD", "EEEE"];
  // Two of the same day and angle, a day with two check-ins, and days without any.
  for (const [at, day] of [2, 2, 3, 4, 5].entries())
    await savePendingPhotoBlob(`data:image/jpeg;base64,${pictures[at]}`, {
      ...PHOTO,
      createdAt: new Date(2020, 0, day, 12, at).toISOString(),
    });
  const backup = JSON.parse(JSON.stringify(await exportLocalData()));
  const takeUpOld = await putAside();
  await follow();
  await importLocalData(backup);
  await switchDeviceDataToServer();
  for (const weight of [60, 61]) await body.addMeasurement({ date: "2020-01-03", weight });
  const waiting = async () =>
    (await listOutbox()).flatMap(({ body: sent }) => (sent as Partial<PhotoUpload>).pendingPhotoId ?? []);
  const days = async () => {
    const photos = await listPendingProgressPhotos();
    return (await waiting()).map((id) =>
      photos.find((one) => one.pendingPhotoId === id)?.createdAt?.slice(8, 10),
    );
  };
  expect(await days()).toEqual(["05", "04", "03", "02", "02"]);
  let takeUpOther = await layAside();
  await takeUpOld();
  await switchDeviceDataToServer();
  // This phone sends them in reverse order, so that the two meet only once.
  expect(await days()).toEqual(["02", "02", "03", "04", "05"]);

  const { now } = Date;
  let minutes = 0;
  const clock = jest.spyOn(Date, "now").mockImplementation(() => now() + 61_000 * minutes);
  for (let done = 0; done < 2; minutes++) {
    expect(minutes).toBeLessThan(20);
    await platform.control.fault({ method: "POST", path: "/photos", drop: "response" });
    await flushOutbox({ force: true, lane: "photos" });
    await platform.control.clearFaults();
    done = (await waiting()).length === 0 ? done + 1 : 0;
    const takeUpThis = await layAside();
    await takeUpOther();
    takeUpOther = takeUpThis;
  }
  clock.mockRestore();
  const there = (await platform.control.records("pictures")).map((picture) => String(Object(picture).base64));
  expect(there.filter((picture) => pictures.includes(picture)).sort()).toEqual(pictures);
});

test("records restored from a backup on the old phone count as newer than the server's", async () => {
  await device.upsertDailyLog({ date: DAY, moodScore: 2 });
  const { data: weighed } = await device.addMeasurement({ date: DAY, weight: 60 });
  const backup = JSON.parse(JSON.stringify(await exportLocalData({ photos: false })));
  await device.upsertDailyLog({ date: DAY, moodScore: 3 });
  await device.updateMeasurement({ id: weighed.id, weight: 61 });
  const takeUpOld = await movedFromNewPhone();
  await takeUpOld();
  await importLocalData(backup);
  await toServer();
  expect(unwrap(await dailyLogs.get({ date: DAY }))?.lifestyleMetrics?.moodScore).toBe(2);
  expect((await checkIns()).find(({ id }) => id === weighed.id)).toMatchObject({ weight: 60 });
});

test("a picture that can't be downloaded from the server doesn't block a move", async () => {
  const photo = { angle: "front", createdAt: new Date(2020, 0, 2, 12).toISOString(), localOnly: true };
  await savePendingPhotoBlob("data:image/jpeg;base64,AAAA", photo);
  const takeUpOld = await movedFromNewPhone();
  await takeUpOld();
  picturesAre = "broken";
  await toServer();
  expect((await checkIns()).find(({ date }) => date === DAY)?.photos).toHaveLength(2);
});

test("edits on a phone whose clock is an hour slow aren't lost, also between two tries of a move", async () => {
  const [weighed] = await listRecords<{ id: string }>("measurement");
  const id = weighed?.id ?? "";
  await toServer();
  await body.updateMeasurement({ id, weight: 71 });
  await dailyLogs.upsert({ date: DAY, moodScore: 1 });
  await switchServerDataToDevice();
  // The server keeps its copy, as it does for a phone that only has a part.
  await noteOrigin(owner, "partial");
  const { now } = Date;
  const clock = jest.spyOn(Date, "now").mockImplementation(() => now() - 3_600_000);

  await device.updateMeasurement({ id, weight: 72 });
  await device.upsertDailyLog({ date: DAY, moodScore: 5 });
  const { data: program } = await device.createProgram({ title: "Made" });
  const { data: day } = await device.addRoutineToProgram(program.id, { name: "Day of Made" });
  await platform.control.fault({ path: "/users/me/storage-mode", times: 1, drop: "request" });
  await expect(switchDeviceDataToServer()).rejects.toThrow();
  await device.updateProgram(program.id, { title: "Edited" });
  await device.updateRoutine(day.id, { name: "Day of Edited" });
  await toServer();
  clock.mockRestore();

  expect((await checkIns()).find((one) => one.id === id)).toMatchObject({ weight: 72 });
  expect(unwrap(await dailyLogs.get({ date: DAY }))?.lifestyleMetrics?.moodScore).toBe(5);
  const { programs: titles, routines: names } = await onServer();
  expect([titles.includes("Edited"), names.includes("Day of Edited")]).toEqual([true, true]);
});

test.each(["on a new phone", "in the browser"])(
  "a program edited %s after an interrupted move keeps the edits, and isn't duplicated",
  async (where) => {
    await newProgram("Cellar");
    const before = await onServer();
    const takeUpOld = where === "on a new phone" ? await movedMeanwhile() : null;
    if (!takeUpOld) await moveBreaksOff("loses the answer");
    const sent = asArray(await programs.list({ limit: 200 })).find(({ title }) => title === "Cellar");
    const [push] = asArray(unwrap(await programs.get(sent?.id ?? ""))?.routines);
    await programs.update(sent?.id ?? "", { title: "Attic" });
    await routines.addExercises(push?.id ?? "", { exerciseIds: ["plank"] });
    await takeUpOld?.();
    await toServerThoughItBreaks();

    const after = await onServer();
    expect(after.programs).toEqual([...before.programs, "Attic"].sort());
    expect(after.routines).toEqual([...before.routines, "Cellar Push", "Cellar Pull"].sort());
    const rows = asArray(unwrap(await routines.get(push?.id ?? ""))?.exercises);
    expect(rows.map(({ exerciseId }) => exerciseId)).toEqual(["squat", "deadlift", "plank"]);
  },
);

test("a move ends although the server refuses to list check-ins, and a photo joins its day's later", async () => {
  await device.addMeasurement({ date: DAY, weight: 60 });
  await savePendingPhotoBlob("data:image/jpeg;base64,AAAA", PHOTO);
  await platform.control.fault({ method: "GET", path: "/measurements", status: 403 });
  await switchDeviceDataToServer();
  expect(readStorageMove()).toBeNull();
  await flushOutbox({ force: true, lane: "photos" });
  expect((await listPendingProgressPhotos()).length).toBeGreaterThan(0);
  await platform.control.clearFaults();
  await flushOutbox({ force: true, lane: "photos" });
  const there = (await checkIns()).filter(({ date }) => date === DAY);
  expect(there).toMatchObject([{ weight: 60, photos: [{ angle: "front" }] }]);
  expect([await listPendingProgressPhotos(), await outboxCount()]).toEqual([[], 0]);
});

test("moving the data back while photos are uploading doesn't wait for all of them, or duplicate any", async () => {
  for (const picture of ["AAAA", "BBBB", "CCCC", "DDDD", "EEEE"])
    await savePendingPhotoBlob(`data:image/jpeg;base64,${picture}`, { angle: "back", localOnly: true });
  const photos = async () => (await listPendingProgressPhotos()).length;
  const before = await photos();
  const { client } = withCache();
  const { photosToUpload } = await switchDeviceDataToServer();
  expect(photosToUpload).toBe(before);
  const sending = flushOutbox({ force: true, lane: "photos" });
  await switchStorageMode("local", client);
  await sending;
  const sent = await platform.control.requests({ method: "POST", path: "/photos" });
  expect(sent.length).toBeLessThan(3);
  expect([await photos(), await outboxCount()]).toEqual([before, 0]);
  await toServer();
  expect((await onServer()).photos).toBe(before);
});

test.each([
  ["", () => undefined],
  [
    ", even if another part of the app learns of it first",
    (me: jest.SpyInstance) =>
      me.mockImplementationOnce(async (options) => {
        await follow();
        return users.me(options);
      }),
  ],
  [
    ", even if the connection breaks right after a photo",
    (me: jest.SpyInstance) => me.mockRejectedValueOnce(new TypeError("Network request failed")),
  ],
])(
  "no photo is lost if a new phone takes the data over while the old one is uploading them%s",
  async (_, comesBetween) => {
    for (const picture of ["AAAA", "BBBB", "CCCC"])
      await savePendingPhotoBlob(`data:image/jpeg;base64,${picture}`, PHOTO);
    const { client } = withCache();
    client.setQueryData(queryKeys.me, await readServerUser(() => users.me()));
    connectOutbox(client);
    const { photosToUpload } = await switchDeviceDataToServer();
    const me = jest.spyOn(users, "me");
    let taken: unknown;
    meanwhile = async () => {
      taken = unwrap(await users.storageMode({ mode: "local" }));
      comesBetween(me);
    };
    await flushOutbox({ force: true, lane: "photos" });
    me.mockRestore();
    expect(await listPendingProgressPhotos()).toHaveLength(photosToUpload);

    // The new phone moves the data back, and the server's old copy is deleted.
    await users.storageMode({ mode: "server", payload: Object(taken).payload });
    await follow();
    // After a lost response a photo has a cooldown of a minute.
    const { now } = Date;
    const clock = jest.spyOn(Date, "now").mockImplementation(() => now() + 61_000);
    await toServer();
    clock.mockRestore();
    expect((await onServer()).photos).toBe(photosToUpload);
  },
);
