import { type Line, milliseconds, settled } from "../line";

/** The week from the saved cache, with years of measurements and workouts behind it. */
export const healthOverview: Line = {
  name: "opening a week of health from what the phone knows",
  unit: "ms",
  limit: 300,
  measure: async ({ openAs }) => {
    const page = await openAs("mia", "/more");
    const card = page.getByText("Workout days");
    await card.waitFor();
    await page.getByRole("tab").first().click();
    await page.waitForTimeout(1500);
    await page.reload();
    await settled(page);
    const app = await milliseconds(async () => {
      await page.getByRole("tab").last().click();
      await card.waitFor();
    });
    await page.context().close();
    return { app };
  },
};
