import { reloadAsync } from "expo-updates";
import { DevSettings } from "react-native";
import { beforeRestart, restartApp } from "./restart";

const mockRestart = jest.fn();
jest.mock("expo", () => ({ requireOptionalNativeModule: () => ({ restartProcess: () => mockRestart() }) }));
jest.mock("expo-updates", () => ({ reloadAsync: jest.fn() }));
jest.useFakeTimers();

test("restarts after what still had to be written, whatever became of it", async () => {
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

test("waits three seconds at most", async () => {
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

test("without the native restart the script is loaded anew, in development by the developer's way", async () => {
  const reload = jest.spyOn(DevSettings, "reload").mockImplementation(() => undefined);
  mockRestart.mockReturnValue(false);
  await restartApp();
  expect(reload).not.toHaveBeenCalled();
  jest.mocked(reloadAsync).mockRejectedValue(new Error("Not in development"));
  await restartApp();
  expect(reload).toHaveBeenCalledTimes(1);
});
