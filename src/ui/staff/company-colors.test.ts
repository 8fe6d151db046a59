import { isHexColor, normalizeHexColor } from "./company-colors";

test.each([
  [" #A1b2C3 ", "#a1b2c3"],
  ["#abc", null],
  ["a1b2c3", null],
  ["#a1b2c3ff", null],
  [0xa1b2c3, null],
  [undefined, null],
])("a company's colour may be typed as %p", (typed, stored) => {
  expect(isHexColor(typed)).toBe(stored !== null);
  expect(normalizeHexColor(typed, null)).toBe(stored);
});
