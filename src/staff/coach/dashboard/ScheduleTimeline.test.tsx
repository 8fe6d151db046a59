import { render, screen } from "@testing-library/react-native";
import { writeDeviceItem } from "@/platform/storage";
import { InApp } from "../../../../test/InApp";
import { ScheduleTimeline } from "./ScheduleTimeline";

test("an appointment's length has a point in every language", () => {
  writeDeviceItem("korvane.locale", "de");
  const block = {
    id: "1",
    clientId: "c",
    clientName: "Anna",
    sessionType: "online",
    status: "scheduled",
    startMinutes: 600,
    endMinutes: 690,
    durationMinutes: 90,
    offsetPercent: 0,
    widthPercent: 20,
  };
  const layout = { blocks: [block], hours: [10, 11, 12], firstHour: 10, lastHour: 12 };
  render(<ScheduleTimeline layout={layout} isToday={false} onPress={jest.fn()} />, { wrapper: InApp });
  expect(screen.getByText("1.5 Std.")).toBeTruthy();
});
