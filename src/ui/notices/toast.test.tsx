import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { AccessibilityInfo } from "react-native";
import { notice } from "@/platform/notice";
import { NATIVE_THEMED } from "../theme/palettes";
import { ThemeProvider } from "../theme/ThemeProvider";
import { AppToaster } from "./AppToaster";
import { toast } from "./toast";

jest.useFakeTimers();
afterEach(() => act(() => void toast.dismiss()));

const show = (raise: () => unknown) => act(() => void raise());

test("a notice from code outside any screen shows, in the colours of the app's scheme", () => {
  render(<AppToaster />, { wrapper: ThemeProvider });
  show(() => notice.error("It failed", { description: "Try later" }));
  const { "notice-error-ink": ink } = NATIVE_THEMED.light;
  expect(screen.getByText("It failed")).toHaveStyle({ color: ink });
  expect(screen.getByText("Try later")).toHaveStyle({ color: ink });
});

test("only a notice with an action is truncated, to fit into a header's row", () => {
  render(<AppToaster />, { wrapper: ThemeProvider });
  const linesOf = (text: string) => screen.getByText(text).props.numberOfLines;
  show(() => toast.success("Saved", { description: "Will sync later" }));
  expect([linesOf("Saved"), linesOf("Will sync later")]).toEqual([undefined, undefined]);
  show(() =>
    toast.success("Logged", { description: "Water", action: { label: "Undo", onClick: jest.fn() } }),
  );
  expect([linesOf("Logged"), linesOf("Water")]).toEqual([1, 1]);
});

test("only the newest host draws notices; when it is unmounted, the one beneath does", () => {
  const hosts = (page: boolean) => (
    <>
      <AppToaster />
      {page ? <AppToaster /> : null}
    </>
  );
  render(hosts(true), { wrapper: ThemeProvider });
  show(() => toast.success("Saved"));
  expect(screen.getAllByText("Saved")).toHaveLength(1);
  screen.rerender(hosts(false));
  expect(screen.getAllByText("Saved")).toHaveLength(1);
});

test("an action dismisses its notice, and runs once", () => {
  const onClick = jest.fn();
  render(<AppToaster />, { wrapper: ThemeProvider });
  show(() => toast.success("Logged", { action: { label: "Undo", onClick } }));
  const { onClick: press } = screen.getByLabelText("Undo").props;
  act(() => press({}));
  act(() => press({}));
  expect(onClick).toHaveBeenCalledTimes(1);
  expect(screen.queryByText("Logged")).toBeNull();
});

test("a notice with the id of another replaces all of it", () => {
  render(<AppToaster />, { wrapper: ThemeProvider });
  const action = { label: "Undo", onClick: jest.fn() };
  show(() => toast.success("Logged", { id: "water", description: "250 ml", action }));
  show(() => toast.error("Could not undo", { id: "water" }));
  expect(screen.getByText("Could not undo")).toBeTruthy();
  expect(screen.queryByText("250 ml")).toBeNull();
  expect(screen.queryByLabelText("Undo")).toBeNull();
});

test("of several notices the newest shows, then the one before for what is left of its time", () => {
  render(<AppToaster />, { wrapper: ThemeProvider });
  const add = (food: string) =>
    show(() =>
      toast.success(food, { duration: 6000, action: { label: `Undo ${food}`, onClick: jest.fn() } }),
    );
  const undo = (food: string) => act(() => screen.getByLabelText(`Undo ${food}`).props.onClick({}));
  const tellRemoved = () => show(() => toast.success("Removed", { yieldsToUndo: true }));
  add("Figs");
  act(() => jest.advanceTimersByTime(4000));
  add("Dates");
  expect(screen.queryByText("Figs")).toBeNull();

  undo("Dates");
  tellRemoved();
  expect(screen.getByText("Figs")).toBeTruthy();
  expect(screen.queryByText("Removed")).toBeNull();
  act(() => jest.advanceTimersByTime(2500));
  expect(screen.queryByText("Figs")).toBeNull();
  tellRemoved();
  expect(screen.getByText("Removed")).toBeTruthy();
});

test("a tap dismisses all notices, but of the errors only the tapped one", () => {
  render(<AppToaster />, { wrapper: ThemeProvider });
  show(() => toast.success("Figs"));
  show(() => toast.error("Dates weren't logged"));
  for (const food of ["Mango", "Tofu"]) show(() => toast.success(food));
  act(() => jest.advanceTimersByTime(1000));
  fireEvent.press(screen.getByText("Tofu"));
  expect(screen.getAllByTestId("notice")).toHaveLength(1);
  fireEvent.press(screen.getByText("Dates weren't logged"));
  expect(screen.queryByTestId("notice")).toBeNull();
});

test("the phone's timeout for accessibility applies only to notices with an action", async () => {
  const asked = jest.spyOn(AccessibilityInfo, "getRecommendedTimeoutMillis").mockResolvedValue(30_000);
  render(<AppToaster />, { wrapper: ThemeProvider });
  const action = { label: "Undo", onClick: jest.fn() };
  // The phone's setting arrives only after the first notice.
  await act(async () => void toast.success("First", { action }));
  act(() => void toast.dismiss());
  show(() => toast.success("Logged", { action }));
  act(() => jest.advanceTimersByTime(25_000));
  expect(screen.getByText("Logged")).toBeTruthy();
  show(() => toast.success("Saved"));
  act(() => jest.advanceTimersByTime(6000));
  expect(screen.queryByText("Saved")).toBeNull();
  asked.mockResolvedValue(0);
  await act(async () => void toast.success("Last", { action }));
});
