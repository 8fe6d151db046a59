import { persistQueryClient } from "@tanstack/query-persist-client-core";
import { QueryClient, type QueryKey } from "@tanstack/react-query";
import { AppState } from "react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { forgetDatabases } from "../../../test/fake-sqlite";
import * as stores from "../device/stores";
import { serially } from "../serially";
import { queryKeys } from "./query-keys";
import {
  createQueryIdbPersister,
  dropUnrestored,
  getQueryPersistOptions,
  QUERY_CACHE_MAX_AGE_MS,
  restoreQuery,
  shouldPersistQuery,
} from "./query-persister";

const write = jest.spyOn(stores, "setTogether");
const appState = jest.spyOn(AppState, "addEventListener");

/** The cache as it is after a start of the app. */
async function start(owner: string): Promise<QueryClient> {
  writeLocalDataOwner(owner);
  const queryClient = new QueryClient({ defaultOptions: { queries: { gcTime: Number.POSITIVE_INFINITY } } });
  const options = getQueryPersistOptions(createQueryIdbPersister());
  await persistQueryClient({ queryClient, ...options })[1];
  return queryClient;
}

beforeEach(() => {
  jest.useFakeTimers();
  forgetDatabases();
  write.mockClear();
});
afterEach(() => jest.useRealTimers());

it("restores the last data of the same account, and writes at most once a second", async () => {
  const cache = await start("anna");
  for (let water = 1; water <= 50; water++) cache.setQueryData(["daily-logs"], { water });
  cache.setQueryData(["messages", "thread"], ["hello"]);
  await cache.prefetchQuery({ queryKey: ["daily-logs"], queryFn: () => Promise.reject(new Error("down")) });
  expect(write).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1000);
  expect(write).toHaveBeenCalledTimes(1);

  const next = await start("anna");
  expect(next.getQueryState(["daily-logs"])).toMatchObject({ data: { water: 50 }, status: "success" });
  expect(next.getQueryData(["messages", "thread"])).toBeUndefined();
  expect((await start("ben")).getQueryCache().getAll()).toEqual([]);
});

it("writes unchanged data with a new fetch time only when the app is hidden", async () => {
  const cache = await start("anna");
  const read = () => cache.fetchQuery({ queryKey: ["body"], queryFn: async () => [{ weight: 70 }] });
  await read();
  await jest.advanceTimersByTimeAsync(1000);
  expect(write).toHaveBeenCalledTimes(1);

  await jest.advanceTimersByTimeAsync(60_000);
  await read();
  await jest.advanceTimersByTimeAsync(1000);
  expect(write).toHaveBeenCalledTimes(1);
  for (const [, tell] of appState.mock.calls) tell("background");
  await jest.advanceTimersByTimeAsync(0);
  expect(write).toHaveBeenCalledTimes(2);
  const { dataUpdatedAt } = (await start("anna")).getQueryState(["body"]) ?? {};
  expect(Date.now() - (dataUpdatedAt ?? 0)).toBeLessThan(2000);
});

it("restores data as invalidated, so that they are refetched; the invitation link isn't", async () => {
  const cache = await start("anna");
  cache.setQueryData(["body"], [{ weight: 70 }]);
  cache.setQueryData(queryKeys.coachInvites, { inviteLink: "/join/anna" });
  await jest.advanceTimersByTimeAsync(1000);
  const next = await start("anna");
  const read = jest.fn(async () => []);
  for (const queryKey of [["body"], queryKeys.coachInvites])
    await next.fetchQuery({ queryKey, queryFn: read, staleTime: 30_000 });
  expect(read).toHaveBeenCalledTimes(1);
  expect(next.getQueryData(["body"])).toEqual([]);
  await jest.advanceTimersByTimeAsync(1000);
});

it("writes only changed queries, and deletes removed ones", async () => {
  const cache = await start("anna");
  cache.setQueryData(["progress"], { years: 2 });
  cache.setQueryData(["daily-logs"], { water: 1 });
  cache.setQueryData(["plans"], 1);
  await jest.advanceTimersByTimeAsync(1000);

  const next = await start("anna");
  write.mockClear();
  next.setQueryData(["daily-logs"], { water: 2 });
  next.removeQueries({ queryKey: ["plans"] });
  await jest.advanceTimersByTimeAsync(1000);
  expect(write.mock.calls.map(([rows]) => rows.map(([key]) => key))).toEqual([['["daily-logs"]', "head"]]);

  const last = await start("anna");
  expect([["progress"], ["daily-logs"], ["plans"]].map((key) => last.getQueryData(key))).toEqual([
    { years: 2 },
    { water: 2 },
    undefined,
  ]);
});

