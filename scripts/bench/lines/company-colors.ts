import type { Page } from "playwright-core";
import { type Line, milliseconds, type Place } from "../line";

async function openColors({ openAs }: Place): Promise<Page> {
  const page = await openAs("daniel", "/company/settings?settingsPage=theme");
  await page.getByRole("textbox").first().waitFor();
  await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
  await page.waitForLoadState("networkidle");
  await page.waitForTimeout(1000);
  return page;
}

/** A string, since it runs in the page. */
const UNTIL_COLOR_APPLIES = `new Promise((resolve) => {
  const accent = () => getComputedStyle(document.documentElement).getPropertyValue("--t-brand");
  const since = performance.now();
  const before = accent();
  const look = () => {
    if (accent() !== before) requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  document.querySelector("[aria-label='#d6006c']").click();
  look();
})`;

const COLOR = "#0088b0";
const ROUNDS = 3;

export const companyColorLines: Line[] = [
  {
    name: "a tap on a company's colour until it applies",
    unit: "ms",
    limit: 100,
    measure: async (place) => {
      const page = await openColors(place);
      const app = await page.evaluate<number>(UNTIL_COLOR_APPLIES);
      await page.context().close();
      return { app };
    },
  },
  {
    name: "a character typed in the field of a company's colour",
    unit: "ms",
    limit: 50,
    measure: async (place) => {
      const page = await openColors(place);
      const field = page.getByRole("textbox").first();
      const time = await milliseconds(async () => {
        for (let round = 0; round < ROUNDS; round++) {
          await field.selectText();
          await page.keyboard.type(COLOR);
        }
        await page.getByRole("radio", { name: COLOR, checked: true }).waitFor();
      });
      await page.context().close();
      return { app: time / (ROUNDS * COLOR.length) };
    },
  },
];
