import type { Line, Place } from "../line";

async function openWorkspace({ openAs }: Place) {
  const page = await openAs("sara", "/coach/leads");
  await page.getByRole("button", { name: "Open navigation" }).waitFor();
  await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
  await page.waitForLoadState("networkidle");
  await page.waitForTimeout(1000);
  return page;
}

/** From the tap until the drawer leaves the place where it was built. A string, since it runs in the page. */
const UNTIL_THE_DRAWER_MOVES = `new Promise((resolve) => {
  const since = performance.now();
  let built;
  const look = () => {
    const top = document.querySelector("[aria-label=Payments]")?.getBoundingClientRect().top;
    built ??= top;
    if (top !== built) resolve(performance.now() - since);
    else requestAnimationFrame(look);
  };
  document.querySelector("[aria-label='Open navigation']").click();
  look();
})`;

/** From the tap in the drawer until the other screen has been drawn under it. */
const UNTIL_THE_SCREEN = `new Promise((resolve) => {
  const since = performance.now();
  const isHeaded = (heading) => heading.textContent === "Appointments";
  const look = () => {
    if ([...document.querySelectorAll("[role=heading], h1, h2")].some(isHeaded))
      requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  document.querySelector("[aria-label=Appointments]").click();
  look();
})`;

export const workspaceLines: Line[] = [
  {
    name: "a tap in a workspace until its drawer moves",
    unit: "ms",
    limit: 100,
    measure: async (place) => {
      const page = await openWorkspace(place);
      const app = await page.evaluate<number>(UNTIL_THE_DRAWER_MOVES);
      await page.context().close();
      return { app };
    },
  },
  {
    name: "a tap in a workspace's drawer until the other screen shows",
    unit: "ms",
    limit: 150,
    measure: async (place) => {
      const page = await openWorkspace(place);
      await page.getByRole("button", { name: "Open navigation" }).click();
      await page.getByRole("button", { name: "Appointments" }).waitFor();
      await page.waitForTimeout(500);
      const app = await page.evaluate<number>(UNTIL_THE_SCREEN);
      await page.context().close();
      return { app };
    },
  },
];
