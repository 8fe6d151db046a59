import { render, screen } from "@testing-library/react-native";
import { StyleSheet } from "react-native";
import { ThemeProvider } from "../theme/ThemeProvider";
import { MetricTile, type MetricTileProps } from "./MetricTile";
import { filledTicks, tickLine } from "./ticks";

const tintOf = (props: Partial<MetricTileProps>) => {
  render(<MetricTile label="Water" value="0.25" {...props} />, { wrapper: ThemeProvider });
  const tint = screen.queryByTestId("tint");
  return tint && StyleSheet.flatten(tint.props.style).width;
};

test.each([
  [{ ratio: 0.4 }, "40%"],
  [{ ratio: 1.7 }, "100%"],
  [{ ratio: -0.2 }, null],
  [{ ratio: Number.NaN }, null],
  [{}, null],
  [{ ratio: 0.4, plain: true }, null],
])("a tile with %p is tinted over %p of its width", (props, width) => {
  expect(tintOf(props)).toBe(width);
});

test.each([
  [0.5, 12],
  [1, 24],
  [0.62, 15],
  [0.02, 0],
  [3, 24],
  [-1, 0],
  [undefined, 0],
])("at %p a gauge has %p filled ticks", (ratio, count) => {
  expect(filledTicks(ratio)).toBe(count);
});

test("the ticks run from eight o'clock over noon to four", () => {
  const [first, last] = [tickLine(0, 19), tickLine(23, 19)];
  expect(first.x2).toBeLessThan(80);
  expect(last.x2).toBeGreaterThan(80);
  expect(first.y2).toBeCloseTo(last.y2);
  expect(first.y2).toBeGreaterThan(80);
  expect(Math.hypot(first.x2 - first.x1, first.y2 - first.y1)).toBeCloseTo(19);
});
