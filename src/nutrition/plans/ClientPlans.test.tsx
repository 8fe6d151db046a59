import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { CoachClientNutritionPlans } from "./CoachClientNutritionPlans";

test("the editor closes if its plan is gone, instead of showing another one", async () => {
  const planOf = (name: string) => ({ id: name, name, meals: [{ id: `${name}-lunch`, name: "Lunch" }] });
  const { wrapper: Cache } = withCache();
  const page = (...names: string[]) => (
    <Cache>
      <InApp>
        <CoachClientNutritionPlans client={{ id: "mia" }} plans={names.map(planOf)} />
      </InApp>
    </Cache>
  );
  render(page("Cut", "Bulk"));
  const [editCut] = screen.getAllByLabelText("Edit plan");
  fireEvent.press(editCut ?? screen.root);
  screen.getByLabelText("Days of the week");
  screen.rerender(page("Bulk"));
  await waitFor(() => expect(screen.queryByLabelText("Days of the week")).toBeNull());
});
