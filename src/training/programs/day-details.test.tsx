import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { COVER_ICONS } from "@/domain/training/program-covers";
import { InApp } from "../../../test/InApp";
import { CoverPickerSheet } from "./CoverPickerSheet";
import { DayDetailsSheet } from "./DayDetailsSheet";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

const BACK = "/exercises/filter/chip_back.svg";
const choose = (name: string) => fireEvent.press(screen.getByRole("radio", { name }));

test("a new day begins with the proposed name each time, and keeps what is typed", () => {
  const onNext = jest.fn();
  const sheet = (open: boolean, defaultName: string) => (
    <DayDetailsSheet open={open} defaultName={defaultName} onClose={jest.fn()} onNext={onNext} />
  );
  const next = () => fireEvent.press(screen.getByRole("button", { name: "Next: choose exercises" }));
  const { rerender } = render(sheet(true, "Day 2"), { wrapper: InApp });
  fireEvent.changeText(screen.getByLabelText("Day name"), "  ");
  next();
  expect(onNext).not.toHaveBeenCalled();
  fireEvent.changeText(screen.getByLabelText("Day name"), " Legs ");
  fireEvent.changeText(screen.getByLabelText("Description"), "  ");
  choose("Back");
  rerender(sheet(true, "Day 3"));
  next();
  choose("Back");
  next();
  rerender(sheet(false, "Day 3"));
  rerender(sheet(true, "Day 3"));
  next();
  expect(onNext.mock.calls).toEqual([
    [{ name: "Legs", description: null, coverImage: BACK }],
    [{ name: "Legs", description: null, coverImage: null }],
    [{ name: "Day 3", description: null, coverImage: null }],
  ]);
});

test.each([
  ["a name", () => fireEvent.changeText(screen.getByLabelText("Day name"), "Legs")],
  ["a description", () => fireEvent.changeText(screen.getByLabelText("Description"), "Slowly")],
  ["a cover", () => choose("Back")],
])("leaving a new day with %s needs a confirmation", (_, enter) => {
  const onClose = jest.fn();
  render(<DayDetailsSheet open defaultName="Day 2" onClose={onClose} onNext={jest.fn()} />, {
    wrapper: InApp,
  });
  const close = () => fireEvent.press(screen.getByRole("button", { name: "Close" }));
  close();
  expect(onClose).toHaveBeenCalledTimes(1);
  enter();
  close();
  expect(onClose).toHaveBeenCalledTimes(1);
  fireEvent.press(screen.getByText("Discard"));
  expect(onClose).toHaveBeenCalledTimes(2);
});

test("after a return from the exercises the input is there again, and discarding it needs a confirmation", () => {
  const [onClose, onNext] = [jest.fn(), jest.fn()];
  const entered = { name: "Legs", description: "Slowly", coverImage: BACK };
  render(<DayDetailsSheet open defaultName="Day 2" {...{ entered, onClose, onNext }} />, { wrapper: InApp });
  fireEvent.press(screen.getByRole("button", { name: "Close" }));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(screen.getByText("Keep editing"));
  fireEvent.press(screen.getByRole("button", { name: "Next: choose exercises" }));
  expect(onNext).toHaveBeenCalledWith(entered);
});

test("one cover is saved at a time, and after a failure another one can be", async () => {
  let fail: (reason: Error) => void = () => undefined;
  const onSelect = jest.fn(
    () =>
      new Promise((_, reject) => {
        fail = reject;
      }),
  );
  render(<CoverPickerSheet open value={BACK} onClose={jest.fn()} onSelect={onSelect} />, { wrapper: InApp });
  expect(screen.queryAllByRole("radio")).toEqual([]);
  fireEvent(screen.getByLabelText("Choose a cover"), "layout", { nativeEvent: { layout: { width: 352 } } });
  expect(screen.getAllByRole("radio")).toHaveLength(COVER_ICONS.length);
  expect(screen.getByRole("radio", { name: "Back" })).toHaveStyle({ width: 64, height: 64 });

  choose("Chest");
  choose("Back");
  await act(async () => fail(new Error("down")));
  fireEvent.press(screen.getByRole("button", { name: "Remove cover" }));
  await act(async () => fail(new Error("down")));
  expect(onSelect.mock.calls).toEqual([["/exercises/filter/chip_chest.svg"], [null]]);
});
