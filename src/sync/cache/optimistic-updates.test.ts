import { dehydrate, notifyManager, QueryClient, QueryObserver } from "@tanstack/react-query";
import { ANY, keyMatches } from "./key-match";
import { type CacheEditor, changesOn } from "./optimistic-updates";
import { refresh } from "./refresh";

const KEY = ["meals", { date: "2026-05-01", userId: "ann" }];
const add = (item: string) => (cache: CacheEditor) =>
  cache.update<string[]>(["meals", { date: "2026-05-01" }], (list) => list && [...list, item]);

/** A cached list whose requests the test answers itself. */
function openList(first?: string[]) {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false, staleTime: 60_000 } } });
  const answers: ((list: string[]) => void)[] = [];
  const seen: (string[] | undefined)[] = [];
  if (first) client.setQueryData(KEY, first);
  const layers = changesOn(client);
  const queryFn = () => new Promise<string[]>((answer) => answers.push(answer));
  // Like React: reads the latest result when it is notified.
  const observer = new QueryObserver(client, { queryKey: KEY, queryFn });
  const leave = observer.subscribe(
    notifyManager.batchCalls(() => void seen.push(observer.getCurrentResult().data)),
  );
  const stop = () => {
    leave();
    client.clear();
  };
  const list = () => client.getQueryData<string[]>(KEY);
  const settle = () => new Promise((done) => setTimeout(done, 0));
  const answer = async (value: string[]) => {
    answers.shift()?.(value);
    await settle();
  };
  return { client, layers, list, answer, answers, seen, settle, stop };
}

test("a rollback removes only its own change", async () => {
  const { layers, list, answer, answers, stop } = openList(["rice"]);
  const apple = layers.apply(add("apple"));
  const bread = layers.apply(add("bread"));
  expect(list()).toEqual(["rice", "apple", "bread"]);
  layers.rollBack(apple);
  expect(list()).toEqual(["rice", "bread"]);
  expect(answers).toHaveLength(0);
  layers.commit(bread, (cache) =>
    cache.update<string[]>(["meals"], (items) =>
      items?.map((item) => (item === "bread" ? "bread #7" : item)),
    ),
  );
  expect(list()).toEqual(["rice", "bread #7"]);
  await answer(["rice", "bread #7"]);
  expect(list()).toEqual(["rice", "bread #7"]);
  stop();
});

test("a response requested before a write ended is never shown, and the query is refetched", async () => {
  const { client, layers, list, answer, seen, settle, stop } = openList(["rice"]);
  void client.refetchQueries({ queryKey: KEY });
  const apple = layers.apply(add("apple"));
  await answer(["rice"]);
  layers.commit(apple);
  await settle();
  expect(list()).toEqual(["rice", "apple"]);
  await answer(["rice", "apple", "soup"]);
  expect(list()).toEqual(["rice", "apple", "soup"]);
  expect(
    seen
      .slice(seen.findIndex((shown) => shown?.includes("apple")))
      .every((shown) => shown?.includes("apple")),
  ).toBe(true);
  stop();
});

test("a response requested before a write that ended meanwhile isn't shown, and the query is refetched", async () => {
  const { client, layers, list, answer, answers, settle, stop } = openList(["rice"]);
  void client.refetchQueries({ queryKey: KEY });
  layers.commit(layers.apply(add("apple")));
  await answer(["rice"]);
  await settle();
  expect(list()).toEqual(["rice", "apple"]);
  expect(answers).toHaveLength(1);
  stop();
});

test("a queued change stays on top of fetched data, and isn't persisted", async () => {
  const { client, layers, list, answer, stop } = openList(["rice"]);
  const apple = layers.apply(add("apple"), { waiting: true });
  void client.refetchQueries({ queryKey: KEY });
  await answer(["rice", "soup"]);
  expect(list()).toEqual(["rice", "soup", "apple"]);
  const [query] = client.getQueryCache().getAll();
  expect(query && layers.baseOf(query)).toEqual(["rice", "soup"]);
  expect(dehydrate(client).queries).toHaveLength(1);
  layers.commit(apple);
  expect(list()).toEqual(["rice", "soup", "apple"]);
  stop();
});

