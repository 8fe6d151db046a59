import { fireEvent, render, screen } from "@testing-library/react-native";
import { mergeMeasurementsByDay } from "@/domain/health/measurement-days";
import { InApp } from "../../../test/InApp";
import { ProgressMeasurementsSection } from "./ProgressMeasurementsSection";
import { ProgressWeightSection } from "./ProgressWeightSection";

const mockDelete = jest.fn();
jest.mock("@/hooks/day/measurement-days", () => ({
  useDeleteMeasurementDay: () => ({ mutate: mockDelete, isPending: false }),
  useCorrectMeasurementDay: () => ({ mutate: jest.fn(), isPending: false }),
}));
jest.mock("@/platform/date-dialog", () => ({}));
jest.mock("./ProgressBodyMap", () => ({ ProgressBodyMap: () => null }));

const props = {
  measurements: mergeMeasurementsByDay([
    {
      id: "morning",
      date: "2026-05-01",
      createdAt: "2026-05-01T06:00:00Z",
      weight: 80.5,
      notes: "After a run",
    },
    { id: "evening", date: "2026-05-01", createdAt: "2026-05-01T20:00:00Z", waist: "90", bodyFat: 20 },
  ]),
  workoutLogs: [],
  summary: { latestWeightDate: null, latestBodyFat: null, latestBodyFatDate: null },
  rangeKey: "all",
  onRangeChange: jest.fn(),
  dateLocale: "en-US",
} as const;

test.each([
  ["weight", ProgressWeightSection, "Cancel"],
  ["girth", ProgressMeasurementsSection, "No"],
])("deleting a %s asks with all values of its day, and cancelling keeps them", (_, Section, cancel) => {
  render(<Section {...props} />, { wrapper: InApp });
  const values = screen.queryByText("View values");
  if (values) fireEvent.press(values);
  fireEvent.press(screen.getByLabelText("Delete measurement"));
  screen.getByText("Weight 80.5 kg · Body fat 20% · Waist 90 cm · Note: After a run");
  fireEvent.press(screen.getByText(cancel));
  expect(mockDelete).not.toHaveBeenCalled();
});
