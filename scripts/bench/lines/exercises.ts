import type { Page } from "playwright-core";
import { type Line, milliseconds } from "../line";
import { LONGEST_FRAME } from "./look";

const LETTERS = "dumbbell";
const ROW = { name: / · / };

/** Scrolls to the end of what is there so far and says how long that is. A string, since it runs in the page. */
const TO_THE_END = `(() => {
  const list = [...document.querySelectorAll("div")].reduce((longest, box) =>
    box.scrollHeight - box.clientHeight > longest.scrollHeight - longest.clientHeight ? box : longest);
  list.scrollTop = list.scrollHeight;
  return list.scrollHeight;
})()`;

/** Presses what `find` gives and waits until `isDone` has been drawn. */
const until = (find: string, isDone: string) => `new Promise((resolve) => {
  const rows = () => [...document.querySelectorAll("[role=checkbox]")].filter((row) => row.ariaLabel.includes(" · "));
  const pressed = ${find};
  const since = performance.now();
  const look = () =>
    requestAnimationFrame(${isDone} ? () => resolve(performance.now() - since) : look);
  pressed.click();
  look();
})`;

const OPENING = until(
  `[...document.querySelectorAll("[role=button]")].find((button) => button.textContent === "open add")`,
  "rows().length > 5",
);
const TICKING = until("rows()[1]", `pressed.ariaChecked === "true"`);

async function readWholeLibrary(page: Page): Promise<void> {
  await page.getByText("open add").click();
  await page.getByRole("checkbox", ROW).first().waitFor();
  let height = 0;
  for (let unchanged = 0; unchanged < 10; ) {
    const next = await page.evaluate<number>(TO_THE_END);
    unchanged = next === height ? unchanged + 1 : 0;
    height = next;
    await page.waitForTimeout(100);
  }
  await page.getByRole("button", { name: "Cancel" }).click();
  await page.getByRole("button", { name: "Cancel" }).waitFor({ state: "detached" });
  await page.waitForTimeout(500);
}

const line = (name: string, limit: number, measure: (page: Page) => Promise<number>): Line => ({
  name: `1,250 exercises: ${name}`,
  unit: "ms",
  limit,
  times: 3,
  measure: async ({ openAs }) => {
    const page = await openAs("mia", "/workbench/exercise-picker?bare=1");
    await readWholeLibrary(page);
    const app = await measure(page);
    await page.context().close();
    return { app };
  },
});

async function openAgain(page: Page): Promise<void> {
  await page.evaluate(OPENING);
  await page.waitForTimeout(1500);
}

const history: Line = {
  name: "an exercise's history of 300 workouts",
  unit: "ms",
  limit: 300,
  measure: async ({ openAs }) => {
    const page = await openAs("mia", "/workbench/exercise-detail?bare=1");
    await page.route("**/api/exercises/*/history", (route) =>
      route.fulfill({
        json: Array.from({ length: 300 }, (_, day) => ({
          id: `log-${day}`,
          workoutName: "Push day",
          workoutDate: new Date(2026, 0, 1 + day, 18).toISOString(),
          setRows: [8, 8, 7, 6].map((reps) => ({ reps, weight: 40 + (day % 20), completed: true })),
        })),
      }),
    );
    await page.getByText("See squat").click();
    await page.getByRole("tab", { name: "History" }).waitFor();
    await page.waitForTimeout(1500);
    const app = await milliseconds(async () => {
      await page.getByRole("tab", { name: "History" }).click();
      await page.getByText("Push day").first().waitFor();
    });
    await page.context().close();
    return { app };
  },
};

export const exerciseLines: Line[] = [
  line("from opening until rows stand", 300, (page) => page.evaluate<number>(OPENING)),
  line("a tap until its tick", 100, async (page) => {
    await openAgain(page);
    return page.evaluate<number>(TICKING);
  }),
  line("a letter typed in their search", 50, async (page) => {
    await openAgain(page);
    await page.getByRole("button", { name: "Search exercises" }).click();
    await page.getByPlaceholder("Search exercises").focus();
    return (await milliseconds(() => page.keyboard.type(LETTERS))) / LETTERS.length;
  }),
  line("the longest frame while they are scrolled", 34, async (page) => {
    await openAgain(page);
    return page.evaluate<number>(LONGEST_FRAME);
  }),
  history,
];
