import type { Page } from "playwright-core";
import { createVisitor } from "../../../dev-platform/visitor";
import { type Line, milliseconds, type Place } from "../line";

/** A client with a thread of a thousand messages, before the list of conversations. */
async function beforeLongThread({ openAs, platform }: Place) {
  const gym = createVisitor(platform);
  await gym.signIn("daniel");
  await gym.post("/messages", { recipientId: "user-tom", scope: "company" });
  const page = await openAs("tom", "/messages");
  const row = page.getByText("Daniel Roth");
  await row.waitFor();
  await page.waitForLoadState("networkidle");
  await row.hover();
  return page;
}

async function openThread(page: Page): Promise<void> {
  await page.mouse.down();
  await page.mouse.up();
  // Before that, the newest message is found in the list.
  await page.getByLabel("Conversation actions").waitFor();
  await page.getByText("No rush.").last().waitFor();
}

export const chatLines: Line[] = [
  {
    name: "opening a thread of 1,000 messages until the newest show",
    unit: "ms",
    limit: 300,
    measure: async (place) => {
      const page = await beforeLongThread(place);
      const app = await milliseconds(() => openThread(page));
      await page.context().close();
      return { app };
    },
  },
  {
    name: "a letter typed under a thread of 1,000 messages",
    unit: "ms",
    limit: 50,
    measure: async (place) => {
      const text = "Slept well, squats went up";
      const page = await beforeLongThread(place);
      await openThread(page);
      const field = page.getByRole("textbox");
      await field.click();
      const app = await milliseconds(async () => {
        await page.keyboard.type(text);
        await page.waitForFunction((all) => document.querySelector("textarea")?.value === all, text);
      });
      await page.context().close();
      return { app: app / text.length };
    },
  },
];
