import { type Line, milliseconds } from "../line";

/** The longest gap between two frames while the list is scrolled. A string, since it runs in the page. */
export const LONGEST_FRAME = `new Promise((resolve) => {
  const list = [...document.querySelectorAll("div")].reduce((longest, box) =>
    box.scrollHeight - box.clientHeight > longest.scrollHeight - longest.clientHeight ? box : longest);
  let longest = 0;
  let last = performance.now();
  let frames = 0;
  const scroll = (now) => {
    longest = Math.max(longest, now - last);
    last = now;
    list.scrollTop += 60;
    if (++frames < 90) requestAnimationFrame(scroll);
    else resolve(longest);
  };
  requestAnimationFrame((now) => { last = now; requestAnimationFrame(scroll); });
})`;

const list: Line = {
  name: "the longest frame while 200 rows are scrolled",
  unit: "ms",
  limit: 34,
  measure: async ({ open }) => {
    const page = await open("app", "/workbench/list?bare=1");
    await page.waitForLoadState("networkidle");
    const app = await page.evaluate<number>(LONGEST_FRAME);
    await page.context().close();
    return { app };
  },
};

const scheme: Line = {
  name: "from light to dark",
  unit: "ms",
  limit: 200,
  measure: async ({ open }) => {
    const page = await open("app", "/workbench/controls?bare=1");
    await page.waitForLoadState("networkidle");
    const ink = () =>
      page.evaluate(() => {
        const texts = [...document.querySelectorAll("[dir=auto]")];
        return texts.map((text) => getComputedStyle(text).color).join();
      });
    const before = await ink();
    const app = await milliseconds(async () => {
      await page.emulateMedia({ colorScheme: "dark" });
      while ((await ink()) === before);
    });
    await page.context().close();
    return { app };
  },
};

export const lookLines: Line[] = [list, scheme];
