import type { Line } from "../line";

const MANY = 500;
const HOUR_MS = 3_600_000;

/** From the tap until the next month is drawn. A string, since it runs in the page. */
const UNTIL_THE_MONTH = `new Promise((resolve) => {
  const title = document.querySelector("[aria-expanded=true]");
  const before = title.textContent;
  const since = performance.now();
  const look = () => {
    if (title.textContent === before) requestAnimationFrame(look);
    // The next frame paints it, and the task after it finds it painted.
    else requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - since)));
  };
  document.querySelector("[aria-label='Next period']").click();
  look();
})`;

export const nextMonth: Line = {
  name: `a tap in a calendar of ${MANY} appointments until the next month shows`,
  unit: "ms",
  limit: 100,
  measure: async ({ platform, openAs }) => {
    for (let number = 0; number < MANY; number++) {
      const row = {
        id: `many-${number}`,
        coachId: "user-sara",
        clientId: "client-luis",
        scheduledAt: new Date(Date.now() + number * 4 * HOUR_MS).toISOString(),
        duration: 60,
        sessionType: "online",
        status: "scheduled",
      };
      await platform.control.putRecord({ table: "appointments", row });
    }
    const page = await openAs("sara", "/coach/appointments");
    await page.locator("[aria-expanded=false]").last().click();
    await page.getByText("Consultation", { exact: true }).waitFor();
    await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
    await page.waitForLoadState("networkidle");
    await page.waitForTimeout(1000);
    const app = await page.evaluate<number>(UNTIL_THE_MONTH);
    await page.context().close();
    await platform.control.reset();
    return { app };
  },
};
