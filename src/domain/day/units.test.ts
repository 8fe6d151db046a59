import { flOzToLiters, kgToLb, lbToKg, litersToFlOz, unitSystemFrom } from "./units";

test("units convert without rounding, and what is no number is nothing", () => {
  expect(kgToLb(100)).toBeCloseTo(220.462, 3);
  expect(kgToLb("80")).toBeCloseTo(176.37, 2);
  expect(lbToKg(kgToLb(62.5))).toBeCloseTo(62.5, 10);
  expect(litersToFlOz(2)).toBeCloseTo(67.628, 3);
  expect(flOzToLiters(8)).toBeCloseTo(0.236588, 6);
  expect([kgToLb(null), kgToLb("heavy"), litersToFlOz(undefined)]).toEqual([0, 0, 0]);
  expect(["imperial", "Imperial", null].map(unitSystemFrom)).toEqual(["imperial", "metric", "metric"]);
});
