import { render, screen } from "@testing-library/react-native";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { queryKeys } from "@/data/server/query-keys";
import { emptyMeal } from "@/domain/nutrition/plan-form";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { OwnPlans } from "./OwnPlans";

const profile = jest.spyOn(nutrition, "profile");

function showPlan(...targets: string[]) {
  const meals = targets.map((targetCalories, index) =>
    emptyMeal({ localId: `meal-${index}`, dayType: "monday", targetCalories }),
  );
  const plan = {
    id: "own",
    name: "Mine",
    status: "active",
    startDate: null,
    endDate: null,
    notes: "",
    meals,
  };
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  render(
    <Cache>
      <InApp>
        <OwnPlans
          clientId="mia"
          plans={[plan]}
          shown={{ plan, day: "monday", setDay: jest.fn(), selectPlan: jest.fn() }}
          removal={{ ask: jest.fn(), isRemoving: false }}
          onCreate={jest.fn()}
        />
      </InApp>
    </Cache>,
  );
}

test("the target of a day is that of its meals, else the daily one once it is loaded", async () => {
  profile.mockResolvedValue({ data: { targetCalories: 2050 } });
  showPlan("466", "652");
  await screen.findByText("/ 1,118 kcal");
  screen.unmount();

  showPlan("", "");
  screen.getByText("kcal");
  await screen.findByText("/ 2,050 kcal");
});
