import { barsOf, labelRoom } from "./bars";
import { shownLabels } from "./scale";

const FRAME = { width: 300, height: 160, outlined: false, hasValueLine: true, rightToLeft: false };

test("bars share the width, and the highest takes the height", () => {
  const slots = barsOf([0, 1, 200], FRAME);
  expect(slots.map(({ bar }) => bar.x)).toEqual([36, 136, 236]);
  expect(slots.map(({ bar }) => bar.height)).toEqual([0, 2, 128]);
  expect(slots[2]?.valueLine).toBe(11);
  expect(barsOf([0, "?" as never], FRAME).map(({ bar }) => bar.height)).toEqual([0, 0]);
  expect(barsOf([], FRAME)).toEqual([]);
});

test("right to left the first bar stands at the right", () => {
  const centers = barsOf([1, 2, 3], { ...FRAME, rightToLeft: true }).map(({ center }) => center);
  expect(centers).toEqual([250, 150, 50]);
});

test.each([
  [3, [0, 1, 2]],
  [365, [0, 122, 364]],
])("under %i bars the labels at the edges touch no other", (count, shown) => {
  expect(shownLabels(count, labelRoom(count, 340))).toEqual(shown);
});
