import { act, fireEvent, render, renderHook, screen } from "@testing-library/react-native";
import { playHaptic } from "@/platform/haptics";
import { statusTones } from "../../theme/palettes";
import { FilterChips } from "./FilterChips";
import { StatusPill } from "./StatusPill";
import { compareCoachTableValues, useCoachTableSort } from "./table-sort";
import { useCoachRowSelection } from "./use-row-selection";

jest.mock("@/platform/haptics", () => ({ playHaptic: jest.fn() }));

test("a tone that says nothing about a status looks neutral", () => {
  render(
    <>
      <StatusPill tone="red" label="Overdue" />
      <StatusPill tone="lime" label="Odd" />
    </>,
  );
  expect(screen.getByText("Overdue")).toHaveStyle({ color: statusTones().red.color });
  expect(screen.getByText("Odd")).toHaveStyle({ color: statusTones().neutral.color });
});

test("every press on a chip is reported, and only another choice is felt", () => {
  const onChange = jest.fn();
  const options = [
    { value: "all", label: "All", count: 0 },
    { value: "open", label: "Open" },
  ] as const;
  render(<FilterChips<"all" | "open"> options={options} value="all" onChange={onChange} />);
  expect(screen.getByRole("tab", { selected: true })).toHaveTextContent("All0");
  fireEvent.press(screen.getByText("All"));
  expect(playHaptic).not.toHaveBeenCalled();
  fireEvent.press(screen.getByText("Open"));
  expect(playHaptic).toHaveBeenCalledTimes(1);
  expect(onChange.mock.calls).toEqual([["all"], ["open"]]);
});

test("the current key turns the order over, another one starts ascending", () => {
  const { result } = renderHook(() => useCoachTableSort("name"));
  const toggled = (key: string) => {
    act(() => result.current.toggleSort(key));
    return result.current.sort;
  };
  expect(toggled("name")).toEqual({ key: "name", descending: true });
  expect(toggled("price")).toEqual({ key: "price", descending: false });
  expect(toggled("price").descending).toBe(true);
  expect(toggled("price").descending).toBe(false);
});

test("values compare by code or size, and equal ones are equal either way", () => {
  expect(compareCoachTableValues("b", "a")).toBe(1);
  expect(compareCoachTableValues("b", "a", true)).toBe(-1);
  expect(compareCoachTableValues("Z", "a")).toBe(-1);
  expect(compareCoachTableValues(10, 9)).toBe(1);
  expect(Object.is(compareCoachTableValues(3, 3, true), 0)).toBe(true);
});

test("rows are ticked one by one or all at once", () => {
  const { result } = renderHook(useCoachRowSelection);
  act(() => result.current.toggleOne("a"));
  act(() => result.current.toggleAll(["b", "c"], false));
  act(() => result.current.toggleOne("b"));
  expect([...result.current.selectedIds]).toEqual(["c"]);
  act(() => result.current.toggleAll(["b", "c"], true));
  expect(result.current.selectedIds.size).toBe(0);
});
