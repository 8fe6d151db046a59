import { barPlace } from "@/frame/page/tab-bar-place";
import { flightOf, placeItems } from "./radial-layout";

test("the bubbles stand in rows around the button; six at most, and mirrored from right to left", () => {
  const placed = placeItems(["activity", "food", "water", "weight"]).map(({ item, slot }) => [
    item,
    flightOf(slot, 206, false),
  ]);
  expect(Object.fromEntries(placed)).toEqual({
    activity: { x: -112, y: -175 },
    food: { x: 0, y: -116 },
    water: { x: 112, y: -175 },
    weight: { x: 0, y: -234 },
  });
  expect(flightOf({ column: -1, row: 2.5 }, 206, true)).toEqual({ x: 112, y: -293 });
  expect(flightOf({ column: 1, row: 1 }, 160, false).x).toBe(104);
  expect(placeItems([1, 2, 3, 4, 5, 6, 7]).map(({ item }) => item)).toEqual([1, 2, 3, 4, 5, 6]);
  expect(placeItems([])).toEqual([]);
});

test.each([
  [0, { offset: 12, clearance: 92, fadeHeight: 104, centerBottom: 44 }],
  [34, { offset: 34, clearance: 114, fadeHeight: 126, centerBottom: 66 }],
])("with an inset of %d the bar floats above it", (inset, place) => {
  expect(barPlace(inset)).toEqual(place);
});
