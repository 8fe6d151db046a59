import { areaPath, linePath } from "./chart-path";
import { endsOf, numbersIn, ownRange, scaleFor, shownLabels } from "./scale";

test.each([
  [[72.3, 74.1], {}, [72, 72.5, 73, 73.5, 74, 74.5]],
  [[60, 80], {}, [60, 65, 70, 75, 80]],
  [[0, 1234], {}, [0, 500, 1000, 1500]],
  [[-2.5, 4], {}, [-4, -2, 0, 2, 4]],
  [[5], {}, [4, 4.5, 5, 5.5, 6]],
  [[0, 0.4], {}, [0, 0.1, 0.2, 0.3, 0.4]],
  [[72.3, 74.1], { yMin: 0 }, [0, 20, 40, 60, 80]],
  [[], { yMin: 3 }, [0, 1]],
  // Bounds beyond all values, or in the wrong order, would turn the scale upside down.
  [[60, 80], { yMin: 100 }, [60, 65, 70, 75, 80]],
  [[60, 80], { yMax: 10 }, [60, 65, 70, 75, 80]],
  [[60, 80], { yMin: 75, yMax: 65 }, [60, 65, 70, 75, 80]],
  // A weight that stands still, beside its average.
  [[80.1, 80.10000000000001], {}, [79, 80, 81, 82]],
  [[1e15, 1e15 + 0.125], {}, expect.any(Array)],
])("the scale of %j with %j has the lines %j", (values, bounds, ticks) => {
  const scale = scaleFor(values, bounds);
  expect(scale.ticks).toEqual(ticks);
  expect(scale.ticks.length).toBeLessThan(10);
  expect(scale.min).toBeLessThan(scale.max);
});

test("a line with an axis of its own leaves a fifth free on either side", () => {
  expect(ownRange([24.1, 24.6]).min).toBeCloseTo(24);
  expect(ownRange([24.1, 24.6]).max).toBeCloseTo(24.7);
  expect(ownRange([25])).toEqual({ min: 20, max: 30 });
  expect(ownRange([0, 0])).toEqual({ min: -0.2, max: 0.2 });
});

test("what is absent is a gap and not 0", () => {
  expect(numbersIn([null, undefined, "", "x", Number.NaN, "7.5", 0])).toEqual([7.5, 0]);
});

test.each([
  [20, 300, [0, 5, 10, 19]],
  [7, 284, [0, 3, 6]],
  [1, 300, [0]],
  [3, 0, [0, 2]],
  [0, 300, []],
])("of %i labels on %i points show %j", (count, width, shown) => {
  expect(shownLabels(count, width)).toEqual(shown);
});

test("a line may have one point, or none", () => {
  const places = [
    { x: 1, y: 2 },
    { x: 3.001, y: 4 },
  ];
  expect(linePath(places)).toBe("M1 2L3 4");
  expect(areaPath(places, 9)).toBe("M1 2L3 4L3 9L1 9Z");
  expect(linePath(places.slice(1))).toBe("M3 4h0");
  expect(linePath([]) + areaPath([], 9)).toBe("");
});

test.each([
  [[null, 72.5, 71, 70.25, ""], "Tue 72.5 kg, Thu 70.25 kg"],
  [[72.5], "Mon 72.5 kg"],
  [[null], ""],
])("of %j a screen reader hears “%s”", (values, said) => {
  expect(endsOf(["Mon", "Tue", "Wed", "Thu", "Fri"], values, (value) => `${value} kg`)).toBe(said);
});