it("writes pending changes when the app goes to the background", async () => {
  const cache = await start("anna");
  cache.setQueryData(["plans"], 1);
  for (const [, listener] of appState.mock.calls) listener("background");
  await jest.advanceTimersByTimeAsync(0);
  expect((await start("anna")).getQueryData(["plans"])).toBe(1);
});

it("cancels a pending write when the persisted cache is removed", async () => {
  const cache = await start("anna");
  cache.setQueryData(["plans"], 1);
  await createQueryIdbPersister().removeClient();
  await jest.advanceTimersByTimeAsync(5000);
  expect((await start("anna")).getQueryData(["plans"])).toBeUndefined();
});

it("drops data that were fetched over 30 days ago", async () => {
  const cache = await start("anna");
  cache.setQueryData(["old"], 1, { updatedAt: Date.now() - QUERY_CACHE_MAX_AGE_MS - 1 });
  cache.setQueryData(["new"], 1, { updatedAt: Date.now() - QUERY_CACHE_MAX_AGE_MS + 5000 });
  await jest.advanceTimersByTimeAsync(1000);
  const next = await start("anna");
  expect([next.getQueryData(["old"]), next.getQueryData(["new"])]).toEqual([undefined, 1]);
});

it("restores the progress of a coach's client only before it is fetched", async () => {
  const mia = queryKeys.clientProgress("mia");
  const noah = queryKeys.clientProgress("noah");
  const own = queryKeys.clientProgress("sara");
  const cache = await start("sara");
  for (const key of [mia, noah, own]) cache.setQueryData(key, { workouts: key });
  await jest.advanceTimersByTimeAsync(1000);

  const offline = async (client: QueryClient, queryKey: QueryKey) => {
    const queryFn = async () => {
      await restoreQuery(client, queryKey);
      throw new TypeError("Network request failed");
    };
    await client.prefetchQuery({ queryKey, queryFn, retry: false });
    return client.getQueryData(queryKey);
  };
  // What a start has left out is kept for the next one.
  for (const _start of [1, 2]) {
    const next = await start("sara");
    expect([mia, noah, own].map((key) => next.getQueryData(key))).toEqual([
      undefined,
      undefined,
      { workouts: own },
    ]);
    expect(await offline(next, mia)).toEqual({ workouts: mia });
    expect(next.getQueryState(mia)).toMatchObject({ status: "error", dataUpdatedAt: expect.any(Number) });
    await jest.advanceTimersByTimeAsync(1000);
  }
  const last = await start("sara");
  dropUnrestored(noah);
  expect(await offline(last, noah)).toBeUndefined();
  await start("ben");
  expect(await offline(last, mia)).toBeUndefined();
});

it("restores nothing after a sign-out, even if the persisted cache is still being written", async () => {
  const mia = queryKeys.clientProgress("mia");
  const cache = await start("sara");
  cache.setQueryData(mia, { workouts: [] });
  await jest.advanceTimersByTimeAsync(1000);
  const next = await start("sara");
  let endWrite = () => {};
  void serially("query-cache", () => new Promise<void>((resolve) => (endWrite = resolve)));
  const restoring = restoreQuery(next, mia);
  const removing = createQueryIdbPersister().removeClient();
  await restoring;
  endWrite();
  await removing;
  expect(next.getQueryData(mia)).toBeUndefined();
});

it.each([
  [["library", "exercise", "7", "history"], true],
  [["library", "exercise", ""], false],
  [["library", "exercises", "recent"], false],
  [["exercises", "search", "infinite", { q: "squat" }], false],
  [[7, "x"], true],
  [["users", "me"], true],
  [["pending-photos"], false],
  [["invites", "company", "s3cret"], false],
])("persists the query %j: %s", (queryKey, kept) => {
  const client = new QueryClient();
  client.setQueryData(queryKey, null);
  const [query] = client.getQueryCache().getAll();
  expect(query && shouldPersistQuery(query)).toBe(kept);
  client.clear();
});
