import { fireEvent, render, screen } from "@testing-library/react-native";
import { View } from "react-native";
import { dayKeyOf } from "@/platform/today";
import { InApp } from "../../../test/InApp";
import { HealthMetricCard } from "./HealthMetricCard";

jest.mock("@/platform/accessibility/reduced-motion", () => ({ useReducedMotion: () => true }));

test("a screen reader hears the value of each day in a chart", () => {
  const steps = ["8,412", null];
  render(
    <HealthMetricCard
      title="Steps"
      icon="ph-heart"
      accent="#1e88e5"
      value="8,412"
      dates={[new Date(2026, 4, 1), new Date(2026, 4, 2)].map(dayKeyOf)}
      valueForDay={(index) => steps[index] ?? null}
      chart={<View />}
      labels={<View />}
    />,
    { wrapper: InApp },
  );
  const days = screen.getAllByRole("button", { name: /May/ });
  expect(days.map(({ props }) => props.accessibilityValue.text)).toEqual(["Steps: 8,412", "Steps: No data"]);
});

test("the chip about the last day disappears while another day is selected", () => {
  render(
    <HealthMetricCard
      title="Calories"
      icon="ph-heart"
      accent="#1e88e5"
      value="3,018"
      dates={[new Date(2026, 4, 1), new Date(2026, 4, 2)].map(dayKeyOf)}
      valueForDay={(index) => ["1,141", "3,018"][index] ?? null}
      chart={<View />}
      labels={<View />}
      chip={{ label: "818 over" }}
      onPress={() => undefined}
    />,
    { wrapper: InApp },
  );
  const read = () => [
    screen.queryByText("818 over") !== null,
    screen.queryByRole("button", { name: /^Calories/ })?.props.accessibilityLabel,
  ];
  const press = (day: RegExp) => fireEvent.press(screen.getByRole("button", { name: day }));
  const today = [true, "Calories: 3,018, 818 over"];
  expect(read()).toEqual(today);
  press(/May 1/);
  expect(read()).toEqual([false, "Calories: 1,141"]);
  press(/May 2/);
  expect(read()).toEqual(today);
});
