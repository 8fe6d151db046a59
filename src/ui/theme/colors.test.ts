import { accentVariables } from "./accent-variables";
import { accentPaletteFor, mixHexColors, readableInkOn, textSelectionColor, withAlpha } from "./color-math";
import { cssVariablesFor } from "./css-variables";
import { macroPalette, metricPalette } from "./palettes";

test("the variables of both schemes", () => {
  const light = cssVariablesFor();
  const dark = cssVariablesFor(true);
  expect(Object.keys(light)).toHaveLength(101);
  expect(Object.keys(dark)).toEqual(Object.keys(light));
  expect([light["--t-brand"], light["--n-notice-error-ink"]]).toEqual(["216 48 54", "185 38 44"]);
  expect([light["--m-on-error"], dark["--m-on-error"]]).toEqual(["255 255 255", "5 5 5"]);
});

test("hues and macros, known and unknown", () => {
  expect(metricPalette("toString")).toBe(metricPalette("neutral"));
  expect(macroPalette("calories", true)).toBe(metricPalette("neutral", true));
  expect(macroPalette("carbs", true)).toEqual({ main: "#1A1A1A", ink: "#F0B454", fill: "#F0B454" });
});

test("transparent and mixed colours", () => {
  expect(withAlpha("#D83036", 0.3)).toBe("rgba(216, 48, 54, 0.3)");
  expect(withAlpha("#abc", 0.5)).toBe("#abc");
  expect(textSelectionColor("D83036")).toBe(textSelectionColor("#D83036"));
  expect(mixHexColors("#FFFFFF", "000000", 0.5)).toBe("#808080");
  expect(readableInkOn("#ffd400")).toBe("#1C1C1C");
});

test.each([
  ["#1e88e5", false, "#1e88e5 #1e6eb5 #d7eafa #FFFFFF"],
  ["#1e88e5", true, "#1e88e5 #1e6eb5 #132637 #FFFFFF"],
  ["#3a0ca3", false, "#3a0ca3 #331083 #dcd3ee #FFFFFF"],
  ["#3a0ca3", true, "#9379cc #7663a2 #18102b #FFFFFF"],
  ["#000000", true, "#999999 #7b7b7b #0e0e0e #FFFFFF"],
  ["#d83036", true, "#de4f54 #af4347 #351718 #FFFFFF"],
])("the accent %s (dark: %s)", (accent, isDark, expected) => {
  const palette = accentPaletteFor(accent, isDark);
  const shown = [palette.primary, palette["primary-dark"], palette["primary-light"], palette["on-primary"]];
  expect(shown.join(" ")).toBe(expected);
});

test("letters in a light accent can be read on a light page", () => {
  const letters = (accent: string, isDark = false) => accentPaletteFor(accent, isDark)["primary-text"];
  const accents = ["#ffd400", "#ffffff", "#1e88e5", "#3a0ca3"];
  expect(accents.map((accent) => letters(accent))).toEqual(["#776611", "#555555", "#1d68a9", "#3a0ca3"]);
  expect([letters("#ffd400", true), letters("#3a0ca3", true)]).toEqual(["#ffd400", "#9379cc"]);
});

test("an accent moves its variables and gives exactly these back", () => {
  const moved = accentVariables("#1e88e5", true);
  const own = accentVariables(null, true);
  expect(Object.keys(own).sort()).toEqual(Object.keys(moved).sort());
  expect(own["--t-focus"]).toBe("255 107 111");
  expect(moved).not.toHaveProperty("--m-selected");
  expect(moved).not.toHaveProperty("--t-brand-mark");
});
