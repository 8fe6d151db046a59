import { act, renderHook } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { queryKeys } from "@/data/server/query-keys";
import type { BillBody } from "@/domain/staff/issued-bills";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { createVisitor } from "../../../dev-platform/visitor";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useCreateBill } from "../billing";
import { useCreateRecipe } from "../nutrition/library";
import { useCreateCoachClient } from "../staff/coach-clients";
import { sameAddress } from "../staff/new-accounts";
import { createOnce } from "./dedupe";

const platform = runningPlatform();
const SOUP = { title: "Lentil soup", calories: 320 };

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "jonas", password });
});

/** Opens a form each time, fills it in and sends it. */
function kitchen() {
  const { client, wrapper } = withCache();
  const create = async (recipe: typeof SOUP) => {
    const { result, unmount } = renderHook(() => useCreateRecipe(), { wrapper });
    let outcome = "";
    await act(async () => {
      outcome = await result.current.mutateAsync(recipe).then(
        () => "made",
        () => "failed",
      );
    });
    unmount();
    return outcome;
  };
  return { client, create };
}

const stored = async ({ title }: typeof SOUP) =>
  (await platform.control.records("recipes")).filter((row) => "title" in row && row.title === title).length;
const lose = (method: string, times?: number) =>
  platform.control.fault({ method, path: "/recipes", drop: "response", times });

test("a record whose response gets lost is created once; saving it again on purpose creates another", async () => {
  const { create } = kitchen();
  await lose("POST", 1);
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 1]);
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 2]);
});

test("if the list can't be fetched either, the next try begins with it", async () => {
  const { client, create } = kitchen();
  client.setQueryData(queryKeys.recipes({ scope: "coach", q: SOUP.title }), { data: { recipes: [] } });
  await lose("POST", 1);
  await lose("GET");
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["failed", 1]);
  // It can't be told whether the recipe has been created, so nothing is sent.
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["failed", 1]);
  await platform.control.clearFaults();
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 1]);
});

test("a request that never arrived is sent again", async () => {
  const { create } = kitchen();
  await platform.control.fault({ method: "POST", path: "/recipes", drop: "request", times: 1 });
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["failed", 0]);
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 1]);
});

const noAnswer = () => Promise.reject(new TypeError("Network request failed"));
const refusal = (status: number) => () => Promise.reject(Object.assign(new Error(`${status}`), { status }));

/** An office's bills, on a server whose responses can be replaced. */
function office() {
  const { client } = withCache();
  const bills: { id: string; title: string; createdAt: string }[] = [];
  const write = (title: string, minutesAgo = 0) => {
    const createdAt = new Date(Date.now() - 60_000 * minutesAgo).toISOString();
    return bills[bills.push({ id: `${bills.length}`, title, createdAt }) - 1];
  };
  const server = {
    list: async (): Promise<unknown> => [...bills],
    post: async (title: string): Promise<unknown> => write(title),
  };
  const bill = (title: string) =>
    createOnce(
      client,
      {
        list: () => ({ queryKey: ["bills"], read: () => server.list() }),
        same: (record: { title: string }, sent) => record.title === sent,
      },
      title,
      () => server.post(title),
    );
  return { server, works: { ...server }, bill, write, bills, client };
}

test("a record that arrived unanswered isn't duplicated by a retry after another record was created", async () => {
  const { server, works, bill, write, bills } = office();
  server.post = (title) => {
    write(title);
    server.list = noAnswer;
    return noAnswer();
  };
  await expect(bill("May")).rejects.toThrow();
  Object.assign(server, works);
  await bill("June");
  await bill("May");
  expect(bills.map(({ title }) => title)).toEqual(["May", "June"]);
});

describe.each([
  ["fails to load", refusal(500)],
  ["never loads", () => new Promise(() => undefined)],
])("a list that %s", (_, list) => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());
  /** Advances the clock by a second, the longest that saving waits for a list. */
  const waitFor = async <Value,>(saving: Promise<Value>) => {
    const outcome = saving.catch((error: Error) => error.message);
    await jest.advanceTimersByTimeAsync(1000);
    return outcome;
  };

  test("doesn't block saving, and no older record counts as the new one", async () => {
    const { server, works, bill, write, bills } = office();
    write("May", 2);
    server.list = list;
    expect(await waitFor(bill("May"))).toBe(bills[1]);

    write("June", 2);
    server.post = () => {
      server.list = works.list;
      return noAnswer();
    };
    expect(await waitFor(bill("June"))).toBe("Network request failed");
  });

  test("is fetched before the next try, so that the record is created once", async () => {
    const { server, works, bill, write, bills } = office();
    write("May", 2);
    server.list = list;
    server.post = (title) => {
      write(title);
      server.list = noAnswer;
      return noAnswer();
    };
    expect(await waitFor(bill("May"))).toBe("Network request failed");
    expect(await waitFor(bill("May"))).toBe("Network request failed");
    Object.assign(server, works);
    expect(await waitFor(bill("May"))).toBe(bills[1]);
    expect(bills).toHaveLength(2);
  });
});

