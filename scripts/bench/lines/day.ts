import { toIsoDate } from "@/domain/dates";
import type { DailyLog } from "@/domain/day/records";
import { type Line, milliseconds, type Place, settled, tabNamed } from "../line";

const DAYS = 90;
const MEALS = 8;

/** Fills the client's past months with food, like those of somebody who logs everything. */
async function fillHistory({ platform }: Place): Promise<void> {
  const days = (await platform.control.records("days")) as (DailyLog & { id: string; userId?: string })[];
  const sample = days.find(({ userId, mealLogs }) => userId === "user-mia" && (mealLogs?.length ?? 0) > 0);
  const meal = sample?.mealLogs?.[0];
  for (let back = 1; back <= DAYS; back++) {
    const date = new Date();
    date.setDate(date.getDate() - back);
    const day = toIsoDate(date);
    const mealLogs = Array.from({ length: MEALS }, (_, index) => ({ ...meal, id: `bench-${back}-${index}` }));
    const row = { ...sample, id: `day:user-mia:${day}`, logDate: `${day}T00:00:00.000Z`, mealLogs };
    await platform.control.putRecord({ table: "days", row });
  }
}

const AMOUNT = /^[\d.]+ \/ 2\.5 L$/;

const opening: Line = {
  name: "opening the day from the persisted cache, with three months of food behind it",
  unit: "ms",
  limit: 500,
  times: 3,
  measure: async (place) => {
    await fillHistory(place);
    const page = await place.openAs("mia", "/day");
    const amount = page.getByText(AMOUNT);
    await amount.waitFor();
    await tabNamed(page, "Train").click();
    // The cache is persisted a moment later, and read again at the start.
    await page.waitForTimeout(2500);
    await page.reload();
    await settled(page);
    const app = await milliseconds(async () => {
      await tabNamed(page, "Day").click();
      await amount.waitFor();
    });
    await page.context().close();
    return { app };
  },
};

/** From the tap on the glass until another amount stands beside it. A string, since it runs in the page. */
const UNTIL_IT_FILLS = `new Promise((resolve) => {
  const shown = () => [...document.querySelectorAll("div")].map((one) => one.textContent)
    .find((text) => /^[\\d.]+ \\/ 2\\.5 L$/.test(text));
  const before = shown();
  const since = performance.now();
  const look = () => {
    if (shown() !== before) resolve(performance.now() - since);
    else requestAnimationFrame(look);
  };
  document.querySelector('[aria-label="Add 250 ml of water"]').click();
  look();
})`;

const glass: Line = {
  name: "a tap on the glass until the day shows it",
  unit: "ms",
  limit: 100,
  measure: async ({ openAs }) => {
    const page = await openAs("mia", "/day");
    await page.getByText(AMOUNT).waitFor();
    await page.waitForLoadState("networkidle");
    const app = await page.evaluate<number>(UNTIL_IT_FILLS);
    await page.context().close();
    return { app };
  },
};

export const dayLines: Line[] = [opening, glass];
