import type { Page } from "playwright-core";
import { type Line, milliseconds, type Place } from "../line";

const MANY = 300;
const LETTERS = "client 29";

/** The coach's home, with as many clients as a busy coach has. */
async function openHome({ platform, openAs }: Place): Promise<Page> {
  for (let number = 1; number <= MANY; number++)
    await platform.control.addUser({
      name: `Client ${number}`,
      email: `client${number}@example.com`,
      password: "unused-here",
      image: "/pictures/blue.png",
      person: { coachId: "user-sara", onboardingCompleted: true },
    });
  const page = await openAs("sara", "/coach/dashboard");
  await page.getByText("Client progress").waitFor();
  await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
  await page.waitForLoadState("networkidle");
  await page.waitForTimeout(1000);
  return page;
}

const line = (name: string, limit: number, measure: (page: Page) => Promise<number>): Line => ({
  name: `a coach with ${MANY} clients: ${name}`,
  unit: "ms",
  limit,
  times: 3,
  measure: async (place) => {
    const page = await openHome(place);
    const app = await measure(page);
    await page.context().close();
    await place.platform.control.reset();
    return { app };
  },
});

/** A string, since it runs in the page. */
const UNTIL_THE_ROWS = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (document.querySelector("[aria-label='Client 1']"))
      requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  document.querySelector("[aria-label='My clients']").click();
  look();
})`;

/** The list of chats, with one thread read before. */
async function openChats(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Open navigation" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Messages", exact: true }).click();
  await page.getByText("Jonas Keller").click();
  await page.getByText(NEWEST).waitFor();
  await page.getByLabel("Back to clients").click();
  await page.getByText("Jonas Keller").waitFor();
  await page.waitForTimeout(1500);
}

const NEWEST = "How was today's workout?";

export const clientLines: Line[] = [
  line("the tap on “My clients” until the first rows", 150, (page) => page.evaluate<number>(UNTIL_THE_ROWS)),
  line("a letter typed in their search", 50, async (page) => {
    await page.getByRole("button", { name: "My clients" }).click();
    await page.getByPlaceholder("Search name or email").focus();
    await page.waitForTimeout(1500);
    const time = await milliseconds(async () => {
      await page.keyboard.type(LETTERS);
      await page.getByRole("button", { name: "Client 1", exact: true }).waitFor({ state: "detached" });
    });
    return time / LETTERS.length;
  }),
  line("a letter typed in the search of their chats", 50, async (page) => {
    await openChats(page);
    await page.getByPlaceholder("Search clients…").focus();
    const time = await milliseconds(async () => {
      await page.keyboard.type(LETTERS);
      await page.getByText("Client 1", { exact: true }).waitFor({ state: "detached" });
    });
    return time / LETTERS.length;
  }),
  line("the tap on a chat until a thread read before stands", 150, async (page) => {
    await openChats(page);
    await page.getByText("Jonas Keller").hover();
    return milliseconds(async () => {
      await page.mouse.down();
      await page.mouse.up();
      // Before that, the newest message is found in the list.
      await page.getByLabel("Back to clients").waitFor();
      await page.getByText(NEWEST).waitFor();
    });
  }),
];
