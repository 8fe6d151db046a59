import { act, renderHook } from "@testing-library/react-native";
import { usePageVisit, useSettledItems } from "./use-page-visit";

let mockLook: () => void;
jest.mock("expo-router", () => ({
  useFocusEffect: (look: () => void) => {
    mockLook = look;
    require("react").useEffect(look, [look]);
  },
}));

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

interface Page {
  isThere: boolean;
  isRefreshing?: boolean;
  keys: string[];
  chosen?: string;
}

test("items that arrive while the page is being read wait for the next visit, unless just chosen", () => {
  const { result, rerender } = renderHook(
    ({ isThere, isRefreshing, keys, chosen }: Page) =>
      useSettledItems(keys, usePageVisit(isThere, isRefreshing), chosen),
    { initialProps: { isThere: false, keys: [] as string[] } },
  );
  const wait = () => act(() => jest.advanceTimersByTime(1100));
  wait();
  rerender({ isThere: false, keys: ["floors"] });
  expect(result.current).toEqual(["floors"]);

  rerender({ isThere: true, keys: ["floors"] });
  wait();
  rerender({ isThere: true, keys: ["floors", "distance"] });
  expect(result.current).toEqual(["floors"]);
  rerender({ isThere: true, keys: ["distance"] });
  expect(result.current).toEqual([]);

  act(() => mockLook());
  expect(result.current).toEqual(["distance"]);
  wait();
  rerender({ isThere: true, keys: ["distance", "hrv"], chosen: "hrv" });
  expect(result.current).toEqual(["distance", "hrv"]);

  // A page that was pulled down shows everything that arrives, however long it takes.
  const pulled = { isThere: true, isRefreshing: true, keys: ["distance", "hrv"] };
  rerender(pulled);
  wait();
  rerender({ ...pulled, keys: ["floors", "distance"] });
  expect(result.current).toEqual(["floors", "distance"]);
  rerender({ isThere: true, keys: ["floors", "distance"] });
  wait();
  rerender({ isThere: true, keys: ["floors", "distance", "weight"] });
  expect(result.current).toEqual(["floors", "distance"]);
});
