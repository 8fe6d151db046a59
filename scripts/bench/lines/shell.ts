import type { Page } from "playwright-core";
import type { Line, Place } from "../line";

async function openTabs({ openAs }: Place): Promise<Page> {
  const page = await openAs("jonas", "/day");
  await page.getByRole("tab").nth(3).waitFor();
  await page.waitForLoadState("networkidle");
  // Each tab is built at its first visit; what is measured is the way back and forth.
  for (const tab of [1, 0]) {
    await page.getByRole("tab").nth(tab).click();
    await page.waitForTimeout(700);
  }
  return page;
}

/** From the tap until the other tab stands in the address and has been drawn. As text, for it runs on the page. */
const UNTIL_THE_TAB = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (location.pathname === "/train") requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  document.querySelectorAll("[role=tab]")[1].click();
  look();
})`;

/** From the tap until a bubble leaves the place where it was built. */
const UNTIL_THE_MENU_MOVES = `new Promise((resolve) => {
  const since = performance.now();
  let built;
  const look = () => {
    const top = document.querySelector("[role=menuitem]")?.getBoundingClientRect().top;
    built ??= top;
    if (top !== built) resolve(performance.now() - since);
    else requestAnimationFrame(look);
  };
  document.querySelector("[role=tablist] [role=button]").click();
  look();
})`;

const measuring = (job: string) => async (place: Place) => {
  const page = await openTabs(place);
  const app = await page.evaluate<number>(job);
  await page.context().close();
  return { app };
};

export const shellLines: Line[] = [
  { name: "tap until another tab shows", unit: "ms", limit: 150, measure: measuring(UNTIL_THE_TAB) },
  {
    name: "tap on the round button until its menu moves",
    unit: "ms",
    limit: 100,
    measure: measuring(UNTIL_THE_MENU_MOVES),
  },
];
