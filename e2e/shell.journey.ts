import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { DailyLogUpsert } from "@/domain/day/records";
import { journey } from "./app";
import { until } from "./until";

const english = { language: "en" } as const;
const tab = (page: Page, name: string) => page.getByRole("tab", { name, exact: true });

/** Chooses a bubble of the round button's menu. */
const choose = async (page: Page, name: string) => {
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByRole("menuitem", { name, exact: true }).click();
  await page.getByRole("menuitem").first().waitFor({ state: "detached" });
};

journey(
  "each tab can be opened, and the round button's menu opens each log dialog",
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
    await page.goBack();
    await page.waitForURL("**/day");
  },
  english,
);

journey(
  "the profile menu opens the next appointment, and a banner shows while the phone is offline",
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

journey(
  "an inbox left open on a tab is closed when the tab is opened again",
  async ({ page, openAs }) => {
    await openAs("jonas", "/day");
    await tab(page, "Train").click();
    await page.waitForURL("**/train");
    await page
      .getByRole("button", { name: /^Profile & settings/ })
      .last()
      .click();
    await page.getByRole("menuitem", { name: /^Notifications/ }).click();
    const inbox = page.getByRole("heading", { name: "Notifications" });
    await inbox.waitFor();
    // Back would only close the inbox. On a phone a link can lead away from it; the router hears of one by this event.
    await page.evaluate(() => {
      history.replaceState(null, "", "/day");
      dispatchEvent(new PopStateEvent("popstate"));
    });
    await page.waitForURL("**/day");
    await inbox.waitFor({ state: "hidden" });
    await tab(page, "Train").click();
    await page.getByRole("heading", { name: "Training" }).waitFor();
    await page.waitForTimeout(500);
    assert.equal(await inbox.isVisible(), false);
  },
  english,
);

journey(
  "an app left open overnight shows the new day, also after the phone has slept",
  async ({ page, openAs }) => {
    const evening = new Date();
    evening.setHours(23, 58, 0, 0);
    const shows = async (hoursLater: number, water: string) => {
      const day = new Date(evening.getTime() + hoursLater * 3_600_000);
      await page.getByText(day.toLocaleDateString("en", { weekday: "long" })).waitFor();
      await page.getByText(`${water} / 2.5 L`, { exact: true }).waitFor();
    };
    await page.clock.install({ time: evening });
    await openAs("mia", "/day");
    await shows(0, "0.95");

    await page.clock.fastForward("03:00");
    await shows(1, "0");
    await page.getByRole("button", { name: "Add 250 ml of water" }).click();
    await shows(1, "0.25");

    // No timer runs while it sleeps.
    await page.clock.setSystemTime(evening.getTime() + 36 * 3_600_000);
    await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
    await shows(36, "0");
  },
  english,
);

journey(
  "after a change of time zone the page reloads, but neither offline nor while a sheet is open",
  async ({ page, openAs }) => {
    const computer = await page.context().newCDPSession(page);
    const landIn = async (timezoneId: string) => {
      await computer.send("Emulation.setTimezoneOverride", { timezoneId });
      await page.evaluate('window.dispatchEvent(new Event("focus"))');
    };
    const hours = async () => {
      const card = page.getByRole("button", { name: /^Next appointment/ }).first();
      const [, hour = ""] = /(\d+):\d\d/.exec((await card.getAttribute("aria-label")) ?? "") ?? [];
      return Number(hour);
    };
    const isStillThere = () => page.evaluate("window.wasHere === true");
    await computer.send("Emulation.setTimezoneOverride", { timezoneId: "Europe/London" });
    await openAs("jonas", "/day");
    await page
      .getByRole("button", { name: /^Next appointment/ })
      .first()
      .waitFor();
    const inLondon = await hours();
    await page.evaluate("window.wasHere = true");

    await page.context().setOffline(true);
    await landIn("Europe/Berlin");
    await page.waitForTimeout(1500);
    assert.equal(await isStillThere(), true);

    await page.context().setOffline(false);
    await choose(page, "Weight");
    await landIn("Europe/Berlin");
    await page.waitForTimeout(1500);
    assert.equal(await isStillThere(), true);
    await page.getByRole("button", { name: "Close", exact: true }).last().click();
    await until(async () => !(await isStillThere().catch(() => true)), "The page never loaded anew");
    await until(
      async () => (await hours()) === (inLondon % 12) + 1,
      "The appointment stands at its old hour",
    );
  },
  english,
);

journey(
  "drinks logged offline stay queued while another account is signed in, and arrive once and in order",
  async ({ page, platform, open, signIn }) => {
    const arrived = async () =>
      (await platform.control.requests({ method: "POST", path: "/daily-logs" })).map(({ body }) =>
        String((body as DailyLogUpsert).drinkLog?.loggedAt),
      );
    const waits = page.getByText(/waiting to sync|pending sync/);
    await open();
    await signIn("jonas");
    await page.getByRole("button", { name: "Add 250 ml of water" }).waitFor();
    await page.context().setOffline(true);
    const glass = page.getByRole("button", { name: "Add 250 ml of water" });
    await glass.click();
    await glass.click();
    await page.getByText("Offline — 2 change(s) waiting to sync").waitFor();
    // Stays open: the sheet must not cover the next user's tabs.
    await choose(page, "Activity");
    await platform.control.endSessions("jonas");
    await page.context().setOffline(false);

    await signIn("mia");
    await page.getByRole("button", { name: "Add 250 ml of water" }).waitFor();
    await tab(page, "Fitness").click();
    await page.waitForTimeout(500);
    assert.equal(await waits.count(), 0);
    await page.context().setOffline(true);
    await page
      .getByRole("button", { name: /^Profile & settings/ })
      .last()
      .click();
    await page.getByRole("menuitem", { name: "Profile & settings" }).click();
    await page.getByText("Log out", { exact: true }).click();
    await page.getByTestId("sign-in").waitFor();
    await page.context().setOffline(false);
    assert.deepEqual(await arrived(), []);

    await signIn("jonas");
    await page.getByText("Synced 2 offline change(s)").waitFor();
    const times = await arrived();
    assert.equal(times.length, 2);
    assert.deepEqual(times, times.toSorted());
    assert.equal(await waits.count(), 0);
  },
  english,
);

journey("after a start on another tab, the browser's Back leads to the first one", async (visit) => {
  const { page, openAs } = visit;
  await openAs("jonas", "/train");
  // Browsers ignore the app's history entries until the page is touched.
  await page.getByRole("heading", { name: "Muscle recovery" }).click();
  await page.goBack();
  await page.waitForURL("**/day");
});
