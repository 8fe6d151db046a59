import { render, screen } from "@testing-library/react-native";
import { mealRowOf } from "@/domain/nutrition/plan-form";
import type { Food } from "@/domain/nutrition/records";
import { InApp } from "../../../test/InApp";
import { CoachNutritionMealFoodRow } from "./CoachNutritionMealFoodRow";

const cake: Food = { name: "Rice cake", calories: 35, servingSize: 1, servingUnit: "piece" };

test.each([
  ["three pieces of unknown weight as pieces", { ...cake, sourceType: "user_submitted" }, 300, "3pcs"],
  ["a food of known weight in grams", { ...cake, servingSize: 9 }, 27, "27g"],
])("the editor of a plan shows %s", (_what, food, quantity, text) => {
  const meal = mealRowOf({ foods: [{ food, quantity, unit: "g" }] }, "en");
  for (const row of meal.foods)
    render(
      <CoachNutritionMealFoodRow
        meal={meal}
        food={row}
        targetMeals={[]}
        onCloneFood={jest.fn()}
        onRemoveFood={jest.fn()}
        isLast
      />,
      { wrapper: InApp },
    );
  expect(screen.getByRole("button", { name: "Rice cake" }).props.accessibilityValue.text).toBe(
    `105 kcal, ${text}`,
  );
});
