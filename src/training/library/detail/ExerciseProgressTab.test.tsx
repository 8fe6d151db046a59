import { fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native-svg";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { ExerciseProgressTab } from "./ExerciseProgressTab";

test.each([
  [[10, 12], false, ["10", "10.5", "11", "11.5", "12"], /10 kg, .* 12 kg$/],
  [[10, 10], false, ["9", "9.5", "10", "10.5", "11"], /10 kg, .* 10 kg$/],
  [[11.5, 60], false, ["0", "20", "40", "60"], /11.5 kg, .* 60 kg$/],
  [[10, 10.5], true, ["22", "22.5", "23", "23.5"], /22 lb, .* 23.1 lb$/],
])("for %j kg, each line of the scale has its own label", (weights, isImperial, lines, said) => {
  const sessions = weights.map((weightKg, day) => ({
    date: new Date(2026, 4, day + 1),
    sets: [{ weightKg, reps: 8, oneRepMax: 100 }],
  }));
  render(
    <I18nProvider>
      <ThemeProvider>
        <ExerciseProgressTab sessions={sessions as never} isImperial={isImperial} />
      </ThemeProvider>
    </I18nProvider>,
  );
  const chart = screen.getByLabelText("Heaviest weight");
  fireEvent(chart, "layout", { nativeEvent: { layout: { width: 360, height: 200 } } });
  expect(screen.UNSAFE_getAllByType(Text).map(({ props }) => props.children)).toEqual(lines);
  expect(chart.props["aria-valuetext"]).toMatch(said);
});
