import { render, screen } from "@testing-library/react-native";
import { View } from "react-native";
import { dayKeyOf } from "@/platform/today";
import { InApp } from "../../../test/InApp";
import { HealthMetricCard } from "./HealthMetricCard";

test("each day of a chart says its figure", () => {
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
