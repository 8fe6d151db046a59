import {
  focusManager,
  InfiniteQueryObserver,
  onlineManager,
  QueryClientProvider,
  QueryObserver,
} from "@tanstack/react-query";
import { act, render, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { emitAppEvent } from "@/platform/events";
import * as signals from "@/platform/lifecycle/device-signals";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { useQueryStatus } from "../query-status";
import { PageInFront, usePageInFront } from "./failed-queries";
import { useRead } from "./read";

const failure = (status?: number) => Object.assign(new Error("Network request failed"), { status });

let client = createAppQueryClient();
beforeEach(() => {
  jest.useFakeTimers();
  focusManager.setFocused(true);
  onlineManager.setOnline(true);
  client = createAppQueryClient();
});
afterEach(() => {
  client.clear();
  jest.useRealTimers();
});

const seconds = (count: number) => act(() => jest.advanceTimersByTimeAsync(count * 1000));

/** A server that is down at first, and counts the requests. */
function server() {
  const asked: Record<string, number> = {};
  const state = { isBack: false, asked };
  const read = (name: string, error: Error) => async () => {
    asked[name] = (asked[name] ?? 0) + 1;
    if (!state.isBack) throw error;
    return "here";
  };
  return { state, read };
}

test("visible failed queries are retried every ten seconds until they succeed, refusals never", async () => {
  const { state, read } = server();
  const show = (name: string, error: Error) =>
    new QueryObserver(client, { queryKey: [name], queryFn: read(name, error) }).subscribe(() => undefined);
  const stops = [show("day", failure()), show("plans", failure(502)), show("secret", failure(403))];
  stops.push(show("me", failure(401)));
  await seconds(2);
  // The second try comes a second after the first.
  expect(state.asked).toEqual({ day: 2, plans: 2, secret: 1, me: 1 });
  await seconds(18);
  expect(state.asked).toEqual({ day: 4, plans: 4, secret: 1, me: 1 });

  state.isBack = true;
  await seconds(10);
  expect(["day", "plans", "secret"].map((name) => client.getQueryData([name]))).toEqual([
    "here",
    "here",
    undefined,
  ]);
  await seconds(60);
  expect(state.asked).toEqual({ day: 5, plans: 5, secret: 1, me: 1 });
  for (const stop of stops) stop();
});

interface Reading {
  name: string;
  read: () => Promise<string>;
}
const Part = ({ name, read }: Reading) => void useRead([name], read);
const Page = ({ isInFront, ...reading }: Reading & { isInFront: boolean }) => (
  <PageInFront value={usePageInFront(isInFront)}>
    <Part {...reading} />
  </PageInFront>
);

test("a page behind another doesn't retry its queries until it is in front again", async () => {
  const { state, read } = server();
  const show = (front: string) => (
    <QueryClientProvider client={client}>
      {["day", "train"].map((name) => (
        <Page key={name} name={name} read={read(name, failure())} isInFront={name === front} />
      ))}
    </QueryClientProvider>
  );
  const { rerender, unmount } = render(show("day"));
  await seconds(32);
  expect(state.asked).toEqual({ day: 6, train: 2 });
  state.isBack = true;
  rerender(show("train"));
  await seconds(0.5);
  expect([state.asked, client.getQueryData(["train"])]).toEqual([{ day: 6, train: 3 }, "here"]);
  unmount();
});

test("offline nothing is retried within the minute, and back online everything is refetched at once", async () => {
  const isDeviceOnline = jest.spyOn(signals, "isDeviceOnline").mockReturnValue(false);
  onlineManager.setOnline(false);
  const { state, read } = server();
  const day = new QueryObserver(client, { queryKey: ["day"], queryFn: read("day", failure()) });
  const stop = day.subscribe(() => undefined);
  await seconds(50);
  expect(state.asked).toEqual({ day: 1 });
  state.isBack = true;
  isDeviceOnline.mockRestore();
  act(() => emitAppEvent("online"));
  await seconds(1);
  expect(day.getCurrentResult().data).toBe("here");
  stop();
});

test("a query fails instead of pausing if the connection is lost between its two tries", async () => {
  const { read } = server();
  const day = new QueryObserver(client, { queryKey: ["day"], queryFn: read("day", failure()) });
  const stop = day.subscribe(() => undefined);
  await seconds(0.5);
  onlineManager.setOnline(false);
  await seconds(2);
  expect(day.getCurrentResult()).toMatchObject({ isError: true, fetchStatus: "idle" });
  stop();
});

test("a long list whose next page has failed doesn't refetch its other pages", async () => {
  const asked: number[] = [];
  const list = new InfiniteQueryObserver(client, {
    queryKey: ["library"],
    queryFn: async ({ pageParam: page }) => {
      asked.push(page);
      if (page > 1) throw failure();
      return [page];
    },
    initialPageParam: 1,
    getNextPageParam: (_last, pages) => pages.length + 1,
  });
  const stop = list.subscribe(() => undefined);
  await seconds(1);
  void list.fetchNextPage();
  await seconds(60);
  expect(asked).toEqual([1, 2, 2]);
  stop();
});

test('an error stays on screen during automatic retries, and only "Try again" shows progress', async () => {
  const { state, read } = server();
  const slowly = (job: () => Promise<string>) => async () => {
    await new Promise((done) => setTimeout(done, 3000));
    return job();
  };
  const faces: string[] = [];
  const { result, unmount } = renderHook(
    () => {
      const log = useRead(["log"], slowly(read("log", failure(500))), { refetchInterval: 60_000 });
      const queryStatus = useQueryStatus({ log });
      const face = queryStatus.isFailed ? "failed" : queryStatus.isUnknown ? "loading" : "there";
      const shown = queryStatus.isRetrying ? "trying" : face;
      if (faces.at(-1) !== shown) faces.push(shown);
      return queryStatus;
    },
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      ),
    },
  );
  await seconds(40);
  expect(faces).toEqual(["loading", "failed"]);
  state.isBack = true;
  await act(async () => void result.current.retry());
  await seconds(10);
  expect(faces).toEqual(["loading", "failed", "trying", "there"]);
  unmount();
});

test("after a new sign-in, errors from before don't show", async () => {
  let error = failure(401);
  const me = new QueryObserver(client, {
    queryKey: ["me"],
    retry: false,
    queryFn: async () => {
      await new Promise((done) => setTimeout(done, 1000));
      throw error;
    },
  });
  const stop = me.subscribe(() => undefined);
  const statusOnceAsked = async () => {
    await seconds(2);
    void me.refetch();
    return me.getCurrentResult().status;
  };
  expect(await statusOnceAsked()).toBe("pending");
  error = failure(500);
  expect(await statusOnceAsked()).toBe("error");
  await seconds(2);
  void client.resetQueries();
  expect(me.getCurrentResult().status).toBe("pending");
  stop();
});