const addFirst = (item: string) => (cache: CacheEditor) =>
  cache.update<string[]>(["meals"], (items = []) => (items.includes(item) ? items : [...items, item]));

test.each(["under way", "accepted", "waiting for a connection"])(
  "before the first fetch a change shows while it is %s, and the first response goes beneath it",
  async (state) => {
    const { client, layers, list, answer, answers, settle, stop } = openList();
    const [query] = client.getQueryCache().getAll();
    const apple = layers.apply(addFirst("apple"), { waiting: state === "waiting for a connection" });
    if (state === "accepted") layers.commit(apple);
    expect([list(), query?.state]).toMatchObject([["apple"], { status: "pending", dataUpdatedAt: 0 }]);
    expect(query && layers.baseOf(query)).toBeUndefined();
    // The caller of a write refetches, which doesn't restart the request in flight.
    void refresh(client, [["meals"]]);
    expect(answers).toHaveLength(1);
    await answer(["rice"]);
    expect(list()).toEqual(["rice", "apple"]);
    expect(query?.state.status).toBe("success");
    if (state === "waiting for a connection") return stop();
    if (state === "under way") {
      expect(answers).toHaveLength(0);
      layers.commit(apple);
    }
    await settle();
    await answer(["rice", "soup", "apple"]);
    expect([list(), answers.length]).toEqual([["rice", "soup", "apple"], 0]);
    stop();
  },
);

test("an optimistic update shows after a failed first fetch, but doesn't hide the error", async () => {
  const { client, layers, stop } = openList();
  const apple = layers.apply(addFirst("apple"), { waiting: true });
  let fail = (_error: Error) => {};
  const day = new QueryObserver(client, {
    queryKey: ["meals", "of a day"],
    queryFn: () => new Promise<string[]>((_, refuse) => (fail = refuse)),
  });
  const leave = day.subscribe(() => undefined);
  expect(day.getCurrentResult()).toMatchObject({ isPending: true, isFetching: true, data: ["apple"] });
  fail(new Error("offline"));
  await new Promise((done) => setTimeout(done, 0));
  expect(day.getCurrentResult()).toMatchObject({ isError: true, data: ["apple"] });
  // A committed change doesn't make the rest of the list known either.
  layers.commit(apple);
  expect(day.getCurrentResult()).toMatchObject({ isError: true, data: ["apple"], dataUpdatedAt: 0 });
  leave();
  stop();
});

test("a query is refetched only once, even if the write's caller invalidates it as well", async () => {
  const { client, layers, answer, answers, settle, stop } = openList(["rice"]);
  void client.refetchQueries({ queryKey: KEY });
  const apple = layers.apply(add("apple"));
  await answer(["rice"]);
  layers.commit(apple);
  void client.invalidateQueries({ queryKey: KEY });
  await settle();
  expect(answers).toHaveLength(1);
  stop();
});

test("a batch of writes causes one refetch, after the last of them", async () => {
  const { client, layers, answer, answers, settle, stop } = openList(["rice"]);
  await layers.batchRefetches(async () => {
    void client.refetchQueries({ queryKey: KEY });
    for (const food of ["apple", "bread", "soup"]) {
      layers.commit(layers.apply(add(food)));
      await answer(["rice"]);
      await settle();
      expect(answers).toHaveLength(0);
    }
  });
  await settle();
  expect(answers).toHaveLength(1);
  stop();
});

test.each([
  [["coach", "clients", ANY, "today"], ["coach", "clients", "7", "today"], true],
  [["coach", "clients", ANY, "today"], ["coach", "clients", "7", "plans"], false],
  [["daily-logs", { date: "d" }], ["daily-logs", { userId: "u", date: "d" }], true],
  [["daily-logs", { date: "d" }], ["daily-logs", null], false],
  [["daily-logs", "history"], ["daily-logs"], false],
])("%j finds %j: %s", (pattern, key, found) => {
  expect(keyMatches(key, pattern)).toBe(found);
});
