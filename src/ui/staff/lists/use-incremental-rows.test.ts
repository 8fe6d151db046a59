import { act, renderHook } from "@testing-library/react-native";
import { useIncrementalRows } from "./use-incremental-rows";

jest.useFakeTimers();

test("draws a few rows at once, in time all of them, and starts over with another search", () => {
  const rows = Array.from({ length: 45 }, (_, index) => index);
  const { result, rerender } = renderHook(
    ({ search }: { search: string }) => useIncrementalRows(rows, search),
    {
      initialProps: { search: "" },
    },
  );
  expect(result.current).toHaveLength(20);
  for (let step = 0; step < 2; step++) act(() => jest.runOnlyPendingTimers());
  expect(result.current).toHaveLength(45);
  rerender({ search: "a" });
  expect(result.current).toHaveLength(20);
});
