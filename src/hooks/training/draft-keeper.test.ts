import { createDraftKeeper } from "./draft-keeper";

let stored: string | null = null;
const save = jest.fn(async (draft: string) => {
  stored = draft;
});
const clear = jest.fn(async () => {
  stored = null;
});

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  stored = null;
});
afterEach(() => jest.useRealTimers());

const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

test("a draft is stored after the debounce, and at once by `flush`", async () => {
  const keeper = createDraftKeeper("", { save, clear });
  keeper.change("6");
  await pass(300);
  keeper.change("60");
  await pass(300);
  expect(stored).toBeNull();
  await pass(100);
  expect([stored, save.mock.calls.length]).toEqual(["60", 1]);
  keeper.change("62");
  await keeper.flush();
  await keeper.flush();
  await pass(1000);
  expect([stored, save.mock.calls.length]).toEqual(["62", 2]);
});

test("`flush` without a change stores nothing, but `handOver` does", async () => {
  const keeper = createDraftKeeper<string, string>("60", { save, clear });
  keeper.change("60");
  await keeper.flush();
  await pass(1000);
  expect(stored).toBeNull();
  await keeper.handOver("log");
  expect(save.mock.calls).toEqual([["60", "log"]]);
});

test("`finish` clears the draft, even with a save in flight; `goOn` stores it again", async () => {
  const keeper = createDraftKeeper("", { save, clear });
  keeper.change("60");
  void keeper.flush();
  keeper.change("62");
  await keeper.finish();
  await keeper.flush();
  await pass(1000);
  expect(stored).toBeNull();
  await keeper.goOn();
  expect(stored).toBe("62");
});

test("a failed save is retried", async () => {
  const keeper = createDraftKeeper("", { save, clear });
  save.mockRejectedValueOnce(new Error("full"));
  keeper.change("60");
  await pass(400);
  expect(stored).toBeNull();
  await keeper.flush();
  expect(stored).toBe("60");
});
