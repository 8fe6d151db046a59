import { enqueueOutbox, listOutbox, outboxCount } from "@/data/device/outbox";
import { clearPendingPhotoBlobs, listPendingProgressPhotos } from "@/data/device/pending-photos";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { createStore, set } from "@/data/device/stores";
import type { Measurement } from "@/domain/day/records";
import * as database from "@/platform/storage/database";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { flushOutbox, hideWaitingEntries, showWaitingEntries } from "@/sync/sending/sender";
import { disk } from "../../../test/fake-sqlite";
import { withQueue } from "../../../test/with-queue";
import { photoRepository, savedPhotoTextKey } from "./photos";

const mockUpload = jest.fn();
const mockDelete = jest.fn();
let mockStored: Measurement[] = [];
const mockRead = jest.fn((path: string) => ({
  data: mockStored.slice(0, Number(/take=(\d+)/.exec(path)?.[1] ?? mockStored.length)),
}));
jest.mock("@/data/server/api", () => ({
  api: {
    get: async (path: string) => mockRead(path),
    post: (_: string, body: unknown) => mockUpload(body),
    del: (path: string) => mockDelete(path),
  },
}));
jest.mock("@/data/device/image-compression", () => ({
  PROGRESS_PHOTO_MAX_BYTES: 1000,
  // The thumbnail is made once the photo is stored.
  compressImageToDataUrl: async (photo: unknown, limits?: object) => {
    if (limits) mockAfterStoring();
    return photo;
  },
}));
let mockAfterStoring = () => {};
/** The server's pictures, by the last part of their URL. */
let mockPictures: Record<string, string> = {};
let mockIsLineBad = false;
jest.mock("@/data/device/photo-download", () => ({
  ...jest.requireActual("@/data/device/photo-download"),
  downloadAsDataUrl: async (address: string) =>
    (!mockIsLineBad && mockPictures[address.split("/").at(-1) ?? ""]) || null,
}));

const phone = withQueue();
const imageBase64 = "data:image/jpeg;base64,aGk=";
const PHOTO = { imageBase64, measurementId: "m1", angle: "front" };

