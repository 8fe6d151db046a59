import { fireEvent, render, screen } from "@testing-library/react-native";
import { Path } from "react-native-svg";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "../theme/ThemeProvider";
import { LineChart } from "./LineChart";

/** How many circles a line of so many values has on a phone's width. */
function pointsOf(count: number, emphasizeLast = false): number {
  const values = Array.from({ length: count }, (_, day) => 80 + (day % 3));
  render(
    <I18nProvider>
      <ThemeProvider>
        <LineChart accessibilityLabel="Weight" labels={values} series={[{ values, emphasizeLast }]} />
      </ThemeProvider>
    </I18nProvider>,
  );
  fireEvent(screen.getByLabelText("Weight"), "layout", {
    nativeEvent: { layout: { width: 360, height: 180 } },
  });
  const circles = screen.UNSAFE_getAllByType(Path).at(-1)?.props.d as string;
  return circles.split("a").length === 1 ? 0 : circles.split("M").length - 1;
}

test("points are marked where they can be told apart, the emphasised last one always", () => {
  expect([pointsOf(1), pointsOf(7), pointsOf(365), pointsOf(365, true)]).toEqual([1, 7, 0, 1]);
});
