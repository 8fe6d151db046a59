import { type Line, milliseconds } from "../line";

const LETTERS = "abcdefghijklmnopqrst";
const FORM = "/workbench/sheet?bare=1";

/** From the tap until the sheet's title leaves the place where it was built. A string, since it runs in the page. */
const UNTIL_IT_MOVES = `new Promise((resolve) => {
  const since = performance.now();
  let built;
  const look = () => {
    const title = [...document.querySelectorAll("[role=heading]")].find((each) => each.textContent === "tall");
    const top = title?.getBoundingClientRect().top;
    built ??= top;
    if (top !== built) resolve(performance.now() - since);
    else requestAnimationFrame(look);
  };
  document.querySelector('[aria-label="tall"]').click();
  look();
})`;

export const sheetOpening: Line = {
  name: "tap until a sheet with a long form moves",
  unit: "ms",
  limit: 100,
  measure: async ({ open }) => {
    const page = await open("app", FORM);
    await page.getByRole("button", { name: "tall", exact: true }).waitFor();
    await page.waitForTimeout(1500);
    const app = await page.evaluate<number>(UNTIL_IT_MOVES);
    await page.context().close();
    return { app };
  },
};

export const sheetTyping: Line = {
  name: "a letter typed in a sheet's form",
  unit: "ms",
  limit: 50,
  measure: async ({ open }) => {
    const page = await open("app", FORM);
    await page.getByRole("button", { name: "tall", exact: true }).click();
    const field = page.getByLabel("Field 1", { exact: true });
    await field.focus();
    const time = await milliseconds(() => page.keyboard.type(LETTERS));
    await page.context().close();
    return { app: time / LETTERS.length };
  },
};
