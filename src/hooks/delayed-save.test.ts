import { act, renderHook } from "@testing-library/react-native";
import { AppState } from "react-native";
import { useDelayedSave } from "./delayed-save";

const saved: string[] = [];
const later = (pause: number | null) => {
  const { result, unmount } = renderHook(() => useDelayedSave(pause));
  const type = (text: string) => act(() => result.current.saveLater(() => saved.push(text)));
  const drop = () => act(result.current.drop);
  return { type, drop, unmount };
};
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const listen = jest.spyOn(AppState, "addEventListener");

beforeEach(() => {
  jest.useFakeTimers();
  saved.length = 0;
});
afterEach(() => {
  jest.useRealTimers();
});

test("only the last text is saved, after the pause", async () => {
  const { type } = later(500);
  type("a");
  await pass(400);
  type("ab");
  await pass(400);
  expect(saved).toEqual([]);
  await pass(100);
  expect(saved).toEqual(["ab"]);
});

test("a text is saved once on unmount or when the app is hidden, unless it was dropped", async () => {
  const { type, drop, unmount } = later(null);
  type("left in the background");
  await act(async () => listen.mock.lastCall?.[1]("background"));
  expect(saved).toHaveLength(1);
  type("dropped");
  drop();
  type("left");
  unmount();
  jest.runAllTimers();
  expect(saved).toEqual(["left in the background", "left"]);
});

test("a failed save is retried on unmount, unless something newer was typed", async () => {
  const { result, unmount } = renderHook(() => useDelayedSave(500));
  const refuse = (text: string) => async () => {
    saved.push(text);
    throw new Error("Refused");
  };
  const type = async (text: string) => {
    act(() => result.current.saveLater(refuse(text)));
    await pass(500);
  };
  await type("a");
  await type("ab");
  expect(saved).toEqual(["a", "ab"]);
  unmount();
  await jest.runAllTimersAsync();
  expect(saved).toEqual(["a", "ab", "ab"]);
});
