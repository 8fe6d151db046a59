import { type Line, milliseconds } from "../line";

const TEXT = "stair climber";

export const activitySearch: Line = {
  name: "a letter typed in the search for an activity",
  unit: "ms",
  limit: 50,
  measure: async ({ open }) => {
    const page = await open("app", "/workbench/log-sheet?bare=1");
    await page.getByRole("button", { name: "activity", exact: true }).click();
    const field = page.getByPlaceholder("Search activities");
    await field.click();
    // All rows are there.
    await page.getByText("Yoga", { exact: true }).waitFor();
    const app = await milliseconds(async () => {
      await page.keyboard.type(TEXT);
      await page.getByText("Yoga", { exact: true }).waitFor({ state: "detached" });
      await page.getByText("Stair climber", { exact: true }).waitFor();
    });
    await page.context().close();
    return { app: app / TEXT.length };
  },
};
