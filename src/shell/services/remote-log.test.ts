import { AppState } from "react-native";
import { relativeFetch } from "@/data/server/relative-fetch";
import { installRemoteLog } from "./remote-log";

jest.mock("@/data/server/relative-fetch", () => ({ relativeFetch: jest.fn(async () => undefined) }));

const batches = (): { level: string; message: string }[][] =>
  jest.mocked(relativeFetch).mock.calls.map(([, request]) => JSON.parse(String(request?.body)).entries);

test("the log begins with the start, keeps the newest lines and sends the oldest of them first", () => {
  jest.useFakeTimers();
  jest.spyOn(AppState, "addEventListener").mockReturnValue({ remove: () => undefined } as never);
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  const uninstall = installRemoteLog();
  installRemoteLog()();

  jest.advanceTimersByTime(5000);
  expect(batches()).toEqual([
    [
      expect.objectContaining({
        level: "info",
        message: 'App started {"healthKitAvailable":false,"storageMode":"server"}',
      }),
    ],
  ]);

  for (let line = 1; line <= 130; line += 1) console.warn(line, "x".repeat(2500));
  jest.advanceTimersByTime(15_000);
  const [, first, second, ...more] = batches();
  expect([first?.length, second?.length, more]).toEqual([50, 50, []]);
  expect([first?.[0]?.message.slice(0, 4), second?.at(-1)?.message.slice(0, 5)]).toEqual(["31 x", "130 x"]);
  expect(first?.[0]?.message).toHaveLength(2000);

  console.warn("[updates] failed:", new TypeError("no room"));
  uninstall();
  expect(batches().at(-1)?.[0]?.message).toMatch(/^\[updates\] failed: TypeError: no room\n/);
});
