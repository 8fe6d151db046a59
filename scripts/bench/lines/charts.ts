import type { Line, Place } from "../line";
import { LONGEST_FRAME } from "./look";

/** Opens a page of the workbench and waits until the splash has gone, which would take its share of every frame. */
async function openBench({ open }: Place, path: string) {
  const page = await open("app", `/workbench/${path}bare=1`);
  await page.getByRole("button").first().waitFor();
  await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
  await page.waitForLoadState("networkidle");
  return page;
}

/** From the tap on a button until its drawings are on the screen. A string, since it runs in the page. */
const untilDrawn = (button: string, drawings: number) => `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (document.querySelectorAll("svg:has(path)").length < ${drawings}) requestAnimationFrame(look);
    // The next frame paints them, and the task after it finds them painted.
    else requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - since)));
  };
  [...document.querySelectorAll("button")].find((one) => one.textContent === "${button}").click();
  look();
})`;

const drawing = (button: string, drawings: number): Line => ({
  name: `a tap until ${button} is drawn`,
  unit: "ms",
  limit: 100,
  measure: async (place) => {
    const page = await openBench(place, "drawing?");
    const app = await page.evaluate<number>(untilDrawn(button, drawings));
    await page.context().close();
    return { app };
  },
});

const swipeRows: Line = {
  name: "the longest frame while 500 rows with swipe actions are scrolled",
  unit: "ms",
  limit: 34,
  measure: async (place) => {
    const page = await openBench(place, "lists?case=long list&");
    const app = await page.evaluate<number>(LONGEST_FRAME);
    await page.context().close();
    return { app };
  },
};

export const chartLines: Line[] = [
  drawing("a year of weights", 1),
  drawing("the figure from both sides", 2),
  swipeRows,
];
