import type { Page } from "playwright-core";
import { journey } from "./app";

const english = { language: "en" } as const;
const tab = (page: Page, name: string) => page.getByRole("tab", { name, exact: true });

/** Chooses a bubble of the round button's menu. */
const choose = async (page: Page, name: string) => {
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByRole("menuitem", { name, exact: true }).click();
  await page.getByRole("menuitem").first().waitFor({ state: "detached" });
};

journey(
  "a client moves through the tabs, and the round button leads to what can be logged",
  async ({ page, openAs }) => {
    await openAs("jonas", "/day");
    for (const [name = "", path = ""] of [
      ["Train", "/train"],
      ["Nutrition", "/nutrition"],
      ["Fitness", "/more"],
      ["Day", "/day"],
    ]) {
      await tab(page, name).click();
      await page.waitForURL(`**${path}`);
    }

    // While the menu is open, a touch on a tab only closes it.
    await page.getByRole("button", { name: "Log", exact: true }).click();
    await page.getByRole("menuitem", { name: "Water" }).waitFor();
    const train = await tab(page, "Train").boundingBox();
    if (train) await page.mouse.click(train.x + train.width / 2, train.y + train.height / 2);
    await page.getByRole("menuitem").first().waitFor({ state: "detached" });
    await page.waitForURL("**/day");

    for (const [name = "", title = ""] of [
      ["Activity", "Activity"],
      ["Water", "Log a drink"],
      ["Weight", "Log weight"],
    ]) {
      await choose(page, name);
      await page.getByRole("heading", { name: title }).first().waitFor();
      await page.getByRole("button", { name: "Close", exact: true }).last().click();
      await page.getByRole("heading", { name: title }).first().waitFor({ state: "hidden" });
    }
    await choose(page, "Message coach");
    await page.waitForURL("**/messages");
  },
  english,
);

journey(
  "the picture's menu leads to the next appointment, and the banner tells of a missing connection",
  async ({ page, openAs }) => {
    await openAs("jonas", "/day");
    await page.getByRole("button", { name: /^Profile & settings/ }).click();
    await page.getByRole("menuitem", { name: /^Next appointment/ }).click();
    await page.getByText(/^With /).waitFor();
    await page.getByRole("button", { name: "Message coach" }).click();
    await page.waitForURL("**/messages");

    await openAs("jonas", "/day");
    await tab(page, "Day").waitFor();
    await page.context().setOffline(true);
    await page.getByText("Offline — changes will sync when you reconnect").first().waitFor();
    await page.context().setOffline(false);
    await page
      .getByText(/^Offline — /)
      .first()
      .waitFor({ state: "hidden" });
  },
  english,
);
