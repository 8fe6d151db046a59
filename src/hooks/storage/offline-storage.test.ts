import { QueryObserver } from "@tanstack/react-query";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { getFavoriteIds, toggleFavoriteFood, upsertFoods } from "@/data/device/food-cache";
import { getOfflineNutritionPlans, saveNutritionPlans } from "@/data/device/offline-plans";
import { enqueueOutbox, listOutbox } from "@/data/device/outbox";
import { savePendingPhotoBlob } from "@/data/device/pending-photos";
import { queryKeys } from "@/data/server/query-keys";
import { createQueryIdbPersister } from "@/data/server/query-persister";
import { withQueue } from "../../../test/with-queue";
import {
  clearAllOfflineData,
  clearStorageBucket,
  estimateEntryBytes,
  formatStorageBytes,
  getStorageBreakdown,
} from "./offline-storage";

const phone = withQueue();
const GIB = 2 ** 30;

test.each([
  [0, "0 B"],
  [Number.NaN, "0 B"],
  [1023, "1023 B"],
  [1024, "1.0 KB"],
  [1024 ** 2 - 1, "1024.0 KB"],
  [1024 ** 2, "1.0 MB"],
  [5 * GIB, "5120.0 MB"],
])("%p bytes are written %s", (bytes, text) => expect(formatStorageBytes(bytes)).toBe(text));

test.each([
  ["abc", 6],
  [7, 8],
  [null, 0],
  [["abc", 7, true], 22],
  [{ name: "abc" }, 6],
])("%p takes %s bytes", (value, bytes) => expect(estimateEntryBytes(value)).toBe(bytes));

test("clearing all offline data, also while offline, keeps the sign-in and the favourites", async () => {
  phone.setOnline(false);
  const me = { id: phone.owner, role: "client" };
  phone.client.setQueryData(queryKeys.me, me);
  phone.client.setQueryData(["plans", "active"], ["old"]);
  phone.client.setQueryData(["library", "exercise", "1"], "squat");
  // This query is on screen.
  const day = new QueryObserver(phone.client, { queryKey: ["daily-logs"], queryFn: async () => "read anew" });
  phone.client.setQueryData(["daily-logs"], "old");
  const seen = jest.fn();
  const stop = day.subscribe(({ data }) => seen(data));
  await saveNutritionPlans([{ id: "plan" }]);
  await upsertFoods([{ id: "rice" }]);
  await toggleFavoriteFood({ id: "soup" });

  await clearAllOfflineData(phone.client);
  expect(phone.client.getQueryData(queryKeys.me)).toEqual(me);
  expect(phone.client.getQueryData(["plans", "active"])).toBeUndefined();
  expect(phone.client.getQueryData(["library", "exercise", "1"])).toBe("squat");
  expect([await getFavoriteIds(), await getOfflineNutritionPlans()]).toEqual([["soup"], []]);
  const { food, plans } = (await getStorageBreakdown()).buckets;
  expect([food, plans]).toEqual([0, 0]);
  const saved = await createQueryIdbPersister().restoreClient();
  expect(saved?.clientState.queries.map(({ queryKey }) => queryKey)).toContainEqual(queryKeys.me);
  phone.setOnline(true);
  await phone.client.refetchQueries({ queryKey: ["daily-logs"] });
  expect(seen).toHaveBeenLastCalledWith("read anew");
  stop();
});

test("offline nothing is cleared while writes are queued, and the queue is never cleared", async () => {
  await enqueueOutbox({ type: "body.addMeasurement", body: { weight: 70 } });
  await expect(clearStorageBucket("outbox", phone.client)).rejects.toThrow("Outbox cannot be cleared");
  phone.setOnline(false);
  await expect(clearStorageBucket("food", phone.client)).rejects.toThrow("offline_pending");
  await expect(clearAllOfflineData(phone.client)).rejects.toThrow("offline_pending");
  phone.setOnline(true);
  await clearAllOfflineData(phone.client);
  expect(await listOutbox()).toHaveLength(1);
  const { buckets, totalBytes, pendingOutbox } = await getStorageBreakdown();
  expect(buckets.outbox).toBeGreaterThan(0);
  expect([totalBytes, pendingOutbox]).toEqual([
    Object.values(buckets).reduce((sum, bytes) => sum + bytes),
    1,
  ]);
});

test("only this account's queued data count as uploads", async () => {
  const uploads = async () => (await getStorageBreakdown()).buckets.outbox;
  await savePendingPhotoBlob("data:image/jpeg;base64,AAAA", { localOnly: true });
  expect(await uploads()).toBe(0);
  await savePendingPhotoBlob("data:image/jpeg;base64,AAAA");
  expect(await uploads()).toBe(3);
  writeLocalDataOwner("somebody else");
  expect(await uploads()).toBe(0);
});
