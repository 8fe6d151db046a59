import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Dimensions } from "react-native";
import { drawnLetters } from "../../test/android-letters";
import { Num } from "./Num";
import { StatTile } from "./staff/stats/StatTile";
import { Text } from "./Text";
import { textOf } from "./text-of";

const usual = Dimensions.get("window");
const setWindow = (window: Partial<typeof usual>) =>
  act(() => Dimensions.set({ window: { ...usual, ...window } }));
afterEach(() => setWindow({}));

/** The width of a letter, as a share of its size. */
const LETTER = 0.5;

const told: Record<string, string> = {};

/** Android tells a line's measures only when they have changed (`ParagraphEventEmitter.cpp`). */
function tell(line: RegExp, event: "textLayout" | "layout", nativeEvent: object): boolean {
  const news = JSON.stringify(nativeEvent);
  if (told[event] === news) return false;
  told[event] = news;
  fireEvent(screen.getByText(line), event, { nativeEvent });
  return true;
}

/**
 * Lays the line out as Android does. Its box is as wide as its letters, in whole pixels, if there is room for that. But
 * its lines are counted in one that may be a pixel wider (`measureLines` in `TextLayoutManager.kt`).
 */
function layOut(room: number, line = /./): { size: number; end: string; isWhole: boolean } {
  const { props } = screen.getByText(line);
  const { scale } = Dimensions.get("window");
  const { size } = drawnLetters(props);
  const letters = (textOf(props.children) ?? "").length * LETTER * Math.ceil(size * scale);
  const box = Math.min(Math.floor(room * scale), Math.ceil(letters));
  const isWhole = letters <= box;
  const counted = box + 1;
  const pieces =
    props.ellipsizeMode === "tail"
      ? [Math.min(letters, counted)]
      : Array.from({ length: Math.ceil(letters / counted) }, (_, index) =>
          Math.min(counted, letters - index * counted),
        );
  let hasNews = false;
  act(() => {
    hasNews = tell(line, "textLayout", { lines: pieces.map((width) => ({ width: width / scale })) });
    hasNews = tell(line, "layout", { layout: { width: box / scale } }) || hasNews;
  });
  return hasNews ? layOut(room, line) : { size, end: props.ellipsizeMode, isWhole };
}

const figure = (value: string) => (
  <Num size="md" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7}>
    {value}
  </Num>
);

describe.each([2.625, 2.75, 3])("with %d pixels to a point", (scale) => {
  beforeEach(() => setWindow({ scale }));

  test("what fits keeps its size, and what is half a pixel too wide shrinks, or it would lose its end", () => {
    for (const title of ["7", "1,240", "Training", "Romanian deadlift"]) {
      render(
        <Text numberOfLines={1} adjustsFontSizeToFit className="text-22">
          {title}
        </Text>,
      );
      const needed = title.length * LETTER * Math.ceil(22 * scale);
      expect(layOut(300)).toEqual({ size: 22, end: "clip", isWhole: true });
      expect(layOut(Math.ceil(needed) / scale + 0.001)).toMatchObject({ size: 22, isWhole: true });
      const { size, isWhole } = layOut((needed - 0.5) / scale + 0.001);
      expect([size < 22, isWhole]).toEqual([true, true]);
      screen.unmount();
    }
  });

  test("a figure shrinks until it fits, stops where it could no longer be read, and is cut there", () => {
    render(figure("12345678"));
    expect(layOut(100)).toEqual({ size: 20, end: "clip", isWhole: true });

    screen.rerender(figure("123456789012"));
    const { size, isWhole } = layOut(100);
    expect(isWhole).toBe(true);
    expect(size).toBeLessThan(100 / 6);
    expect(size).toBeGreaterThan(15.5);

    screen.rerender(figure("12345678901234567890"));
    expect(layOut(100)).toEqual({ size: 14, end: "tail", isWhole: false });

    expect(layOut(300)).toEqual({ size: 20, end: "clip", isWhole: true });

    // Letters twice as large stop shrinking at the same size.
    setWindow({ scale, fontScale: 2 });
    expect(layOut(100)).toEqual({ size: 14, end: "tail", isWhole: false });
  });
});

test.each([
  ["123", "12", [30], 20, [20], 20],
  ["1234567890123456", "12345678901", [100.5, 59.5], 100, [100.5, 9.5], 17.8],
])("%s that becomes %s within a frame gets the size for its length", (before, after, ...events) => {
  const [linesBefore, box, lines, size] = events;
  render(figure("1234"));
  layOut(100);
  screen.rerender(figure(before));
  screen.rerender(figure(after));
  const line = screen.getByText(/./);
  const tellLines = (widths: number[]) =>
    fireEvent(line, "textLayout", { nativeEvent: { lines: widths.map((width) => ({ width })) } });
  // The event of the first box is still waiting, and tells the second one (`BaseViewEventEmitter.cpp`).
  act(() => {
    tellLines(linesBefore);
    fireEvent(line, "layout", { nativeEvent: { layout: { width: box } } });
    tellLines(lines);
  });
  expect(drawnLetters(screen.getByText(/./).props).size).toBeCloseTo(size, 1);
});

test("a figure that grows keeps its size", () => {
  render(figure("7"));
  layOut(100);
  screen.rerender(figure("1234"));
  expect(layOut(100)).toEqual({ size: 20, end: "clip", isWhole: true });
});

test("a tile's figure keeps its end", () => {
  render(<StatTile label="Time" value="1:05:40" />);
  const { size, end, isWhole } = layOut(65, /:/);
  expect(size).toBeLessThan(20);
  expect([end, isWhole]).toEqual(["clip", true]);
});
