import { fireEvent, render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { MealPlanExtraFoodRow } from "./MealPlanExtraFoodRow";

test("screen readers can change and delete a food without a swipe, except while it is being deleted", () => {
  const calls: string[] = [];
  const row = {
    name: "Apple",
    calories: 52,
    isOffPlan: true,
    isWaitingForCoach: false,
    onEdit: () => calls.push("edit"),
    onDelete: () => calls.push("delete"),
  };
  const withActions = () =>
    screen.root.findAll(({ type, props }) => typeof type === "string" && props.accessibilityActions);
  render(<MealPlanExtraFoodRow {...row} isBusy={false} />, { wrapper: InApp });

  const [itself, ...others] = withActions();
  if (!itself) throw new Error("No row tells of its actions");
  expect(others).toEqual([]);
  expect(itself.props.accessible).toBe(true);
  for (const { name: actionName } of itself.props.accessibilityActions)
    fireEvent(itself, "accessibilityAction", { nativeEvent: { actionName } });
  expect(calls).toEqual(["edit", "delete"]);

  screen.rerender(<MealPlanExtraFoodRow {...row} isBusy />);
  expect(withActions()).toEqual([]);
});
