import { enteredNumber, numberBlankAsZero, parseTyped, roundTo, typedFigure } from "./numbers";

test.each([
  [12, 12],
  [" 12.5 ", 12.5],
  ["-3", -3],
  [".5", 0.5],
  ["", 0],
  [null, 0],
  [undefined, null],
  ["12,5", null],
  ["12 kg", null],
  ["0x10", null],
  ["Infinity", null],
  [Number.NaN, null],
  [true, null],
  [[5], null],
  [new Date(0), null],
])("reads %p as %p", (value, number) => {
  expect(numberBlankAsZero(value)).toBe(number);
});

test("an empty field is no zero where a rule asks for what was entered", () => {
  expect([null, " ", "0", 4].map(enteredNumber)).toEqual([null, null, 0, 4]);
});

test.each([
  [2.5, 0, 3],
  [-2.5, 0, -2],
  [-0.04, 1, 0],
  [1.25, 1, 1.3],
  [1.005, 2, 1.01],
  [12.345, 1, 12.3],
])("rounds %p to %p decimals: %p", (value, decimals, rounded) => {
  expect(roundTo(value, decimals)).toBe(rounded);
});

test.each([
  ["12.5", 1, 12.5],
  [" 7 ", 0, 7],
  ["12.", 1, 12],
  [".5", 1, 0.5],
  ["-3", 0, -3],
  ["", 1, null],
  [".", 1, null],
  ["-", 1, null],
  ["1.234.5", 2, null],
  ["1.500", 2, null],
  ["2.5", 0, null],
  ["1e3", 2, null],
  ["12kg", 2, null],
])("typed %p with %p decimals is %p", (text, decimals, number) => {
  expect(parseTyped(text, decimals)).toBe(number);
});

test.each([
  ["", 2, null],
  ["12.5", 2, 12.5],
  ["1.500", 2, undefined],
  ["1.500", 3, 1.5],
  ["-1", 2, undefined],
  ["12kg", 2, undefined],
])("a field that says %p, with %p decimals, means %p", (text, decimals, figure) => {
  expect(typedFigure(text, decimals)).toBe(figure);
});
