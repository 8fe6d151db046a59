import { createDecipheriv, pbkdf2Sync } from "node:crypto";
import { parseBackup } from "@/data/device/export-file";
import { jsonPieces } from "@/data/device/json-pieces";
import { noteLoss } from "@/data/device/lost-data";
import { switchDeviceDataToServer } from "@/data/device/move-to-server";
import {
  clearPendingPhotoBlobs,
  listPendingProgressPhotos,
  savePendingPhotoBlob,
} from "@/data/device/pending-photos";
import { forgetPulledServerPrograms, pullServerProgramsOnce } from "@/data/device/programs/pull";
import { refreshProgramMirror } from "@/data/device/programs/refresh";
import * as records from "@/data/device/records";
import {
  clearAllCollections,
  getRecord,
  listRecords,
  putRecord,
  setLocalDataOwner,
} from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { TextFile } from "@/platform/files/text-file";
import { deviceStorage } from "@/platform/storage/device-storage";
import { logNutrition } from "@/sync/on-device/days";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import {
  type BackupEnvelope,
  backUpToServer,
  decryptPayload,
  encryptPayload,
  exportEverything,
  importAsked,
  importFrom,
  restoreFromServer,
} from "./server-backup";

const platform = runningPlatform();
const yes = jest.fn(async () => true);
const no = jest.fn(async () => false);

const DAY = "2026-05-01";
const drunk = (waterLiters: number, changes = {}) =>
  putRecord("dailyLog", DAY, {
    logDate: `${DAY}T00:00:00.000Z`,
    lifestyleMetrics: { waterLiters },
    ...changes,
  });
const water = async () =>
  (await getRecord<{ lifestyleMetrics: { waterLiters: number } }>("dailyLog", DAY))?.lifestyleMetrics
    .waterLiters;

/** Simulates a new phone without any data. */
async function newPhone(): Promise<void> {
  await clearAllCollections();
  await clearPendingPhotoBlobs();
  deviceStorage.removeItem("korvane.backupSalts.user-mia");
}

beforeEach(async () => {
  jest.clearAllMocks();
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner("user-mia");
  rememberStorageMode("local");
  await newPhone();
});

// Long enough for several pieces, with characters of every width at their boundaries.
const long = {
  list: Array.from({ length: 3 }, (_, at) => "aß€😀".repeat(70_000 + at)),
  none: undefined,
  empty: {},
};

test("the encrypted format is standard: AES-256-GCM, the tag at the end, a key of 250000 rounds", async () => {
  const { ciphertext, iv, salt, sizeBytes } = await encryptPayload(long, " Öl ");
  const [sealed, nonce, grain] = [ciphertext, iv, salt].map((text) => Buffer.from(text, "base64"));
  if (!sealed || !nonce || !grain) throw new Error("Nothing sealed");
  expect([sealed.length - sizeBytes, nonce.length, grain.length]).toEqual([16, 12, 16]);
  const key = pbkdf2Sync(" Öl ", grain, 250_000, 32, "sha256");
  const decipher = createDecipheriv("aes-256-gcm", key, nonce);
  decipher.setAuthTag(sealed.subarray(-16));
  const plain = Buffer.concat([decipher.update(sealed.subarray(0, -16)), decipher.final()]);
  expect(plain.toString() === JSON.stringify(long)).toBe(true);
  expect(plain.length).toBe(sizeBytes);
});

test("a value is decrypted only with its exact passphrase, and not after it was tampered with", async () => {
  const value = { version: 1, collections: { dailyLog: [null, { a: [1] }], program: [] }, photos: ["x"] };
  const sealed = await encryptPayload(value, "Café");
  expect(await decryptPayload(sealed, "Café")).toEqual(value);
  expect(await decryptPayload(await encryptPayload(long, "x"), "x")).toEqual({ list: long.list, empty: {} });
  expect((await encryptPayload(value, "Café")).salt).not.toBe(sealed.salt);
  for (const wrong of ["café", "Café ", "Cafe\u0301"])
    await expect(decryptPayload(sealed, wrong)).rejects.toThrow();
  const changed = { ...sealed, ciphertext: `A${sealed.ciphertext.slice(1)}` };
  const other = { ...sealed, ciphertext: `B${sealed.ciphertext.slice(1)}` };
  await expect(Promise.all([changed, other].map((one) => decryptPayload(one, "Café")))).rejects.toThrow();
  const broken = { ...sealed, ciphertext: `${"\n".repeat(24)}${sealed.ciphertext}` };
  await expect(decryptPayload(broken, "Café")).rejects.toThrow();
});

