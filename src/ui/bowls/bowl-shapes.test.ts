import { eyeOpening, liquidLevel, liquidPath, sloshAngle } from "./bowl-shapes";

test.each([
  [0.55, 50],
  [0.3, 62],
  [1.5, 28.4],
  [Number.NaN, 76.4],
])("a bowl filled to %s stands at %s", (share, level) => {
  expect(liquidLevel(share)).toBeCloseTo(level);
});

test("the liquid swings from side to side, and neighbours are ahead of each other", () => {
  expect([0, 1.8, 3.6].map((seconds) => sloshAngle(seconds, 0))).toEqual([-5, 5, -5]);
  expect(sloshAngle(1.4, 1)).toBeCloseTo(5);
  expect(liquidPath(50, 0)).toBe("M-40 50C0 44 30 56 60 50C90 44 120 56 150 50L150 120L-40 120Z");
});

test("eyes are open nearly all the time", () => {
  expect([1, 4.1, 4.32, 4.5].map((seconds) => eyeOpening(seconds, 0).toFixed(2))).toEqual([
    "1.00",
    "1.00",
    "0.10",
    "1.00",
  ]);
  expect(eyeOpening(4.32 + 0.65, 1)).toBeCloseTo(0.1);
});
