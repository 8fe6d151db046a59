import { QueryObserver } from "@tanstack/react-query";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { readAnewOnAnswers } from "./read-anew";

let mockTime = 0;
jest.mock("@/platform/clock", () => ({ ...jest.requireActual("@/platform/clock"), now: () => mockTime }));

const failure = (status?: number) => Object.assign(new Error("Network request failed"), { status });

function watched() {
  const client = createAppQueryClient();
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  const stops = [readAnewOnAnswers(client)];
  const page = (name: string, read: () => Promise<unknown>) => {
    const queryFn = jest.fn(read);
    stops.push(new QueryObserver(client, { queryKey: [name], queryFn }).subscribe(() => undefined));
    return queryFn;
  };
  const answer = async () => {
    await client.fetchQuery({ queryKey: ["messages"], queryFn: async () => [], staleTime: 0 });
    await new Promise((done) => setTimeout(done, 20));
  };
  return { client, page, answer, leave: () => stops.forEach((stop) => void stop()) };
}

test("an answer brings back what had failed or hung, but neither refusals nor what was tried just now", async () => {
  const { client, page, answer, leave } = watched();
  let isBack = false;
  const readUnless = (error: Error) => async () => {
    if (!isBack) throw error;
    return "here";
  };
  const lost = page("day", readUnless(failure()));
  const broken = page("plans", readUnless(failure(502)));
  const refused = page("secret", readUnless(failure(403)));
  const hanging = page("recovery", () => (isBack ? Promise.resolve("here") : new Promise(() => undefined)));
  await new Promise((done) => setTimeout(done, 20));

  isBack = true;
  mockTime += 9_000;
  await answer();
  expect([lost, broken, refused, hanging].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1, 1]);

  mockTime += 2_000;
  await answer();
  expect([lost, broken, refused, hanging].map(({ mock }) => mock.calls.length)).toEqual([2, 2, 1, 2]);
  expect(["day", "plans", "recovery"].map((name) => client.getQueryData([name]))).toEqual([
    "here",
    "here",
    "here",
  ]);
  leave();
});

test("a reading that always takes long is begun anew once, and then gets its time", async () => {
  const { client, page, answer, leave } = watched();
  const ends: ((value: string) => void)[] = [];
  const slow = page("year", () => new Promise((end) => ends.push(end)));
  const startsAfterAnswers = async () => {
    for (let count = 0; count < 3; count++) {
      mockTime += 11_000;
      await answer();
    }
    return slow.mock.calls.length;
  };
  expect(await startsAfterAnswers()).toBe(2);
  ends.at(-1)?.("here");
  await new Promise((done) => setTimeout(done, 20));
  expect(client.getQueryData(["year"])).toBe("here");

  // The next one may hang too.
  void client.refetchQueries({ queryKey: ["year"] });
  expect(await startsAfterAnswers()).toBe(4);
  leave();
});
