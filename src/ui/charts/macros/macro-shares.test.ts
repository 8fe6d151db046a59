import { ringSegmentsFor } from "./macro-shares";

const STROKE = 11;
const CIRCUMFERENCE = 2 * Math.PI * 54.5;
const arcs = (carbsPercent: number, fatPercent: number, proteinPercent: number) => {
  const shares = { carbsPercent, fatPercent, proteinPercent };
  const { segments, linecap } = ringSegmentsFor(shares, CIRCUMFERENCE, STROKE);
  return [
    linecap,
    ...segments.map(({ start, length }) => [start, length].map((one) => Number(one.toFixed(2)))),
  ];
};

test.each([
  ["three shares with gaps", [50, 30, 20], ["round", [8.94, 154.22], [188.94, 85.73], [296.94, 51.49]]],
  ["one share as a closed ring", [0, 100, 0], ["butt", [0, 0], [0, 342.43], [360, 0]]],
  ["a share smaller than its gap as a dot", [1, 0, 99], ["round", [8.94, 0.5], [3.6, 0], [12.54, 322.01]]],
  ["nothing", [0, 0, 0], ["butt", [0, 0], [0, 0], [0, 0]]],
])("%s", (_name, [carbs = 0, fat = 0, protein = 0], expected) => {
  expect(arcs(carbs, fat, protein)).toEqual(expected);
});
