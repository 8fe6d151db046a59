import type { Page } from "playwright-core";
import { type Line, milliseconds } from "../line";
import { LONGEST_FRAME } from "./look";

const LETTERS = "person 4";

const line = (name: string, limit: number, face: string, measure: (page: Page) => Promise<number>): Line => ({
  name: `500 records of a staff table ${name}`,
  unit: "ms",
  limit,
  measure: async ({ open }) => {
    const page = await open("app", `/workbench/data-table?bare=1&staff=1&case=${face}`);
    await page.getByText("Amira Haddad").waitFor();
    await page.waitForTimeout(1500);
    const app = await measure(page);
    await page.context().close();
    return { app };
  },
});

const typedLetter = async (page: Page) => {
  await page.getByPlaceholder("Search people").focus();
  const time = await milliseconds(async () => {
    await page.keyboard.type(LETTERS);
    await page.getByText("Amira Haddad").waitFor({ state: "detached" });
  });
  return time / LETTERS.length;
};

export const staffListLines: Line[] = [
  line("in a page: a letter typed in their search", 50, "page", typedLetter),
  line("in a list: a letter typed in their search", 50, "list", typedLetter),
  line("in a list: the longest frame while they are scrolled", 34, "list", (page) =>
    page.evaluate<number>(LONGEST_FRAME),
  ),
];
