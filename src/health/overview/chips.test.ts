import { translate } from "@/i18n/translate";
import { averageChip, calorieChip, goalChip, sleepChip } from "./chips";

const t = (key: Parameters<typeof translate>[1], params?: Parameters<typeof translate>[2]) =>
  translate("en", key, params);
const plain = String;

test("a goal is met when exactly reached, and a missing value counts as zero", () => {
  expect(goalChip(6500, 10_000, plain, t)).toEqual({ label: "3500 left" });
  expect(goalChip(null, 10_000, plain, t)).toEqual({ label: "10000 left" });
  expect(goalChip(10_000, 10_000, plain, t)).toEqual({ label: "Goal met", tone: "success" });
  expect(goalChip(5, null, plain, t)).toBeNull();
});

test("calories above the target are shown as over", () => {
  expect(calorieChip(2450, 2200, plain, t)).toEqual({ label: "250 over", tone: "warning" });
  expect(calorieChip(2200, 2200, plain, t)?.label).toBe("Goal met");
});

test("an average leaves out the days without a value", () => {
  expect(averageChip([null, 60, null, 70], plain, t)).toEqual({ label: "65 avg" });
  expect(averageChip([null, null], plain, t)).toEqual({ label: "No data" });
});

test.each([
  [[null, 420], "Goal met"],
  [[420, 419], "Goal not met"],
  [[400, 439.5, null], "7h 0m avg"],
])("sleep of %p reads %s", (series, label) => {
  expect(sleepChip(series, t).label).toBe(label);
});