test("a record that was the response to one save is never the response to another", async () => {
  const { server, works, bill, bills } = office();
  await bill("May");
  server.list = refusal(500);
  // The second request never arrives.
  server.post = () => {
    server.list = works.list;
    return noAnswer();
  };
  await expect(bill("May")).rejects.toThrow("Network request failed");
  Object.assign(server, works);
  expect(await bill("May")).toBe(bills[1]);
});

test("after a 409, a record that didn't exist before counts as the response", async () => {
  const { server, works, bill, write, bills, client } = office();
  // The browser has retried the request by itself, so the response is a 409.
  const sendTwice = (title: string) => {
    write(title);
    return refusal(409)();
  };
  server.post = sendTwice;
  expect(await bill("May")).toBe(bills[0]);
  server.post = refusal(409);
  await expect(bill("May")).rejects.toThrow("409");

  // A stale copy lacks what others have created since.
  client.setQueryData(["bills"], [], { updatedAt: 1 });
  server.list = refusal(500);
  write("April", 2);
  server.post = () => {
    server.list = works.list;
    return refusal(409)();
  };
  await expect(bill("April")).rejects.toThrow("409");

  server.post = (title) => {
    server.list = refusal(500);
    return sendTwice(title);
  };
  await expect(bill("June")).rejects.toThrow("500");
  Object.assign(server, works);
  expect(await bill("June")).toBe(bills[2]);
  expect(bills).toHaveLength(3);
});

test("with a slow phone clock, somebody else's account never counts as the new one", async () => {
  const { client } = withCache();
  // Somebody else has created this account half an hour ago, and the phone's clock is an hour slow.
  const email = "ida@example.com";
  const ida = { id: "ida", email, createdAt: new Date(Date.now() + 30 * 60_000).toISOString() };
  const server = { list: noAnswer as () => Promise<unknown>, post: noAnswer };
  const add = () =>
    createOnce(
      client,
      { list: () => ({ queryKey: ["people"], read: () => server.list() }), ...sameAddress },
      { email },
      () => server.post(),
    );
  await expect(add()).rejects.toThrow("Network request failed");
  Object.assign(server, { list: async () => [ida], post: refusal(409) });
  await expect(add()).rejects.toThrow("409");
});

test("a new client found by a retry gets the password and height that were typed last", async () => {
  await authClient.signIn.username({ username: "sara", password });
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.coachClientsOverview, []);
  const nina = { name: "Nina Aalto", email: "nina@example.com", password, heightCm: 170, weightKg: 70 };
  const { result, unmount } = renderHook(() => useCreateCoachClient<typeof nina>(), { wrapper });
  await platform.control.fault({ method: "POST", path: "/clients", drop: "response" });
  await platform.control.fault({ path: "/coach/clients-overview", drop: "request" });
  await act(() => expect(result.current.mutateAsync(nina)).rejects.toThrow());
  await platform.control.clearFaults();
  await act(() => result.current.mutateAsync({ ...nina, password: "Another-1-word", heightCm: 171 }));
  unmount();
  const visitor = createVisitor(platform);
  expect((await visitor.signIn(nina.email, "Another-1-word")).status).toBe(200);
  const profile = (await visitor.get("/nutrition-profile")).body.data;
  expect(profile).toMatchObject({ heightCm: 171, weightKg: 70 });
});

test("a coach can create a client and a bill while no list can be fetched", async () => {
  await authClient.signIn.username({ username: "sara", password });
  await platform.control.fault({ method: "GET", path: "/*", status: 500 });
  const client = { name: "Nina Aalto", email: "nina@example.com", password, heightCm: 170 };
  const bill = { title: "May", amount: 80 } as BillBody;
  const { result } = renderHook(
    () => ({ client: useCreateCoachClient<typeof client>(), bill: useCreateBill() }),
    withCache(),
  );
  await act(async () => {
    await result.current.client.mutateAsync(client);
    await result.current.bill.mutateAsync(bill);
  });
  expect(await platform.control.records("bills")).toContainEqual(expect.objectContaining(bill));
  expect((await createVisitor(platform).signIn(client.email, password)).status).toBe(200);
});
