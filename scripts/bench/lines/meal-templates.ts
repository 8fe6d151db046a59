import type { Line } from "../line";

const MANY = 200;
const DAYS = ["monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"];
const SLOTS = ["breakfast", "lunch", "dinner", "snack"];
const FOODS = ["food-apple", "food-almonds", "food-blueberries", "food-mango", "food-oats"];

const templateWith = (number: number) => ({
  id: `template-${number}`,
  name: `Week ${number}`,
  createdById: "user-sara",
  createdAt: new Date(0).toISOString(),
  meals: DAYS.flatMap((dayType) =>
    SLOTS.map((slot) => ({
      id: `${number}-${dayType}-${slot}`,
      name: slot,
      dayType,
      mealTiming: slot,
      foods: FOODS.map((foodId) => ({
        id: `${number}-${dayType}-${slot}-${foodId}`,
        foodId,
        quantity: 100,
        unit: "g",
      })),
    })),
  ),
});

/** A string, since it runs in the page. The food stands in the meal behind the list that it was picked from. */
const UNTIL_FOOD_SHOWS = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (document.querySelector("[aria-label='Banana']:not([aria-label^='Add'])"))
      requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  document.querySelector("[aria-label^='Add Banana']").click();
  look();
})`;

export const templateFood: Line = {
  name: `a food added to one of ${MANY} meal templates, until its meal shows it`,
  unit: "ms",
  limit: 100,
  times: 3,
  measure: async ({ platform, openAs }) => {
    for (let number = 1; number <= MANY; number++)
      await platform.control.putRecord({ table: "planTemplates", row: templateWith(number) });
    await platform.control.fault({ method: "PUT", path: "/plans/templates/template-7", delay: 1000 });
    const page = await openAs("sara", "/coach/nutrition");
    await page.getByPlaceholder("Search templates…").fill("Week 7");
    await page
      .getByRole("button", { name: /^Week 7\b/ })
      .first()
      .click();
    await page.getByRole("button", { name: "Add food" }).click();
    await page.getByRole("button", { name: /^Add Banana/ }).waitFor();
    await page.waitForTimeout(1000);
    const app = await page.evaluate<number>(UNTIL_FOOD_SHOWS);
    await page.context().close();
    await platform.control.reset();
    return { app };
  },
};