const passes = (ms: number) => jest.advanceTimersByTimeAsync(ms);
/** The notice about a photo, which comes a second after the tap at the latest. */
async function noticeFor(photo: typeof PHOTO) {
  const saving = photoRepository.uploadPhoto(photo);
  await passes(1100);
  return savedPhotoTextKey(await saving);
}

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  mockUpload.mockReset().mockResolvedValue({ data: { id: "sent" } });
  mockDelete.mockReset().mockResolvedValue(null);
  mockStored = [];
  mockPictures = {};
});
afterEach(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

test("a photo whose upload wasn't queued before the app was closed is uploaded after the next start", async () => {
  const { imageBase64: dataUrl, ...facts } = PHOTO;
  const left = { ...facts, dataUrl, ownerId: phone.owner };
  await set("left by an earlier run", left, createStore("korvane-pending-photos", "v1"));
  await showWaitingEntries();
  await passes(31_000);
  expect(mockUpload.mock.calls).toEqual([[PHOTO]]);
  expect([await outboxCount(), await listPendingProgressPhotos()]).toEqual([0, []]);
});

test("the notice says that a photo is queued only if the phone is offline, not if the upload is slow", async () => {
  mockUpload.mockImplementation(
    () => new Promise((done) => setTimeout(done, 5000, { data: { id: "sent" } })),
  );
  expect(await noticeFor(PHOTO)).toBeNull();
  await passes(5000);
  phone.setOnline(false);
  expect(await noticeFor(PHOTO)).toBe("offline.photoQueuedToast");
});

test.each(["in the same run", "after its owner has signed in again"])(
  "a photo that has filled the phone's storage counts as saved, and is uploaded once there is space: %s",
  async (when) => {
    await clearPendingPhotoBlobs();
    mockAfterStoring = () => {
      disk.isFull = true;
    };
    try {
      expect(await noticeFor(PHOTO)).toBe("offline.photoQueuedToast");
      if (when !== "in the same run") {
        hideWaitingEntries();
        await showWaitingEntries();
      }
      await passes(61_000);
      expect([mockUpload.mock.calls.length, (await listPendingProgressPhotos()).length]).toEqual([0, 1]);
    } finally {
      mockAfterStoring = () => {};
      disk.isFull = false;
    }
    await passes(61_000);
    expect(mockUpload.mock.calls).toEqual([[PHOTO]]);
    expect([await outboxCount(), await listPendingProgressPhotos()]).toEqual([0, []]);
  },
);

const pictureOf = (text: string) => `data:image/jpeg;base64,${btoa(text)}`;
const checkInWith = (...ids: string[]) => [
  { id: "m1", date: "2026-05-01", photos: ids.map((id) => ({ id, url: `/media/${id}` })) },
];
/** Sends the photo and loses the response. */
async function loseResponse(): Promise<string> {
  mockUpload.mockRejectedValue(new TypeError("Network request failed"));
  const saving = photoRepository.uploadPhoto(PHOTO);
  await passes(1100);
  mockUpload.mockReset().mockResolvedValue({ data: { id: "sent" } });
  return ((await saving) as { pendingPhotoId: string }).pendingPhotoId;
}
const laterOn = async () => {
  await passes(61_000);
  await flushOutbox({ lane: "photos" });
};

test.each([
  ["the same picture has arrived", "itself", imageBase64, 0],
  ["another phone has sent a different one of the same angle", "different", pictureOf("another"), 1],
])(
  "after a lost response a photo is uploaded again unless the server has it: %s",
  async (_, id, picture, times) => {
    mockStored = checkInWith();
    await loseResponse();
    mockStored = checkInWith(id);
    mockPictures = { [id]: picture };
    await laterOn();
    expect([mockUpload.mock.calls.length, await outboxCount(), await listPendingProgressPhotos()]).toEqual([
      times,
      0,
      [],
    ]);
  },
);

test("if the server converts pictures, a photo whose response got lost is identified by its angle", async () => {
  mockStored = checkInWith();
  mockPictures = { first: pictureOf("smaller"), second: pictureOf("smaller, too") };
  mockUpload.mockResolvedValue({ data: { id: "first", url: "/media/first" } });
  await photoRepository.uploadPhoto(PHOTO);
  mockStored = checkInWith("first");
  await loseResponse();
  mockStored = checkInWith("first", "second");
  await laterOn();
  expect([mockUpload.mock.calls, await outboxCount()]).toEqual([[], 0]);
  writeDeviceItem("korvane.formOfServerPhotos", null);
});

test.each([
  ["to download pictures", async () => new Response()],
  ["to request them", () => Promise.reject(new TypeError("Network request failed"))],
])(
  "on a connection too bad %s, a photo isn't taken for that of another phone, and is uploaded later",
  async (_, answer) => {
    const line = jest.spyOn(globalThis, "fetch").mockImplementation(answer);
    mockStored = checkInWith();
    mockPictures = { first: imageBase64, theirs: pictureOf("another") };
    mockUpload.mockResolvedValue({ data: { id: "first", url: "/media/first" } });
    await photoRepository.uploadPhoto(PHOTO);
    await loseResponse();
    mockStored = checkInWith("theirs");
    mockIsLineBad = true;
    await laterOn();
    expect([mockUpload.mock.calls.length, await outboxCount()]).toEqual([0, 1]);
    mockIsLineBad = false;
    await laterOn();
    expect([mockUpload.mock.calls.length, await outboxCount()]).toEqual([1, 0]);
    line.mockRestore();
    writeDeviceItem("korvane.formOfServerPhotos", null);
  },
);

test("deleting a photo whose response got lost doesn't delete one from another phone", async () => {
  mockStored = checkInWith();
  const id = await loseResponse();
  mockStored = checkInWith("theirs");
  mockPictures = { theirs: pictureOf("another") };
  void photoRepository.deleteDevicePhoto(id);
  await laterOn();
  await laterOn();
  expect([mockDelete.mock.calls, mockUpload.mock.calls, await outboxCount()]).toEqual([[], [], 0]);
});

test("check-ins created for photos of an old phone don't block logged data", async () => {
  mockUpload.mockImplementation(
    ({ weight }) => new Promise((done) => setTimeout(done, weight ? 0 : 5000, { data: { id: "m2" } })),
  );
  await enqueueOutbox({ type: "body.addMeasurement", body: { date: "2020-01-02" } });
  await enqueueOutbox({ type: "body.addMeasurement", body: { date: "2026-05-01", weight: 70 } });
  void flushOutbox({ lane: "photos" });
  void flushOutbox();
  await passes(1000);
  expect(await listOutbox()).toMatchObject([{ body: { date: "2020-01-02" } }]);
  await passes(5000);
});

test("old check-ins are fetched once per pass, and a photo that was added twice is uploaded once", async () => {
  mockStored = Array.from({ length: 400 }, (_, at) => ({
    id: `m${at}`,
    date: new Date(Date.UTC(2026, 4, 1 - at)).toISOString().slice(0, 10),
    photos: [],
  }));
  mockUpload.mockImplementation(async ({ measurementId, imageBase64: picture }) => {
    jest.setSystemTime(Date.now() + 1000);
    const id = `of ${measurementId}`;
    mockPictures[id] = picture;
    mockStored = mockStored.map((one) =>
      one.id === measurementId ? { ...one, photos: [{ id, url: `/media/${id}` }] } : one,
    );
    return { data: { id } };
  });
  phone.setOnline(false);
  for (let at = 350; at < 390; at++)
    await photoRepository.uploadPhoto({ ...PHOTO, measurementId: `m${at}`, imageBase64: pictureOf(`${at}`) });
  phone.setOnline(true);
  mockRead.mockClear();
  await flushOutbox({ lane: "photos" });
  const readings = () => mockRead.mock.calls.filter(([path]) => path.includes("take=1080")).length;
  expect([mockUpload.mock.calls.length, readings()]).toEqual([40, 1]);

  phone.setOnline(false);
  for (const _ of ["a tap", "and another"])
    await photoRepository.uploadPhoto({ ...PHOTO, measurementId: "m391" });
  phone.setOnline(true);
  await flushOutbox({ lane: "photos" });
  expect([mockUpload.mock.calls.length, await outboxCount()]).toEqual([41, 0]);
});

test("if the server has no photo storage, a photo stays on the phone with its local day, and isn't retried", async () => {
  jest.setSystemTime(new Date(2026, 11, 20, 6, 30));
  const refusal = Object.assign(new Error("Photo storage is not configured"), { status: 503 });
  mockUpload.mockRejectedValue(refusal);
  expect(await noticeFor(PHOTO)).toBe("app.progress.photoSavedLocal");
  await passes(20 * 60_000);
  expect(mockUpload).toHaveBeenCalledTimes(1);
  const kept = { localOnly: true, createdAt: "2026-12-20T06:30:00" };
  expect(await listPendingProgressPhotos()).toContainEqual(expect.objectContaining(kept));
});

test("a photo isn't kept in a browser window that forgets it with the page", async () => {
  rememberStorageMode("local");
  jest.spyOn(database, "isDatabasePersistent").mockResolvedValueOnce(false);
  await expect(photoRepository.uploadPhoto(PHOTO)).rejects.toThrow(
    /^This browser window can’t keep your data/,
  );
  rememberStorageMode("server");
});

describe("deleting a photo by its device id after the upload has finished", () => {
  const progress = ["clients", "progress", phone.owner];
  const shown = () =>
    phone.client
      .getQueryData<{ measurements: Measurement[] }>(progress)
      ?.measurements.flatMap(({ photos }) => photos?.map(({ id }) => id) ?? []);
  /** The app has fetched the photo by its server id, while the viewer still has the device's. */
  const arriveInView = async () => {
    let seen = "";
    mockUpload.mockImplementation(async () => {
      const waiting = (await listPendingProgressPhotos()).find(({ localOnly }) => !localOnly);
      seen = waiting?.pendingPhotoId ?? "";
      return { data: { id: "sent" } };
    });
    await photoRepository.uploadPhoto(PHOTO);
    phone.client.setQueryData(progress, {
      measurements: [{ id: "m1", photos: [{ id: "sent" }, { id: "another" }] }],
    });
    return seen;
  };

  test("offline it is hidden at once, and deleted on reconnect", async () => {
    const seen = await arriveInView();
    phone.setOnline(false);
    await photoRepository.deleteDevicePhoto(seen);
    expect([shown(), mockDelete.mock.calls]).toEqual([["another"], []]);
    phone.setOnline(true);
    await flushOutbox({ lane: "photos" });
    expect([shown(), mockDelete.mock.calls]).toEqual([["another"], [["/photos?id=sent"]]]);
  });

  test("after a lost response it is hidden, too", async () => {
    const checkIn = (...ids: string[]) => [{ id: "m1", photos: ids.map((id) => ({ id })) }];
    mockStored = checkIn("another");
    mockUpload.mockRejectedValue(new TypeError("Network request failed"));
    const saving = photoRepository.uploadPhoto(PHOTO);
    await passes(1100);
    const { pendingPhotoId = "" } = (await saving) as { pendingPhotoId?: string };
    const deleting = photoRepository.deleteDevicePhoto(pendingPhotoId);
    await passes(1100);
    await deleting;
    mockStored = checkIn("unanswered", "another");
    phone.client.setQueryData(progress, { measurements: mockStored });
    expect(shown()).toEqual(["another"]);
    await passes(61_000);
    await flushOutbox({ lane: "photos" });
    expect([shown(), mockDelete.mock.calls]).toEqual([["another"], [["/photos?id=unanswered"]]]);
  });

  test("if the server refuses, it is shown again", async () => {
    const seen = await arriveInView();
    mockDelete.mockRejectedValue(Object.assign(new Error("Not yours"), { status: 403 }));
    await expect(photoRepository.deleteDevicePhoto(seen)).rejects.toThrow("Not yours");
    expect(shown()).toEqual(["sent", "another"]);
  });

  test('if the server refuses a queued deletion, it stays hidden until "Sync now" reports that', async () => {
    const seen = await arriveInView();
    phone.setOnline(false);
    await photoRepository.deleteDevicePhoto(seen);
    phone.setOnline(true);
    mockDelete.mockRejectedValue(Object.assign(new Error("Not yours"), { status: 403 }));
    for (let pass = 0; pass < 3; pass++) await flushOutbox({ lane: "photos" });
    expect([shown(), await outboxCount()]).toEqual([["another"], 1]);
    const outcome = await flushOutbox({ lane: "photos", force: true });
    expect([shown(), outcome]).toEqual([["sent", "another"], expect.objectContaining({ dropped: 1 })]);
  });
});
