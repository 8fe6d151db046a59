import { type Line, settled } from "../line";

/** From the tap on a planned food until it is drawn as eaten. A string, since it runs in the page. */
const UNTIL_IT_IS_TICKED = `new Promise((resolve) => {
  const food = [...document.querySelectorAll("[role=checkbox]")].find((row) => /^Salmon/.test(row.ariaLabel));
  const since = performance.now();
  const look = () => {
    if (food.ariaChecked === "true") requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  food.click();
  look();
})`;

export const foodTick: Line = {
  name: "a tap on a planned food until it is ticked off",
  unit: "ms",
  limit: 100,
  measure: async ({ openAs, platform }) => {
    const page = await openAs("rosa", "/nutrition");
    await settled(page);
    await page.getByRole("tab", { name: "Dinner" }).click();
    await page.getByRole("checkbox", { name: /^Salmon/ }).waitFor();
    await page.waitForTimeout(300);
    const faults = ["/nutrition-logs", "/meal-plan-adherence"].map((path) =>
      platform.control.fault({ path, delay: 1000 }),
    );
    await Promise.all(faults);
    const app = await page.evaluate<number>(UNTIL_IT_IS_TICKED);
    await platform.control.clearFaults();
    await page.context().close();
    return { app };
  },
};
