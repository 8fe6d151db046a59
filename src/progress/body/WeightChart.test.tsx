import { fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native-svg";
import { InApp } from "../../../test/InApp";
import { WeightChart } from "./WeightChart";

test("with a nearly constant weight, each line of the scale still has a label of its own", () => {
  const trend = { labels: ["1 May", "2 May"], weight: [72.4, 72.5], average: [], bmi: [], bodyFat: [] };
  render(<WeightChart trend={trend as never} isDetailed />, { wrapper: InApp });
  const chart = screen.getByLabelText("Weight trend chart");
  fireEvent(chart, "layout", { nativeEvent: { layout: { width: 360, height: 220 } } });
  const lines = screen.UNSAFE_getAllByType(Text).map(({ props }) => props.children);
  expect(lines).toEqual(["72.4", "72.45", "72.5"]);
});
