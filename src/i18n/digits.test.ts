import { normalizeDecimalInput, toWesternDigits } from "./digits";

test.each([
  ["١٢٫٥", "12.5"],
  ["۱۲۳۴", "1234"],
  ["12,5", "12.5"],
  ["1,234.5", "1.234.5"],
  ["1 000", "1000"],
  ["1\u00a0000\u202f000\n", "1000000"],
  ["٢٬٥٠٠", "2500"],
  ["-3", "-3"],
  // Arabic keyboards have this comma, and no decimal separator.
  ["٧٤،٢", "74.2"],
  ["abc؛ ٠", "abc؛0"],
  [null, ""],
  [undefined, ""],
  [7, "7"],
])("%p is typed as %p", (typed, text) => {
  expect(normalizeDecimalInput(typed)).toBe(text);
});

test("digits alone change, the text around them stays", () => {
  expect(toWesternDigits("٣ × ۱۲, ٫")).toBe("3 × 12, ٫");
});
