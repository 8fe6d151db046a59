import type { Line } from "../line";

/** From the tap until rows are on the screen. A string, since it runs in the page. */
const UNTIL_ROWS_SHOW = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (!document.querySelector("[role=menuitem]")) requestAnimationFrame(look);
    // The next frame paints them, and the task after it finds them painted.
    else requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - since)));
  };
  document.querySelector("[role=combobox]").click();
  look();
})`;

export const longMenu: Line = {
  name: "a tap until a menu of 500 clients is open",
  unit: "ms",
  limit: 100,
  measure: async ({ open }) => {
    const page = await open("app", "/workbench/menu?bare=1");
    await page.getByRole("combobox").waitFor();
    await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
    await page.waitForLoadState("networkidle");
    const app = await page.evaluate<number>(UNTIL_ROWS_SHOW);
    await page.context().close();
    return { app };
  },
};
