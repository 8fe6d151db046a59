import { dialArc, dialPoint, dialValueAt } from "./dial-geometry";

const at = (hours: number) => dialPoint(hours / 14);
const touched = (value: number, place: { x: number; y: number }) =>
  dialValueAt(place, { value, maximum: 14, step: 0.25 });

test.each([
  ["three o'clock", 8, { x: 215, y: 115 }, 3.5],
  ["six o'clock, inside the ring", 8, { x: 115, y: 160 }, 7],
  ["nine o'clock", 8, { x: 15, y: 115 }, 10.5],
  ["between two steps", 8, at(7.3), 7.25],
  ["clockwise past the top", 13.5, at(0.5), 14],
  ["further clockwise", 14, at(2), 14],
  ["back past the top", 1, at(13.5), 0],
  ["further back", 0, at(12), 0],
  ["from the middle to beside the top", 7, at(13.75), 13.75],
])("a finger at %s", (_name, value, place, expected) => {
  expect(touched(value, place)).toBe(expected);
});

test("the arc is missing at the minimum, a full circle at the maximum, and a large arc past the half", () => {
  expect(dialArc(0)).toBeNull();
  expect(dialArc(1)?.match(/A/g)).toHaveLength(2);
  expect(dialArc(0.4)).toContain(" 0 0 1 ");
  expect(dialArc(0.6)).toContain(" 0 1 1 ");
});
