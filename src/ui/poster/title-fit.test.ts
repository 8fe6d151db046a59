import { fits, posterDigits } from "./title-fit";

test.each([
  [["Lunch"], 1, true],
  [["What did ", "you eat?"], 2, true],
  [["What did ", "you ", "eat?"], 2, false],
  [["Supplement-", "pause"], 2, true],
  [["Breakfa", "st"], 2, false],
])("%j in %s lines fits: %s", (lines, most, does) => {
  expect(fits(lines, most)).toBe(does);
});

test("a poster's number has two digits", () => {
  expect(["7", 12, 150, -3, "08", "abc"].map(posterDigits)).toEqual(["07", "12", "99", "00", "08", "00"]);
});
