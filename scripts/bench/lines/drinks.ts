import type { Line } from "../line";

/** From the tap until the day's share of the goal is another one and has been drawn. As text, for it runs on the page. */
const UNTIL_THE_DAY_CHANGES = `new Promise((resolve) => {
  const share = () =>
    [...document.querySelectorAll("[role=img] *")].find(({ textContent }) => /^\\d+%$/.test(textContent))?.textContent;
  const since = performance.now();
  const before = share();
  const look = () => {
    if (share() !== before) requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  document.querySelector("[role=button][aria-label='Add Water']").click();
  look();
})`;

export const drinkLogging: Line = {
  name: "a tap on “Add” until the day shows the drink",
  unit: "ms",
  limit: 100,
  measure: async ({ openAs, platform }) => {
    const page = await openAs("mia", "/workbench/dialog-host?bare=1");
    await page.getByRole("button", { name: "logCount" }).click();
    // The day has been read: from here on the figure changes by the drink alone.
    await page.getByText(/^\d+%$/).waitFor();
    await page.waitForLoadState("networkidle");
    // What shows must not wait for the platform.
    const fault = await platform.control.fault({ path: "/daily-logs", hold: true });
    const app = await page.evaluate<number>(UNTIL_THE_DAY_CHANGES);
    await platform.control.clearFaults(fault);
    await page.context().close();
    return { app };
  },
};
