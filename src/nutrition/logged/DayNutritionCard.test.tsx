import { act, render, screen } from "@testing-library/react-native";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { queryKeys } from "@/data/server/query-keys";
import { emitAppEvent } from "@/platform/events";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { DayNutritionCard } from "./DayNutritionCard";

test("whoever comes back to the app at noon and in the evening logs to the meal of that hour", () => {
  jest.spyOn(nutrition, "mealSlotPrefs").mockResolvedValue({});
  jest.useFakeTimers({ now: new Date(2026, 11, 27, 7) });
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  render(
    <Cache>
      <InApp>
        <DayNutritionCard isoDate="2026-12-27" />
      </InApp>
    </Cache>,
  );
  const comeBackAt = (hour: number) => {
    jest.setSystemTime(new Date(2026, 11, 27, hour));
    act(() => emitAppEvent("focus"));
  };
  screen.getByRole("button", { name: "Add to Breakfast" });
  comeBackAt(13);
  screen.getByRole("button", { name: "Add to Lunch" });
  comeBackAt(19);
  screen.getByRole("button", { name: "Add to Dinner" });
});
