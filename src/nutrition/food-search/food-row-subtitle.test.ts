import { servingAsEntered } from "@/domain/nutrition/logged-serving";
import type { Food } from "@/domain/nutrition/records";
import { translate } from "@/i18n/translate";
import { foodRowSubtitle } from "./food-row-subtitle";

const handful: Food = { calories: 210, servingSize: 3, servingUnit: "piece", sourceType: "user_submitted" };
const dozen: Food = { ...handful, servingSize: 12 };

test.each<[Food, string]>([
  [{ calories: 52.4, servingSize: 100 }, "52 kcal · 100 g"],
  [{ calories: 78, servingSize: 50, servingUnit: "eggs", brandName: "Farm" }, "78 kcal · 1 egg · Farm"],
  [{ calories: 90, servingSize: 0 }, "90 kcal"],
  [handful, "210 kcal · 3 pcs"],
  [{ calories: 300, servingSize: 2, servingUnit: "cup" }, "300 kcal · 2 cup"],
])("%j reads %p", (food, text) => {
  expect(foodRowSubtitle(food, (key, params) => translate("en", key, params))).toBe(text);
});

test.each<[Food, number, string]>([
  [handful, 3, "piece"],
  [{ calories: 500, servingSize: 1, servingUnit: "plate" }, 1, "plate"],
  // Twelve pieces would read as twelve servings.
  [dozen, 12, "g"],
])("one serving of %j is logged as %p %s, with its energy", (food, quantity, unit) => {
  expect(servingAsEntered(food)).toMatchObject({ quantity, unit, macros: { calories: food.calories } });
});
