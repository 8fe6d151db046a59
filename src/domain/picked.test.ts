import { normalizedNutritionValue } from "./nutrition/profile-values";
import { pickedFrom } from "./picked";

test("only a table's own keys count", () => {
  expect(pickedFrom({ "ACE-CPT": "photo" }, "ACE-CPT")).toBe("photo");
  expect(pickedFrom({ "ACE-CPT": "photo" }, "valueOf")).toBeUndefined();
  expect(pickedFrom(null, "valueOf")).toBeUndefined();
  expect(normalizedNutritionValue("goal", "constructor")).toBe("constructor");
});
