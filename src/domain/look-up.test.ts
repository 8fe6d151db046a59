import { lookUp } from "./look-up";
import { normalizedNutritionValue } from "./nutrition/profile-values";

test("only a table's own keys count", () => {
  expect(lookUp({ "ACE-CPT": "photo" }, "ACE-CPT")).toBe("photo");
  expect(lookUp({ "ACE-CPT": "photo" }, "valueOf")).toBeUndefined();
  expect(lookUp(null, "valueOf")).toBeUndefined();
  expect(normalizedNutritionValue("goal", "constructor")).toBe("constructor");
});
