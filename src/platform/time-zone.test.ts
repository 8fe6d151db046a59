import * as localization from "expo-localization";
import { AppState } from "react-native";
import { emitAppEvent } from "./events";
import { restartApp } from "./lifecycle/restart";
import { blockRestart } from "./lifecycle/restart-block";
import { timeZoneName } from "./time-zone";

jest.mock("./lifecycle/restart", () => ({ restartApp: jest.fn() }));
jest.useFakeTimers();

const atStart = timeZoneName();
const listen = jest.spyOn(AppState, "addEventListener");

/** The app comes back, with the phone in this zone. */
function returnIn(timeZone: string | null): void {
  jest.spyOn(localization, "getCalendars").mockReturnValue([{ timeZone } as localization.Calendar]);
  emitAppEvent("focus");
}
const hide = () => {
  for (const [, changed] of listen.mock.calls) changed("background");
};
/** The number of restarts after some time. */
function restartsAfter(time: number): number {
  jest.advanceTimersByTime(time);
  return jest.mocked(restartApp).mock.calls.length;
}

beforeEach(() => jest.mocked(restartApp).mockClear());
afterEach(hide);

test("the app restarts once when the time zone has changed, and keeps the old one until then", () => {
  returnIn("Asia/Tokyo");
  expect(restartsAfter(499)).toBe(0);
  expect(timeZoneName()).toBe(atStart);
  expect(restartsAfter(60_000)).toBe(1);
});

test.each([atStart, "", null])("the app doesn't restart when the phone reports the zone %p", (zone) => {
  returnIn(zone);
  expect(restartsAfter(60_000)).toBe(0);
});

test("the app doesn't restart while a sheet is open, but two seconds after the last one has closed", () => {
  const close = blockRestart();
  returnIn("Asia/Tokyo");
  expect(restartsAfter(60_000)).toBe(0);
  close();
  expect(restartsAfter(1900)).toBe(0);
  const closeNext = blockRestart();
  expect(restartsAfter(60_000)).toBe(0);
  closeNext();
  expect(restartsAfter(1900)).toBe(0);
  expect(restartsAfter(100)).toBe(1);
});

test("a job that starts just after the return blocks the restart; back in the old zone, none is needed", () => {
  returnIn("Asia/Tokyo");
  jest.advanceTimersByTime(300);
  const sent = blockRestart();
  expect(restartsAfter(10_000)).toBe(0);
  sent();
  hide();
  expect(restartsAfter(10_000)).toBe(0);
  returnIn(atStart);
  expect(restartsAfter(10_000)).toBe(0);
});
