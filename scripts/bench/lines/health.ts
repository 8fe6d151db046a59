import { DEMO_PASSWORD } from "../../../dev-platform/demo/accounts";
import { type Line, milliseconds } from "../line";

/** The week from the saved cache, with years of measurements and workouts behind it. */
export const healthOverview: Line = {
  name: "opening a week of health from what the phone knows",
  unit: "ms",
  limit: 300,
  measure: async ({ open, platform }) => {
    const page = await open("app");
    await page.request.post(`${platform.origin}/api/auth/sign-in/username`, {
      headers: { origin: platform.origin },
      data: { username: "mia", password: DEMO_PASSWORD },
    });
    await page.goto(`${platform.origin}/more`);
    const card = page.getByText("Workout days");
    await card.waitFor();
    await page.getByRole("tab").first().click();
    await page.waitForTimeout(1500);
    await page.reload();
    await page.getByRole("tab").first().waitFor();
    await page.waitForTimeout(1000);
    const app = await milliseconds(async () => {
      await page.getByRole("tab").last().click();
      await card.waitFor();
    });
    await page.context().close();
    return { app };
  },
};
