import { fireEvent, render, screen } from "@testing-library/react-native";
import { playHaptic } from "@/platform/haptics";
import { ThemeProvider } from "../theme/ThemeProvider";
import { Badge, type BadgeProps } from "./Badge";
import { Chip } from "./Chip";
import { SegmentTabs } from "./SegmentTabs";
import { Select } from "./Select";
import { ToggleGroup } from "./ToggleGroup";

jest.mock("@/platform/haptics", () => ({ playHaptic: jest.fn() }));
jest.useFakeTimers();

const options = [
  { value: 1, label: "One" },
  { value: 2, label: "Two" },
];
const selected = (role: string) =>
  screen.getAllByRole(role).map(({ props }) => props.accessibilityState.selected);

test("a select matches the value itself, never its text, and reports a choice after the menu has gone", () => {
  const onChange = jest.fn();
  const select = (value: unknown) => (
    <Select value={value} options={options} onChange={onChange} accessibilityLabel="Number" />
  );
  render(select("1"), { wrapper: ThemeProvider });
  expect(screen.queryByText("One")).toBeNull();
  fireEvent.press(screen.getByLabelText("Number"));
  expect(selected("menuitem")).toEqual([false, false]);
  fireEvent.press(screen.getByText("Two"));
  expect(onChange).not.toHaveBeenCalled();
  jest.runAllTimers();
  expect(onChange).toHaveBeenCalledWith(2);
  screen.rerender(select(1));
  expect(screen.getByText("One")).toBeTruthy();
});

test("a press on the chosen segment is reported by a toggle group, not by tabs", () => {
  const onChange = jest.fn();
  render(<ToggleGroup value={2} options={options} onChange={onChange} />);
  expect(selected("tab")).toEqual([false, true]);
  fireEvent.press(screen.getByText("Two"));
  expect(onChange).toHaveBeenCalledWith(2);
  expect(playHaptic).not.toHaveBeenCalled();

  onChange.mockClear();
  render(<SegmentTabs value={2} options={options} onChange={onChange} />);
  fireEvent.press(screen.getByText("Two"));
  expect(onChange).not.toHaveBeenCalled();
  expect(playHaptic).not.toHaveBeenCalled();
  fireEvent.press(screen.getByText("One"));
  expect(onChange).toHaveBeenCalledWith(1);
  expect(playHaptic).toHaveBeenCalledWith("selection");
});

test("a chip's cross only takes it away", () => {
  const [onPress, onDelete] = [jest.fn(), jest.fn()];
  render(<Chip label="Nuts" onPress={onPress} onDelete={onDelete} />);
  fireEvent.press(screen.getByLabelText("Delete"));
  expect([onPress.mock.calls.length, onDelete.mock.calls.length]).toEqual([0, 1]);
});

test.each<[BadgeProps, string | null]>([
  [{ count: 0 }, null],
  [{ count: 99 }, "99"],
  [{ count: 100 }, "99+"],
  [{ count: 12, max: 9 }, "9+"],
  [{ count: 5, dot: true }, null],
])("a badge with %p says %p", (props, text) => {
  render(<Badge {...props} />);
  expect(screen.queryByText(/./)?.props.children ?? null).toBe(text);
});