test("a backup fills an empty phone; a wrong passphrase changes nothing", async () => {
  await drunk(1.5);
  expect(await backUpToServer("secret", no)).toBe(true);
  await newPhone();
  await expect(restoreFromServer("Secret", no)).rejects.toThrow();
  expect(await listRecords("dailyLog")).toEqual([]);
  expect(await restoreFromServer("secret", no)).toMatchObject({ dailyLog: 1, photos: 0 });
  expect([await water(), await listPendingProgressPhotos()]).toEqual([1.5, []]);
  // Now this phone has the backup's data, and may replace it.
  expect(await backUpToServer("secret", no)).toBe(true);
  expect(no).not.toHaveBeenCalled();
});

test("a backup is restored whatever the order of its fields, and with each character escaped", async () => {
  // Long enough for several pieces, whose boundaries lie within an escape.
  await drunk(1.5, { notes: "a".repeat(300_000) });
  await backUpToServer("secret", no);
  await newPhone();
  const escaped = (text: string) =>
    text.replace(/./g, (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, "0")}`);
  const { fetch } = globalThis;
  const requests = jest.spyOn(globalThis, "fetch").mockImplementation(async (...request) => {
    const { iv, salt, ciphertext } = (await (await fetch(...request)).json()).data;
    return new Response(
      `{"data": {"ciphertext" : "${escaped(ciphertext)}",\n "salt":"${escaped(salt)}", "iv": "${escaped(iv)}"}}`,
    );
  });
  const restored = await restoreFromServer("secret", no).finally(() => requests.mockRestore());
  expect([restored?.dailyLog, await water()]).toEqual([1, 1.5]);
  // The phone knows this backup now, by its salt.
  expect(await backUpToServer("secret", no)).toBe(true);
});

test("copies of server programs don't count as data that a restore would replace", async () => {
  forgetPulledServerPrograms("user-mia");
  await pullServerProgramsOnce("user-mia");
  await drunk(1);
  await backUpToServer("secret", no);
  await newPhone();
  await refreshProgramMirror();
  expect((await listRecords("routine")).length).toBeGreaterThan(0);
  expect(await restoreFromServer("secret", no)).toMatchObject({ dailyLog: 1 });
  expect(no).not.toHaveBeenCalled();
});

test("a phone that doesn't know the backup on the server asks before replacing it", async () => {
  const stored = async () =>
    ((await platform.control.records("backups")) as unknown as BackupEnvelope[])[0]?.salt;
  await drunk(1.5);
  await backUpToServer("secret", no);
  const first = await stored();
  await newPhone();
  expect([await backUpToServer("other", no), await stored()]).toEqual([false, first]);
  await platform.control.fault({ method: "GET", path: "/backup", times: 1, status: 500 });
  await expect(backUpToServer("other", yes)).rejects.toThrow();
  expect([yes.mock.calls, await stored()]).toEqual([[], first]);
  expect(await backUpToServer("other", yes)).toBe(true);
  expect([yes.mock.calls, await stored()]).toEqual([
    [["otherBackup"]],
    expect.not.stringContaining(first ?? ""),
  ]);
});

test("a phone asks before replacing any backup once its data have moved to the server", async () => {
  await drunk(1);
  await backUpToServer("secret", no);
  await switchDeviceDataToServer();
  // Another phone has moved the data to itself meanwhile.
  rememberStorageMode("local");
  expect(await backUpToServer("secret", no)).toBe(false);
});

test("a phone that has lost data asks before replacing its own backup, until it has restored that", async () => {
  await drunk(1);
  await backUpToServer("secret", no);
  noteLoss(["user-mia"], "photos");
  expect(await backUpToServer("secret", no)).toBe(false);
  await restoreFromServer("secret", no);
  expect(await backUpToServer("secret", no)).toBe(true);
  // The next backup finds the damage only while it reads the data.
  const { pack } = TextFile;
  jest.spyOn(TextFile, "pack").mockImplementationOnce((pieces) => {
    noteLoss(["user-mia"], "photos");
    return pack(pieces);
  });
  expect(await backUpToServer("secret", no)).toBe(false);
});

test("a restore asks before replacing what was logged since the backup", async () => {
  await drunk(1);
  await backUpToServer("secret", no);
  await logNutrition({ type: "WATER_ADDED", payload: { date: DAY, count: 1 } });
  expect([await restoreFromServer("secret", no), no.mock.calls, await water()]).toEqual([
    null,
    [[{ count: 1, isForeign: false }]],
    1.25,
  ]);
});

test("on a full phone, the error of an import doesn't blame the backup", async () => {
  jest.spyOn(records, "putRecords").mockRejectedValueOnce(new Error("database or disk is full"));
  const file = {
    version: 1,
    exportedAt: "2026-05-01T20:00:00.000Z",
    collections: { dailyLog: [{ logDate: DAY }] },
  };
  await expect(importAsked(file, yes)).rejects.toThrow(/^Not everything could be stored/);
});

test("a backup whose response got lost is replaced without asking", async () => {
  await drunk(1);
  await platform.control.fault({ method: "POST", path: "/backup", times: 1, drop: "response" });
  await expect(backUpToServer("secret", no)).rejects.toThrow();
  expect(await backUpToServer("secret", no)).toBe(true);
});

test.each([
  ["an empty reply", {}],
  ["a 404", { status: 404, body: { error: "Not found" } }],
  ["a reply without content", { status: 200, body: { data: {} } }],
])("%s means that there is no backup", async (_name, answer) => {
  if ("status" in answer) await platform.control.fault({ method: "GET", path: "/backup", ...answer });
  await expect(restoreFromServer("secret", yes)).rejects.toThrow("No backup found on the server");
});

const LUNCH = { logDate: DAY, lifestyleMetrics: { waterLiters: 1 } };
const fileOf = (dailyLog: object[], changes = {}) => ({
  version: 1,
  exportedAt: "2026-05-01T20:00:00.000Z",
  collections: { dailyLog, ...changes },
});
const health = { health: [{ date: DAY, steps: 1 }] };
const byCoach = { program: [{ id: "strong", title: "Strong", createdById: "user-sara" }] };

test.each([
  ["the same day", fileOf([LUNCH]), null],
  [
    "another day, other steps and a coach's program",
    fileOf([{ logDate: "2026-04-01" }], { ...health, ...byCoach }),
    null,
  ],
  ["the day with other entries", fileOf([{ logDate: DAY }]), { count: 1, isForeign: false }],
  ["another's backup", { ...fileOf([LUNCH]), ownerId: "user-noah" }, { count: 0, isForeign: true }],
  ["another's older one", fileOf([{ logDate: DAY, clientId: "user-noah" }]), { count: 1, isForeign: true }],
])("an import of %s asks only if needed, and changes nothing if refused", async (_name, file, question) => {
  await putRecord("dailyLog", DAY, LUNCH);
  await putRecord("health", `day:${DAY}`, { date: DAY, steps: 2 });
  const counts = await importAsked(file, no);
  expect([no.mock.calls, counts === null]).toEqual([question ? [[question]] : [], question !== null]);
  if (question) expect(await listRecords("dailyLog")).toEqual([LUNCH]);
});

test("a file isn't imported for somebody else who signs in while it is read", async () => {
  const opened = await TextFile.pack([JSON.stringify(fileOf([LUNCH]))]);
  const importing = importFrom(async () => opened, yes);
  await setLocalDataOwner("user-noah");
  await expect(importing).rejects.toThrow("Another account");
  expect(await listRecords("dailyLog")).toEqual([]);
});

test("importing a backup made just before asks nothing, and duplicates no photos", async () => {
  await drunk(1);
  await savePendingPhotoBlob("data:image/jpeg;base64,aGk=", { angle: "front", localOnly: true });
  await savePendingPhotoBlob("data:image/jpeg;base64,aGk=", { angle: "back", localOnly: true });
  const file = await parseBackup(await TextFile.pack(jsonPieces(await exportEverything())));
  expect(await importAsked(file, no)).toMatchObject({ dailyLog: 1, photos: 2 });
  expect([no.mock.calls, (await listPendingProgressPhotos()).length]).toEqual([[], 2]);
});
