import type { Page } from "playwright-core";
import { type Line, milliseconds, type Place } from "../line";

const searchOn = (page: Page) => page.getByPlaceholder("Search foods, brands…");
const openSearch = (page: Page) => page.getByRole("button", { name: "search", exact: true }).click();

async function closeSearch(page: Page) {
  await page.getByRole("button", { name: "Close", exact: true }).click();
  await searchOn(page).waitFor({ state: "detached" });
  await page.waitForTimeout(500);
}

/** The quick-log sheet on a phone that has kept foods for months. */
async function fullPhone({ openAs }: Place): Promise<Page> {
  const page = await openAs("mia", "/workbench/food-search?case=full phone");
  await page.getByRole("button", { name: "fill", exact: true }).click();
  await page.getByText("filled").waitFor({ timeout: 120_000 });
  await page.goto(new URL("/workbench/log-sheet?bare=1", page.url()).href);
  // The pack of common foods arrives with the first opening.
  const pack = page.waitForResponse((reply) => reply.url().endsWith("/foods/starter-pack"));
  await openSearch(page);
  await pack;
  await page.waitForTimeout(1000);
  await closeSearch(page);
  return page;
}

let filled: Promise<Page> | undefined;

const line = (name: string, limit: number, measure: (page: Page) => Promise<number>): Line => ({
  name,
  unit: "ms",
  limit,
  measure: async (place) => {
    filled ??= fullPhone(place);
    const page = await filled;
    const app = await measure(page);
    await closeSearch(page);
    return { app };
  },
});

/** From the first tap or letter of an action until a row stands there. A string, since it runs in the page. */
async function untilRow(page: Page, event: "click" | "input", label: string, act: () => Promise<void>) {
  await page.evaluate(`void (window.rowStands = new Promise((resolve) => {
    document.addEventListener("${event}", () => {
      const since = performance.now();
      const look = () =>
        document.querySelector('[aria-label="${label}"]')
          ? requestAnimationFrame(() => resolve(performance.now() - since))
          : requestAnimationFrame(look);
      look();
    }, { capture: true, once: true });
  }))`);
  await act();
  return page.evaluate<number>("window.rowStands");
}

const LETTERS = "steamed leek";

export const foodLines = [
  line("“Log food” until the history stands", 300, (page) =>
    untilRow(page, "click", "Open Baked cheese", () => openSearch(page)),
  ),
  line("a letter typed in the search for food", 50, async (page) => {
    await openSearch(page);
    await searchOn(page).click();
    await page.waitForTimeout(500);
    const time = await milliseconds(async () => {
      await page.keyboard.type(LETTERS);
      await page.waitForFunction((text) => document.querySelector("input")?.value === text, LETTERS);
    });
    return time / LETTERS.length;
  }),
  line("the first rows for two letters", 100, async (page) => {
    await openSearch(page);
    await searchOn(page).click();
    await page.keyboard.type("f");
    await page.waitForTimeout(500);
    return untilRow(page, "input", "Open Sour figs", () => page.keyboard.type("i"));
  }),
];
