import { type Line, settled } from "../line";

/** From the tap until the day below the dialog has another total and is drawn. A string, since it runs in the page. */
const UNTIL_THE_DAY_CHANGES = `new Promise((resolve) => {
  const total = [...document.querySelectorAll("[dir=auto]")].find((text) =>
    /^[\\d.]+ \\/ 2\\.5 L$/.test(text.textContent),
  );
  const since = performance.now();
  const before = total.textContent;
  const look = () => {
    if (total.textContent !== before) requestAnimationFrame(() => resolve(performance.now() - since));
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
    const page = await openAs("jonas", "/day");
    await settled(page);
    await page.locator("[role=tablist] [role=button]").click();
    await page.getByRole("menuitem", { name: "Water" }).click();
    await page.getByRole("button", { name: "Add Water" }).waitFor();
    await page.waitForTimeout(700);
    // The app must not wait for the platform before it shows the change.
    const fault = await platform.control.fault({ path: "/daily-logs", hold: true });
    const app = await page.evaluate<number>(UNTIL_THE_DAY_CHANGES);
    await platform.control.clearFaults(fault);
    await page.context().close();
    return { app };
  },
};
