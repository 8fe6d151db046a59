import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { mergeMeasurementsByDay } from "@/domain/health/measurement-days";
import { MeasurementForm } from "@/logging/body/MeasurementForm";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { measurementHistory } from "./MeasurementHistoryList";
import { ProgressMeasurementEditDialog } from "./ProgressMeasurementEditDialog";

const mockSave = jest.fn();
jest.mock("@/hooks/day/measurement-days", () => ({
  useCorrectMeasurementDay: () => ({ mutate: mockSave }),
}));
jest.mock("@/hooks/day/measurements", () => ({ useAddMeasurement: () => ({ mutate: mockSave }) }));
jest.mock("@/platform/date-dialog", () => ({}));

const nothing = () => undefined;
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const save = () => fireEvent.press(screen.getByRole("button", { name: "Save" }));
const saved = () => mockSave.mock.lastCall?.[0];
beforeEach(() => mockSave.mockClear());

test("a typed value outside its range is refused, but an old one doesn't prevent correcting the day", () => {
  const days = mergeMeasurementsByDay([{ id: "1", date: "2026-05-01", weight: 824, waist: 928, hips: 99 }]);
  const [day = null] = days;
  render(<ProgressMeasurementEditDialog entry={day} measurements={days} onClose={nothing} />, {
    wrapper: InApp,
  });
  type("Hips", "98");
  save();
  expect(saved().values).toMatchObject({ weight: 824, waist: 928, hips: 98 });
  mockSave.mockClear();
  for (const [label, slips, range, right] of [
    ["Weight", ["8.24", "8,24", "٨٫٢٤", "8240"], "25–300", "82,4"],
    ["Waist", ["9.28", "٩٢٨٠"], "10–400", "٩٢٫٨"],
  ] as const) {
    for (const slip of slips) {
      type(label, slip);
      save();
      screen.getByText(range);
    }
    expect(mockSave).not.toHaveBeenCalled();
    type(label, right);
  }
  save();
  expect(saved().values).toMatchObject({ weight: 82.4, waist: 92.8, hips: 98 });
});

test("a weight that arrives on the server while it is corrected still changes the profile's", () => {
  const withId = (id: string) => mergeMeasurementsByDay([{ id, date: "2026-05-01", weight: 28 }]);
  const [day = null] = withId("outbox-1");
  const dialog = (id: string) => (
    <ProgressMeasurementEditDialog entry={day} measurements={withId(id)} onClose={nothing} />
  );
  render(dialog("outbox-1"), { wrapper: InApp });
  screen.rerender(dialog("from-server"));
  type("Weight", "82");
  save();
  expect(saved().profileWeight).toBe(82);
});

test("a new girth is refused outside its range", () => {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <MeasurementForm onClose={nothing} />
      </InApp>
    </Cache>,
  );
  type("Waist (cm)", "928");
  save();
  screen.getByText("10–400");
  expect(mockSave).not.toHaveBeenCalled();
  type("Waist (cm)", "92,8");
  act(save);
  expect(saved()).toMatchObject({ waist: "92.8" });
});

test("a day with only a body fat is in the history, where it can be deleted", () => {
  const days = mergeMeasurementsByDay([
    { id: "alone", date: "2026-05-04", bodyFat: 18 },
    { id: "weighed", date: "2026-05-03", weight: 80, bodyFat: 19 },
    { id: "girth", date: "2026-05-02", waist: 90, bodyFat: 20 },
    { id: "noted", date: "2026-05-01", notes: "Ill" },
  ]);
  const t = (key: string) => key.split(".").at(-1) ?? "";
  expect(measurementHistory(days, "en", t as never).map(({ valuesLabel }) => valuesLabel)).toEqual([
    "bodyFat\u00a018%",
    "waist\u00a090\u00a0unit",
  ]);
});
