import { reloadAsync } from "expo-updates";
import { DevSettings } from "react-native";
import { beforeRestart, restartApp } from "./restart";

const mockRestart = jest.fn();
jest.mock("expo", () => ({ requireOptionalNativeModule: () => ({ restartProcess: () => mockRestart() }) }));
jest.mock("expo-updates", () => ({ reloadAsync: jest.fn() }));
jest.useFakeTimers();

test("restarts after the registered jobs, even if one fails", async () => {
  const done: string[] = [];
  mockRestart.mockImplementation(() => done.push("restart") > 0);
  const jobs = [
    beforeRestart(async () => {
      await Promise.resolve();
      done.push("saved");
    }),
    beforeRestart(() => {
      throw new Error("The disk is full");
    }),
  ];
  beforeRestart(() => done.push("taken back"))();
  await restartApp();
  expect(done).toEqual(["saved", "restart"]);
  for (const remove of jobs) remove();
});

test("waits at most three seconds for the jobs", async () => {
  const remove = beforeRestart(() => new Promise(() => undefined));
  mockRestart.mockClear();
  const restarting = restartApp();
  await jest.advanceTimersByTimeAsync(2900);
  expect(mockRestart).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(100);
  await restarting;
  expect(mockRestart).toHaveBeenCalledTimes(1);
  remove();
});

test("without the native restart the script is reloaded, in development by `DevSettings`", async () => {
  const reload = jest.spyOn(DevSettings, "reload").mockImplementation(() => undefined);
  mockRestart.mockReturnValue(false);
  await restartApp();
  expect(reload).not.toHaveBeenCalled();
  jest.mocked(reloadAsync).mockRejectedValue(new Error("Not in development"));
  await restartApp();
  expect(reload).toHaveBeenCalledTimes(1);
});
