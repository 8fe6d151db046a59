import { onAppEvent } from "@/platform/events";
import { writeLocalDataOwner } from "./data-owner";
import {
  bumpOutboxAttempts,
  clearOutbox,
  countAsWaiting,
  enqueueOutbox,
  listOutbox,
  outboxCount,
  rememberSyncedServerId,
  removeOutbox,
  syncedServerIdFor,
} from "./outbox";
import * as stores from "./stores";

const asOwner = (owner: string | null) => writeLocalDataOwner(owner);
const queued = async () => (await listOutbox()).map(({ body }) => body);

beforeEach(async () => {
  for (const owner of ["ann", "ben"]) await clearOutbox(owner);
  asOwner("ann");
});

test("concurrent changes of the queue lose nothing and keep their order", async () => {
  const first = await enqueueOutbox({ type: "nutrition.log", body: 1 });
  await Promise.all([
    enqueueOutbox({ type: "nutrition.log", body: 2 }),
    removeOutbox(first.id),
    enqueueOutbox({ type: "nutrition.log", body: 3 }),
  ]);
  expect(await queued()).toEqual([2, 3]);
  expect(await bumpOutboxAttempts("unknown")).toBe(0);
});

test("entries made at the same time are stored in one write, and those made after a clearing stay", async () => {
  const writing = jest.spyOn(stores, "setTogether");
  await Promise.all([1, 2, 3, 4].map((body) => enqueueOutbox({ type: "nutrition.log", body })));
  expect([await queued(), writing.mock.calls.length]).toEqual([[1, 2, 3, 4], 1]);
  writing.mockRejectedValueOnce(new Error("Full"));
  const failing = [5, 6].map((body) => enqueueOutbox({ type: "nutrition.log", body }));
  expect((await Promise.allSettled(failing)).map(({ status }) => status)).toEqual(["rejected", "rejected"]);
  writing.mockRestore();
  const before = enqueueOutbox({ type: "nutrition.log", body: 7 });
  await Promise.all([before, clearOutbox(), enqueueOutbox({ type: "nutrition.log", body: 8 })]);
  expect(await queued()).toEqual([8]);
});

test("an account sees, counts and clears only its own writes", async () => {
  await enqueueOutbox({ type: "nutrition.log", body: "ann's" });
  asOwner("ben");
  expect(await outboxCount()).toBe(0);
  await enqueueOutbox({ type: "nutrition.log", body: "ben's" });
  await clearOutbox();
  asOwner("ann");
  expect(await queued()).toEqual(["ann's"]);
  asOwner(null);
  await expect(enqueueOutbox({ type: "nutrition.log", body: 0 })).rejects.toThrow("No account is signed in");
});

test("an entry whose outcome a screen awaits isn't counted as pending yet", async () => {
  const counts: number[] = [];
  const off = onAppEvent<{ count: number }>("korvane:outbox-count", ({ count }) => counts.push(count));
  const entry = await enqueueOutbox({ type: "nutrition.log", body: 1 }, { awaited: true });
  await countAsWaiting(entry.id);
  await removeOutbox(entry.id, { serverId: "meal-1" });
  off();
  expect(counts).toEqual([0, 1, 0]);
  expect(await syncedServerIdFor(entry.id)).toBe("meal-1");
});

test("the server ids of local programs are kept, however many entries have arrived since", async () => {
  await rememberSyncedServerId("local-program-1", "program-1");
  const entries = Array.from({ length: 1001 }, (_, at) => `outbox-${at}`);
  await removeOutbox(entries, { serverId: "meal-1" });
  const known = ["local-program-1", "outbox-0", "outbox-1000"].map(syncedServerIdFor);
  expect(await Promise.all(known)).toEqual(["program-1", null, "meal-1"]);
});
