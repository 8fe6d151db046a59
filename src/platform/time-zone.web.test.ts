/** @jest-environment jsdom */
import { emitAppEvent } from "./events";
import { restartApp } from "./lifecycle/restart";
import { blockRestart } from "./lifecycle/restart-block";
import { timeZoneName } from "./time-zone.web";

jest.mock("./lifecycle/restart", () => ({ restartApp: jest.fn() }));
jest.useFakeTimers();

let isConnected = true;
globalThis.fetch = jest.fn(async () => {
  if (!isConnected) throw new TypeError("Failed to fetch");
  return { ok: true } as Response;
});
const atStart = timeZoneName();

/** The page comes back, with the computer in this zone; browsers report that twice. */
function returnIn(timeZone: string): void {
  const options = Intl.DateTimeFormat().resolvedOptions();
  jest.spyOn(Intl.DateTimeFormat.prototype, "resolvedOptions").mockReturnValue({ ...options, timeZone });
  emitAppEvent("focus");
  emitAppEvent("focus");
}
async function restartsAfter(time: number): Promise<number> {
  await jest.advanceTimersByTimeAsync(time);
  return jest.mocked(restartApp).mock.calls.length;
}

beforeEach(() => jest.mocked(restartApp).mockClear());
afterEach(() => returnIn(atStart));

test("a new time zone applies at once, and the page reloads once nothing blocks that", async () => {
  const close = blockRestart();
  returnIn("Asia/Tokyo");
  expect(timeZoneName()).toBe("Asia/Tokyo");
  expect(await restartsAfter(60_000)).toBe(0);
  close();
  expect(await restartsAfter(3000)).toBe(1);
});

test("the page doesn't reload offline, but at the next return", async () => {
  isConnected = false;
  returnIn("Asia/Tokyo");
  expect(await restartsAfter(60_000)).toBe(0);
  isConnected = true;
  returnIn("Asia/Tokyo");
  expect(await restartsAfter(1000)).toBe(1);
});

test("something opened while the connection is checked blocks the reload", async () => {
  let answer = (_: Response) => {};
  jest.mocked(fetch).mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  returnIn("Asia/Tokyo");
  await jest.advanceTimersByTimeAsync(1000);
  const close = blockRestart();
  answer({ ok: true } as Response);
  expect(await restartsAfter(60_000)).toBe(0);
  close();
  expect(await restartsAfter(3000)).toBe(1);
});
