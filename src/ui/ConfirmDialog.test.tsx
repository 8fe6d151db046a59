import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { Modal } from "react-native";
import { I18nProvider } from "@/i18n/provider";
import { ConfirmDialog, type ConfirmDialogProps } from "./ConfirmDialog";
import { Dialog } from "./Dialog";
import { ThemeProvider } from "./theme/ThemeProvider";

jest.useFakeTimers();

const App = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>{children}</ThemeProvider>
  </I18nProvider>
);
const onConfirm = jest.fn();
const onCancel = jest.fn();
beforeEach(() => jest.clearAllMocks());

const dialog = (props: Partial<ConfirmDialogProps> = {}) => (
  <ConfirmDialog open title="Delete?" onConfirm={onConfirm} onCancel={onCancel} {...props} />
);
const tryToLeave = () => {
  fireEvent(screen.getByTestId("scrim"), "responderRelease", { preventDefault: jest.fn() });
  act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose());
};

test("the countdown follows the clock, even in the background, and restarts with each opening", () => {
  const delayed = (open: boolean) => dialog({ open, confirmDelaySeconds: 30, confirmLabel: "Delete" });
  const pass = (ms: number) => act(() => void jest.advanceTimersByTime(ms));
  render(delayed(true), { wrapper: App });
  fireEvent.press(screen.getByText("Wait 30s"));
  pass(10_000);
  expect(screen.getByText("Wait 20s")).toBeTruthy();
  screen.rerender(delayed(false));
  screen.rerender(delayed(true));
  expect(screen.getByText("Wait 30s")).toBeTruthy();
  // Timers stand still in the background, the clock doesn't.
  jest.setSystemTime(Date.now() + 29_000);
  pass(250);
  expect(screen.getByText("Wait 1s")).toBeTruthy();
  expect(onConfirm).not.toHaveBeenCalled();
  pass(1000);
  fireEvent.press(screen.getByText("Delete"));
  expect(onConfirm).toHaveBeenCalledTimes(1);
});

test("can be left in three ways, but in none while busy", () => {
  render(dialog({ loading: true }), { wrapper: App });
  tryToLeave();
  fireEvent.press(screen.getByText("No"));
  fireEvent.press(screen.getByText("Loading"));
  expect([onCancel, onConfirm].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  screen.rerender(dialog());
  tryToLeave();
  fireEvent.press(screen.getByText("No"));
  expect(onCancel).toHaveBeenCalledTimes(3);
});

test("a dialog that must be answered ignores taps beside it and the back key", () => {
  const onClose = jest.fn();
  render(<Dialog open dismissable={false} onClose={onClose} />, { wrapper: App });
  tryToLeave();
  expect(onClose).not.toHaveBeenCalled();
});
