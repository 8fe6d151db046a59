import { fireEvent, render, screen } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import type { LanguageCode } from "@/i18n/translate";
import type { DateDialog } from "@/platform/date-dialog";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { DateTimeField, type DateTimeFieldProps } from "./DateTimeField";

const mockDialogs: DateDialog[] = [];
jest.mock("@/platform/date-dialog", () => ({
  openDateDialog: (dialog: DateDialog) => mockDialogs.push(dialog),
}));

// Europe's clocks haven't changed to daylight saving time yet, America's have.
beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 20, 16, 45) }));
afterEach(() => jest.useRealTimers());

function show(props: DateTimeFieldProps, language: LanguageCode = "en") {
  writeDeviceItem("korvane.locale", language);
  render(<DateTimeField accessibilityLabel="field" {...props} />, { wrapper: I18nProvider });
}

/** Like the phone's dialog, which keeps the time of day of the moment it was opened with. */
function choose(day: Date, hours?: number, minutes?: number) {
  fireEvent.press(screen.getByLabelText("field"));
  const { value, onChoose } = mockDialogs.at(-1)!;
  const chosen = new Date(day);
  chosen.setHours(hours ?? value.getHours(), minutes ?? value.getMinutes(), 0, 0);
  onChoose(chosen);
  return value;
}

test.each<[DateTimeFieldProps, LanguageCode, string]>([
  [{ value: "2026-03-05" }, "en", "Mar 5, 2026"],
  [{ value: "2026-03-05" }, "de", "5. März 2026"],
  [{ value: "soon" }, "en", "Mar 20, 2026"],
  [{ value: "2026-02-30" }, "en", "Mar 20, 2026"],
  [{ value: "", placeholder: "Pick a day" }, "en", "Pick a day"],
  [{ mode: "time", value: "7" }, "de", "07:00"],
  [{ mode: "time", value: "7:5" }, "en", "07:05 AM"],
  [{ mode: "time", value: "ab:cd" }, "de", "00:00"],
  [{ mode: "time", value: "25:70" }, "de", "02:10"],
])("%p in %s shows %p", (props, language, shown) => {
  show(props, language);
  expect(screen.getByText(/./)).toHaveTextContent(shown);
});

test("every day of a year that is chosen is the day that the form gets", () => {
  const onChange = jest.fn();
  show({ value: "", onChange });
  const days = Array.from({ length: 365 }, (_, index) => new Date(2026, 0, 1 + index, 12));
  for (const day of days) choose(day);
  const given = onChange.mock.calls.map(([value]) => value);
  expect(new Set(given).size).toBe(365);
  expect([given[0], given[59], given[364]]).toEqual(["2026-01-01", "2026-03-01", "2026-12-31"]);
});

test("the dialog opens on the field's own value", () => {
  const onChange = jest.fn();
  show({ mode: "time", value: "21:30", onChange });
  const opened = choose(new Date(2026, 0, 15), 9, 5);
  expect([opened.getHours(), opened.getMinutes()]).toEqual([21, 30]);
  // Of a former year Hermes and the dialog may disagree: in Istanbul 10:00 became 11:00.
  expect(opened.getFullYear()).toBe(2026);
  expect(onChange).toHaveBeenCalledWith("09:05");
});
