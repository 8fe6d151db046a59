import { QueryClient } from "@tanstack/react-query";
import { persistQueryClientRestore, persistQueryClientSave } from "@tanstack/react-query-persist-client";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import * as outbox from "@/data/device/outbox";
import { putRecord } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { queryKeys } from "@/data/server/query-keys";
import { restoreQuery, saveQueryCache } from "@/data/server/query-persister";
import * as dates from "@/domain/dates";
import type { Measurement } from "@/domain/day/records";
import { connectOutbox, flushOutbox, hideWaitingEntries } from "@/sync/sending/sender";
import { withQueue } from "../../test/with-queue";
import { deleteDay } from "./day/measurement-days";
import { measurementRepository } from "./day/measurements";
import { persistOptionsFor } from "./persisted-queries";

const mockStored: Measurement[] = [];
jest.mock("@/data/server/endpoints/body", () => ({
  body: {
    measurements: async () => ({ data: mockStored }),
    addMeasurement: async (sent: Measurement) => {
      const stored = { ...sent, id: `m${mockStored.length + 1}` };
      mockStored.push(stored);
      return { data: stored };
    },
    deleteMeasurement: async () => null,
  },
}));

const phone = withQueue();
const KEY = ["body", "measurements", { clientId: phone.owner }];
const weights = (client: QueryClient) => client.getQueryData<{ data: Measurement[] }>(KEY)?.data;

/** Sets the same records on the server, on the phone and in the persisted cache. */
async function save(...before: Measurement[]): Promise<void> {
  mockStored.splice(0, mockStored.length, ...before);
  for (const one of before) await putRecord("measurement", one.id ?? "", { ...one });
  phone.client.setQueryData(KEY, { data: before });
  await persistQueryClientSave({ queryClient: phone.client, ...persistOptionsFor(phone.client) });
  await saveQueryCache();
}

/** Everything that the list shows after a start, before anything is fetched. */
async function shownAfterStart(): Promise<string[]> {
  hideWaitingEntries();
  const client = new QueryClient();
  connectOutbox(client);
  const options = persistOptionsFor(client);
  const shown = new Set<string>();
  client.getQueryCache().subscribe(() => shown.add(String(weights(client)?.map(({ weight }) => weight))));
  await persistQueryClientRestore({ queryClient: client, ...options });
  const all = [...shown];
  client.clear();
  return all;
}

test.each([
  { when: "before they were sent", isOnline: false, mode: "server", waiting: 6 },
  { when: "right after they had arrived", isOnline: true, mode: "server", waiting: 0 },
  { when: "and the data live on the phone", isOnline: false, mode: "local", waiting: 0 },
])("killed after a few changes $when, the app shows them from the first render on", async (one) => {
  await save({ id: "m1", date: "2026-05-01", weight: 70 }, { id: "m2", date: "2026-05-02", weight: 71 });
  rememberStorageMode(one.mode);
  phone.setOnline(one.isOnline);
  await deleteDay({ sourceIds: ["m2"] });
  for (const weight of [72, 73]) await measurementRepository.addMeasurement({ date: "2026-05-03", weight });
  const all = weights(phone.client) ?? [];
  await deleteDay({ sourceIds: all.flatMap(({ id, weight }) => (weight === 70 ? [] : (id ?? []))) });
  await measurementRepository.addMeasurement({ date: "2026-05-04", weight: 74 });
  expect(await outbox.outboxCount()).toBe(one.waiting);
  expect(await shownAfterStart()).toEqual(["74,70"]);
});

test("after a second weight on the same day in device-only mode, the app starts with the latest", async () => {
  await save({ id: "m1", date: "2026-05-01", weight: 70 });
  rememberStorageMode("local");
  for (const weight of [72, 73]) await measurementRepository.addMeasurement({ date: "2026-05-01", weight });
  expect(await shownAfterStart()).toEqual(["73"]);
});

test("what a coach has logged offline for a client shows in their progress after it was sent, too", async () => {
  const key = queryKeys.clientProgress("mia");
  const weighed = [{ id: "old", date: "2026-05-01", weight: 70 }];
  phone.client.setQueryData(key, { measurements: weighed });
  await persistQueryClientSave({ queryClient: phone.client, ...persistOptionsFor(phone.client) });
  await saveQueryCache();
  phone.setOnline(false);
  await measurementRepository.addMeasurement({ clientId: "mia", date: "2026-05-02", weight: 71 });

  // The first start sends it, but is killed before it has persisted anything.
  for (const sent of [1, 0]) {
    hideWaitingEntries();
    const client = new QueryClient();
    connectOutbox(client);
    await persistQueryClientRestore({ queryClient: client, ...persistOptionsFor(client) });
    phone.setOnline(true);
    expect(await flushOutbox()).toMatchObject({ sent });
    await restoreQuery(client, key);
    const progress = client.getQueryData<{ measurements: Measurement[] }>(key);
    expect(progress?.measurements.map(({ weight }) => weight)).toEqual([71, 70]);
    client.clear();
  }
});

test("signed out, hydration doesn't wait for the queue", async () => {
  writeLocalDataOwner(null);
  const reading = jest.spyOn(outbox, "outboxCount").mockReturnValue(new Promise(() => undefined));
  expect(await persistOptionsFor(phone.client).persister.restoreClient()).toBeUndefined();
  reading.mockRestore();
});

test("a year of queued weights doesn't slow down the start: dates aren't parsed again for each", async () => {
  const weighed = Array.from({ length: 365 }, (_, day) => ({
    date: new Date(Date.UTC(2026, 0, day + 1)).toISOString().slice(0, 10),
    weight: 70,
  }));
  await save({ id: "m1", date: "2025-12-31", weight: 71 });
  await outbox.enqueueTogether(weighed.map((body) => ({ type: "body.addMeasurement", body })));
  const read = jest.spyOn(dates, "parseTimestamp");
  await shownAfterStart();
  expect(read.mock.calls.length).toBeLessThan(10 * weighed.length);
});
