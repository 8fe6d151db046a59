import type { Page } from "playwright-core";
import { type Line, milliseconds, type Place } from "../line";

/** The search for food on a phone that has kept foods for months. */
async function fullPhone({ openAs }: Place): Promise<Page> {
  const page = await openAs("mia", "/workbench/food-search?case=full phone");
  await page.getByRole("button", { name: "fill", exact: true }).click();
  await page.getByText("filled").waitFor();
  // The pack of common foods arrives with the first opening.
  const pack = page.waitForResponse((reply) => reply.url().endsWith("/foods/starter-pack"));
  await page.goto(new URL("/workbench/log-sheet?bare=1", page.url()).href);
  await page.getByRole("button", { name: "search", exact: true }).click();
  await pack;
  await page.waitForTimeout(1000);
  return page;
}

const line = (name: string, limit: number, measure: (page: Page) => Promise<number>): Line => ({
  name,
  unit: "ms",
  limit,
  times: 3,
  measure: async (place) => {
    const page = await fullPhone(place);
    const app = await measure(page);
    await page.context().close();
    return { app };
  },
});

/** From a tap or a letter until a row stands there. As text, for it runs on the page. */
const untilRow = (begin: string, label: string) => `new Promise((resolve) => {
  const since = performance.now();
  const look = () =>
    document.querySelector('[aria-label="${label}"]')
      ? requestAnimationFrame(() => resolve(performance.now() - since))
      : requestAnimationFrame(look);
  ${begin};
  look();
})`;

const LETTERS = "steamed leek";

export const foodLines = [
  line("“Log food” until the history stands", 300, async (page) => {
    await page.getByRole("button", { name: "Close", exact: true }).click();
    await page.getByPlaceholder("Search foods, brands…").waitFor({ state: "detached" });
    await page.waitForTimeout(500);
    const tap = `[...document.querySelectorAll("button")].find((one) => one.textContent === "search").click()`;
    return page.evaluate<number>(untilRow(tap, "Open Smoked leek"));
  }),
  line("a letter typed in the search for food", 50, async (page) => {
    await page.getByPlaceholder("Search foods, brands…").click();
    const time = await milliseconds(async () => {
      await page.keyboard.type(LETTERS);
      await page.waitForFunction((text) => document.querySelector("input")?.value === text, LETTERS);
    });
    return time / LETTERS.length;
  }),
  line("the first rows for two letters", 100, async (page) => {
    await page.getByPlaceholder("Search foods, brands…").click();
    await page.keyboard.type("l");
    await page.waitForTimeout(300);
    const type = `document.execCommand("insertText", false, "e")`;
    return page.evaluate<number>(untilRow(type, "Open Fresh leek"));
  }),
];
