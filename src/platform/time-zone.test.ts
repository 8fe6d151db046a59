import * as localization from "expo-localization";
import { AppState } from "react-native";
import { emitAppEvent } from "./events";
import { holdInUse } from "./in-use";
import { restartApp } from "./restart";
import { timeZoneName } from "./time-zone";

jest.mock("./restart", () => ({ restartApp: jest.fn() }));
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
/** How often the app has restarted once so much time has passed. */
function restartsAfter(time: number): number {
  jest.advanceTimersByTime(time);
  return jest.mocked(restartApp).mock.calls.length;
}

beforeEach(() => jest.mocked(restartApp).mockClear());
afterEach(hide);

test("in another time zone the app restarts once, and names the old one until then", () => {
  returnIn("Asia/Tokyo");
  expect(restartsAfter(499)).toBe(0);
  expect(timeZoneName()).toBe(atStart);
  expect(restartsAfter(60_000)).toBe(1);
});

test.each([atStart, "", null])("in the zone %p it never does", (zone) => {
  returnIn(zone);
  expect(restartsAfter(60_000)).toBe(0);
});

test("with a sheet open it waits until none has been for two seconds", () => {
  const close = holdInUse();
  returnIn("Asia/Tokyo");
  expect(restartsAfter(60_000)).toBe(0);
  close();
  expect(restartsAfter(1900)).toBe(0);
  const closeNext = holdInUse();
  expect(restartsAfter(60_000)).toBe(0);
  closeNext();
  expect(restartsAfter(1900)).toBe(0);
  expect(restartsAfter(100)).toBe(1);
});

test("what is heard just after the return holds it up, and back home there is nothing to do", () => {
  returnIn("Asia/Tokyo");
  jest.advanceTimersByTime(300);
  const sent = holdInUse();
  expect(restartsAfter(10_000)).toBe(0);
  sent();
  hide();
  expect(restartsAfter(10_000)).toBe(0);
  returnIn(atStart);
  expect(restartsAfter(10_000)).toBe(0);
});
