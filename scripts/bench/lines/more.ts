import type { Line } from "../line";

/** From the tap in the menu until the last block of the settings has been drawn. A string, since it runs in the page. */
const UNTIL_THE_SETTINGS = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (document.body.textContent.includes("Delete account"))
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - since)));
    else requestAnimationFrame(look);
  };
  [...document.querySelectorAll("[role=menuitem]")].find((item) => item.textContent.includes("settings")).click();
  look();
})`;

export const settingsOpening: Line = {
  name: "a tap until a client's settings show",
  unit: "ms",
  limit: 150,
  measure: async ({ openAs }) => {
    const page = await openAs("jonas", "/more");
    // Otherwise the menu's closing animation would count, which is slow on purpose.
    await page.emulateMedia({ reducedMotion: "reduce" });
    await page.reload();
    await page.getByText("Workout days").waitFor();
    await page.waitForLoadState("networkidle");
    await page.getByRole("button", { name: /^Profile & settings/ }).click();
    await page.getByRole("menuitem", { name: /settings/ }).waitFor();
    await page.waitForTimeout(500);
    const app = await page.evaluate<number>(UNTIL_THE_SETTINGS);
    await page.context().close();
    return { app };
  },
};
