import { QueryClient } from "@tanstack/react-query";
import { exportLocalData, importLocalData, whatImportReplaces } from "@/data/device/export-file";
import { clearOutbox, outboxCount } from "@/data/device/outbox";
import {
  clearPendingPhotoBlobs,
  listPendingProgressPhotos,
  savePendingPhotoBlob,
} from "@/data/device/pending-photos";
import { clearAllCollections, listRecords, putRecord, setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { parseTimestamp, toIsoDate } from "@/domain/dates";
import { flushOutbox, hideWaitingEntries } from "@/sync/sending/sender";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { switchStorageMode } from "./storage-switch";

const platform = runningPlatform();
const client = new QueryClient();

// Only the date is faked, so that a minute can pass at once.
const RUNNING = ["setTimeout", "clearTimeout", "setInterval", "clearInterval", "setImmediate"] as const;

beforeAll(async () => {
  jest.useFakeTimers({
    doNotFake: [...RUNNING, "clearImmediate", "nextTick", "queueMicrotask", "performance"],
  });
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  const session = await authClient.getSession();
  await setLocalDataOwner(session.data?.user.id ?? "");
  await clearAllCollections();
  await clearOutbox();
  await clearPendingPhotoBlobs();
  rememberStorageMode("server");
});
afterAll(() => {
  hideWaitingEntries();
  client.clear();
  jest.useRealTimers();
});

const photosHere = async () =>
  (await listPendingProgressPhotos())
    .map(({ angle, createdAt }) => `${toIsoDate(parseTimestamp(createdAt) ?? new Date(0))} ${angle}`)
    .sort();
const checkInsHere = async () => (await listRecords("measurement")).length;

test("photos keep their days and aren't duplicated by two round trips to the server with lost responses", async () => {
  await switchStorageMode("local", client);
  await putRecord("measurement", "old", { id: "old", date: "2024-05-01", weight: 70 });
  for (const angle of ["front", "back"])
    await savePendingPhotoBlob(`data:image/jpeg;base64,${btoa(`old ${angle}`)}`, {
      angle,
      measurementId: "old",
      createdAt: "2024-05-01T10:00:00.000Z",
      localOnly: true,
    });
  const before = [await photosHere(), await checkInsHere()];
  const backup = JSON.parse(JSON.stringify(await exportLocalData()));

  for (const _ of ["once", "twice"]) {
    await switchStorageMode("server", client);
    await platform.control.fault({ method: "POST", path: "/photos", drop: "response", times: 1 });
    for (let passes = 0; (await outboxCount()) > 0 && passes < 60; passes++) {
      await flushOutbox({ force: true });
      await flushOutbox({ force: true, lane: "photos" });
      // After a lost response there is a cooldown of a minute.
      jest.setSystemTime(Date.now() + 61_000);
      if (passes < 8)
        await platform.control.fault({ method: "POST", path: "/photos", drop: "response", times: 1 });
    }
    await platform.control.clearFaults();
    expect(await outboxCount()).toBe(0);
    await switchStorageMode("local", client);
    expect([await photosHere(), await checkInsHere()]).toEqual(before);
  }

  expect(await whatImportReplaces(backup)).toEqual({ count: 0, isForeign: false });
  await importLocalData(backup);
  expect([await photosHere(), await checkInsHere()]).toEqual(before);
});
