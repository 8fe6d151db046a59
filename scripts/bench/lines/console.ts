import type { Page } from "playwright-core";
import { type Line, milliseconds, type Place } from "../line";
import { LONGEST_FRAME } from "./look";

const IN_EACH_QUEUE = 200;
const TYPED = "Name what lies on the plate";

const line = (
  name: string,
  limit: number,
  path: string,
  measure: (page: Page) => Promise<number>,
  prepare?: (place: Place) => Promise<void>,
): Line => ({
  name: `the superadmin's ${name}`,
  unit: "ms",
  limit,
  times: 3,
  measure: async (place) => {
    await prepare?.(place);
    const page = await place.openAs("alex", path);
    await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
    await page.waitForLoadState("networkidle");
    await page.waitForTimeout(2000);
    const app = await measure(page);
    await page.context().close();
    await place.platform.control.reset();
    return { app };
  },
});

/** Together with the demo's foods, more than one page of the list. */
async function fillLibrary({ platform }: Place): Promise<void> {
  for (let number = 1; number <= 100; number++)
    await platform.control.putRecord({
      table: "foods",
      row: { id: `food-${number}`, name: `Food ${number}`, category: "meals", status: "approved" } as never,
    });
}

async function fillQueues({ platform }: Place): Promise<void> {
  for (let number = 1; number <= IN_EACH_QUEUE; number++) {
    const name = `Food ${number}`;
    const id = `food-${number}`;
    await platform.control.putRecord({
      table: "foodEstimates",
      row: { id, name, category: "meals", status: "pending", createdAt: "2026-01-01T10:00:00.000Z" } as never,
    });
    await platform.control.putRecord({
      table: "foods",
      row: { id, name, category: "meals", status: "approved", reviewStatus: "flagged_for_review" } as never,
    });
  }
}

const typing = async (page: Page, label: string) => {
  const field = page.getByLabel(label, { exact: true });
  await field.fill("");
  await field.focus();
  const time = await milliseconds(async () => {
    await page.keyboard.type(TYPED);
    await page.waitForFunction(
      (text) =>
        [...document.querySelectorAll("input, textarea")].some(
          (one) => (one as HTMLInputElement).value === text,
        ),
      TYPED,
    );
  });
  return time / TYPED.length;
};

export const consoleLines: Line[] = [
  line(
    "500 foods: a letter typed in their search",
    50,
    "/superadmin/foods",
    (page) => typing(page, "Search foods by name…"),
    fillLibrary,
  ),
  line(
    "500 foods: the longest frame while they are scrolled",
    34,
    "/superadmin/foods",
    (page) => page.evaluate<number>(LONGEST_FRAME),
    fillLibrary,
  ),
  line(
    `prompts over two queues of ${IN_EACH_QUEUE}: a letter typed in one`,
    50,
    "/superadmin/context",
    (page) => typing(page, "Identify prompt template"),
    fillQueues,
  ),
];
