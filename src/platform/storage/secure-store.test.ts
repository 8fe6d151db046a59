import * as SecureStore from "expo-secure-store";
import { secureStore } from "./secure-store";

jest.useFakeTimers();

const read = jest.spyOn(SecureStore, "getItemAsync");
beforeEach(() => read.mockReset());

test("reads a value once, and none that was written in this run", async () => {
  read.mockResolvedValue("first");
  expect(await Promise.all([secureStore.getItemAsync("a"), secureStore.getItemAsync("a")])).toEqual([
    "first",
    "first",
  ]);
  await secureStore.setItemAsync("a", "second");
  expect(await secureStore.getItemAsync("a")).toBe("second");
  expect(read).toHaveBeenCalledTimes(1);
});

test("reads again after a failure", async () => {
  read.mockRejectedValueOnce(new Error("The key is gone")).mockResolvedValueOnce("there");
  await expect(secureStore.getItemAsync("b")).rejects.toThrow("The key is gone");
  await jest.advanceTimersByTimeAsync(0);
  expect(await secureStore.getItemAsync("b")).toBe("there");
});

test("fails after five seconds, and then at once until the late response is there", async () => {
  let answer = (_value: string) => {};
  read.mockReturnValueOnce(new Promise((done) => (answer = done))).mockResolvedValueOnce("late");
  const first = expect(secureStore.getItemAsync("c")).rejects.toThrow("doesn't answer");
  await jest.advanceTimersByTimeAsync(5000);
  await first;
  await expect(secureStore.getItemAsync("c")).rejects.toThrow("doesn't answer");
  answer("late");
  await jest.advanceTimersByTimeAsync(0);
  expect(await secureStore.getItemAsync("c")).toBe("late");
});
