import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { downloadExport, exportLocalData, parseBackup } from "@/data/device/export-file";
import { clearPendingPhotoBlobs, savePendingPhotoBlob } from "@/data/device/pending-photos";
import { setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { TextFile } from "@/platform/files/text-file";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { LARGEST_PIECE, Paths, UploadTask } from "../../../test/fake-file-system";
import { disk } from "../../../test/fake-sqlite";
import { runningPlatform } from "../../../test/running-platform";
import { dataJobErrorText } from "./data-jobs";
import { backUpToServer, exportEverything, importAsked, restoreFromServer } from "./server-backup";

jest.mock("expo-sharing", () => ({ isAvailableAsync: async () => false }));

// Twenty photos of half a megabyte each. Files, requests and memory here hold at most four in one piece.

runningPlatform();
const yes = async () => true;
const COUNT = 20;

beforeAll(async () => {
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner("user-mia");
  rememberStorageMode("local");
});

beforeEach(async () => {
  for (let at = 0; at < COUNT; at++)
    await savePendingPhotoBlob(
      `data:image/jpeg;base64,${String(100 + at)
        .padStart(4, "A")
        .repeat(175_000)}`,
      {
        angle: "front",
        createdAt: `2026-05-01T10:00:${10 + at}.000Z`,
        localOnly: true,
      },
    );
});
afterEach(clearPendingPhotoBlobs);

/** Advances the clock with each piece of an upload. */
async function withPauses<Result>(ms: number, job: () => Promise<Result>): Promise<Result> {
  jest.useFakeTimers({ advanceTimers: true, doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  UploadTask.onTheWay = async () => void jest.advanceTimersByTime(ms);
  try {
    return await job();
  } finally {
    UploadTask.onTheWay = async () => undefined;
    jest.useRealTimers();
  }
}

function short(text: string): string {
  if (text.length > LARGEST_PIECE) throw new RangeError("Invalid string length");
  return text;
}

/** Long texts fail as on a phone, but already those of a few photos instead of years of them. */
function forbidLongTexts(): () => void {
  const { parse, stringify } = JSON;
  const { join } = Array.prototype;
  const spies = [
    jest.spyOn(JSON, "parse").mockImplementation((text, reviver) => parse(short(text), reviver)),
    jest.spyOn(JSON, "stringify").mockImplementation((...value) => short(stringify(...value) ?? "null")),
    jest.spyOn(Array.prototype, "join").mockImplementation(function (this: unknown[], separator) {
      return short(join.call(this, separator));
    }),
  ];
  return () => {
    for (const spy of spies) spy.mockRestore();
  };
}

const leftOnTheWay = () => Paths.cache.list().flatMap((folder) => ("list" in folder ? folder.list() : []));

test("a backup whose upload takes ten minutes succeeds, and can be restored", async () => {
  expect(await withPauses(50_000, () => backUpToServer("secret", yes))).toBe(true);
  expect(leftOnTheWay()).toEqual([]);
  await clearPendingPhotoBlobs();
  expect(await restoreFromServer("secret", yes)).toMatchObject({ photos: COUNT });
});

test("an upload that stalls for a minute times out, and a full phone is reported as such", async () => {
  const late = withPauses(61_000, () => backUpToServer("secret", yes));
  await expect(late).rejects.toMatchObject({ code: "TIMEOUT" });
  disk.isFull = true;
  const full = await backUpToServer("secret", yes).catch((error) => error);
  disk.isFull = false;
  expect(dataJobErrorText(full, "app.more.dataStorage.backupFailed")).toMatch(
    /^This phone’s storage is full/,
  );
  expect(leftOnTheWay()).toEqual([]);
});

test("a large file is exported and imported again", async () => {
  const before = await exportLocalData();
  const allowLongTexts = forbidLongTexts();
  const address = await downloadExport(await exportEverything());
  await clearPendingPhotoBlobs();
  const file = await TextFile.copyOf(address);
  expect(await importAsked(await parseBackup(file), yes)).toMatchObject({ photos: COUNT });
  allowLongTexts();
  const text = readFileSync(fileURLToPath(address), "utf8");
  const { exportedAt } = JSON.parse(text);
  expect(text === JSON.stringify({ ...before, exportedAt }, null, 2)).toBe(true);
  expect((await exportLocalData()).photos).toEqual(before.photos);
});
