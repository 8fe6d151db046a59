import type { Page } from "playwright-core";
import type { Line, Place } from "../line";

async function timeOf(page: Page, job: string): Promise<number> {
  await page.getByRole("button", { name: job, exact: true }).click();
  const result = page.getByText(`${job} took `);
  await result.waitFor({ timeout: 120_000 });
  return Number((await result.textContent())?.split(" took ")[1]);
}

async function filledPage({ open }: Place): Promise<Page> {
  const page = await open("app", "/workbench/device-store");
  await timeOf(page, "fill");
  return page;
}

let filled: Promise<Page> | undefined;

const line = (job: string, limit: number): Line => ({
  name: `${job}, with years of data on the phone`,
  unit: "ms",
  limit,
  times: 9,
  measure: async (place) => {
    filled ??= filledPage(place);
    return { app: await timeOf(await filled, job) };
  },
});

export const deviceStore = [line("open a day", 300), line("change a set", 100), line("move a row", 300)];
