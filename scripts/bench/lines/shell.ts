import type { Page } from "playwright-core";
import { type Line, type Place, settled, tabNamed } from "../line";

async function openTabs({ openAs }: Place): Promise<Page> {
  const page = await openAs("jonas", "/day");
  await tabNamed(page, "Nutrition").waitFor();
  await page.waitForLoadState("networkidle");
  // Each tab is built at its first visit; what is measured is the way back and forth.
  for (const tab of ["Train", "Day"]) {
    await tabNamed(page, tab).click();
    await page.waitForTimeout(700);
  }
  return page;
}

/** From the tap until the other tab stands in the address and has been drawn. A string, since it runs in the page. */
const UNTIL_THE_TAB = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (location.pathname === "/train") requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  [...document.querySelectorAll("[role=tab]")].find((tab) => tab.textContent === "Train").click();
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

const ENTRIES = 200;

/** Glasses logged without reception, each an entry of the queue. A string, since it runs in the page. */
const LOG_WATER = `(async () => {
  for (let entry = 0; entry < ${ENTRIES}; entry++) {
    document.querySelector('[aria-label="Add 250 ml of water"]').click();
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
})()`;

/** The longest time between two frames of the page, until it says that all has been sent. */
const LONGEST_PAUSE = `new Promise((resolve) => {
  let last = performance.now();
  let longest = 0;
  const look = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    if (document.body.textContent.includes("Synced ${ENTRIES} offline")) resolve(longest);
    else requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
})`;

async function replaying({ openAs }: Place) {
  const page = await openAs("jonas", "/day");
  await settled(page);
  await page.context().setOffline(true);
  await page.evaluate(LOG_WATER);
  await page.getByText(`${ENTRIES} change(s) waiting`).waitFor({ timeout: 120_000 });
  // Waits until the notices about them are gone.
  await page.waitForTimeout(8000);
  await page.context().setOffline(false);
  const app = await page.evaluate<number>(LONGEST_PAUSE);
  await page.context().close();
  return { app };
}

export const shellLines: Line[] = [
  {
    name: `the longest pause while ${ENTRIES} waiting changes are sent`,
    unit: "ms",
    limit: 50,
    times: 1,
    measure: replaying,
  },
  { name: "tap until another tab shows", unit: "ms", limit: 150, measure: measuring(UNTIL_THE_TAB) },
  {
    name: "tap on the round button until its menu moves",
    unit: "ms",
    limit: 100,
    measure: measuring(UNTIL_THE_MENU_MOVES),
  },
];
