import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Dimensions, StyleSheet } from "react-native";
import { Num } from "./Num";
import { StatTile } from "./staff/stats/StatTile";
import { textOf } from "./text-of";

const LETTER = 10;

const told: Record<string, string> = {};

/** Android tells a line's measures only when they have changed (`ParagraphEventEmitter.cpp`). */
function tell(event: "textLayout" | "layout", nativeEvent: object): boolean {
  const news = JSON.stringify(nativeEvent);
  if (told[event] === news) return false;
  told[event] = news;
  fireEvent(screen.getByText(/\d/), event, { nativeEvent });
  return true;
}

/** Lays the line out as Android does: uncut, it has as many lines as it takes (`TextLayoutManager.kt`). */
function layOut(room: number): [size: number | undefined, end: string] {
  const { children, style, ellipsizeMode } = screen.getByText(/\d/).props;
  const { fontSize = 0 } = StyleSheet.flatten(style);
  const { fontScale } = Dimensions.get("window");
  const width = (textOf(children) ?? "").length * LETTER * (fontSize / 20) * fontScale;
  const count = ellipsizeMode === "tail" ? 1 : Math.ceil(width / room);
  const lines = Array.from({ length: count }, (_, index) => ({
    width: Math.min(room, width - index * room),
  }));
  const hasNews = [
    tell("textLayout", { lines }),
    tell("layout", { layout: { width: Math.min(room, width) } }),
  ];
  return hasNews.includes(true) ? layOut(room) : [fontSize, ellipsizeMode];
}

test("a figure shrinks until it fits, stops where it could no longer be read, and is cut there", () => {
  const figure = (value: string) => (
    <Num size="md" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7}>
      {value}
    </Num>
  );
  render(figure("12345678"));
  expect(layOut(100)).toEqual([20, "clip"]);

  screen.rerender(figure("123456789012"));
  const [shrunk] = layOut(100);
  expect(shrunk).toBeLessThan(100 / 6);
  expect(shrunk).toBeGreaterThan(16);

  screen.rerender(figure("12345678901234567890"));
  expect(layOut(100)).toEqual([14, "tail"]);

  expect(layOut(300)).toEqual([20, "clip"]);

  // Letters twice as large end where the usual ones do.
  const usual = Dimensions.get("window");
  act(() => Dimensions.set({ window: { ...usual, fontScale: 2 } }));
  expect(layOut(100)).toEqual([7, "tail"]);
  act(() => Dimensions.set({ window: usual }));
});

test("a tile's figure keeps its end", () => {
  render(<StatTile label="Time" value="1:05:40" />);
  const [size, end] = layOut(65);
  expect(size).toBeLessThan(20);
  expect(end).toBe("clip");
});
