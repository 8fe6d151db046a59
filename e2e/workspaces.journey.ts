import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { journey } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { isStored, USER } from "./storage";

const english = { language: "en" } as const;

const openDrawer = (page: Page) => page.getByRole("button", { name: "Open navigation" }).click();
const inDrawer = (page: Page, name: string) =>
  page.getByRole("dialog").getByRole("button", { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole("heading", { name, exact: true });

/** Goes to a screen as people do. */
async function goTo(page: Page, name: string) {
  await openDrawer(page);
  await inDrawer(page, name).click();
  await inDrawer(page, "Close").waitFor({ state: "detached" });
}

const lookAwayAndBack = (page: Page) =>
  page.evaluate(() => {
    for (const value of ["hidden", "visible"]) {
      Object.defineProperty(document, "visibilityState", { configurable: true, value });
      document.dispatchEvent(new Event("visibilitychange", { bubbles: true }));
    }
  });

const WORKSPACES = {
  sara: {
    home: "/coach/dashboard",
    screens: {
      "My clients": "clients",
      Workouts: "plans",
      "Meal plans": "nutrition",
      Supplements: "supplements",
      Messages: "messages",
      Appointments: "appointments",
      Leads: "leads",
      Payments: "payments",
      Settings: "settings",
    },
  },
  daniel: {
    home: "/company/dashboard",
    screens: { Coaches: "coaches", Clients: "clients", Bills: "bills", Settings: "settings" },
  },
  alex: {
    home: "/superadmin/analytics",
    screens: {
      Context: "context",
      "Privacy & consent": "consent",
      Errors: "errors",
      Feedback: "feedback",
      Settings: "settings",
      "All users": "users",
      Coaches: "coaches",
      Companies: "companies",
      Foods: "foods",
      Recipes: "recipes",
      Supplements: "supplements",
      Exercises: "exercises",
      Programs: "programs",
    },
  },
};

for (const [name, { home, screens }] of Object.entries(WORKSPACES))
  journey(
    `${name} can open every screen of the drawer, and stays there after a reload`,
    async ({ page, openAs, platform }) => {
      await openAs(name, "/");
      await page.waitForURL(platform.origin + home);
      const base = home.replace(/[^/]*$/, "");
      for (const [row, id] of Object.entries(screens)) {
        await goTo(page, row);
        await page.waitForURL(platform.origin + base + id);
        await heading(page, row).waitFor();
      }
      const last = page.url();
      await page.reload();
      await heading(page, Object.keys(screens).at(-1) ?? "").waitFor();
      assert.equal(page.url(), last);
    },
    english,
  );

journey(
  "the payment screens are hidden while payments are switched off, and return when the app regains the focus",
  async ({ page, openAs, platform }) => {
    const switchPayments = (paymentsLive: boolean) =>
      platform.control.putRecord({ table: "platformFlags", row: { id: "platform", paymentsLive } as never });
    await page.addInitScript(MOVABLE_CLOCK);
    await switchPayments(false);
    await openAs("sara", "/coach/payments");
    await openDrawer(page);
    await page.locator("[aria-selected=true]", { hasText: "Dashboard" }).waitFor();
    assert.equal(await inDrawer(page, "Payments").count(), 0);

    await switchPayments(true);
    await page.evaluate("sleepFor(60_000)");
    await lookAwayAndBack(page);
    await inDrawer(page, "Payments").click();
    await heading(page, "Payments").waitFor();
  },
  english,
);

journey(
  "a notification opens its screen, and the drawer doesn't reopen the last chat",
  async ({ page, openAs, platform }) => {
    await openAs("sara", "/coach/dashboard");
    const fromInbox = async (name: string | RegExp) => {
      await page.getByRole("button", { name: /^Profile & settings/ }).click();
      await page.getByRole("menuitem", { name: /^Notifications/ }).click();
      await page.getByText(name).first().click();
    };
    await fromInbox("Appointment moved");
    await heading(page, "Appointments").waitFor();
    await fromInbox(/^Can we move Thursday's session/);
    // The inbox, which holds the same text, is still closing.
    await heading(page, "Jonas Keller").waitFor();
    await page.getByLabel("Back to clients").click();
    await goTo(page, "Leads");
    await goTo(page, "Messages");
    await page.waitForURL(`${platform.origin}/coach/messages`);
  },
  english,
);

const BRAND = "216 48 54";
const accentOf = (page: Page) =>
  page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue("--t-brand").trim());

journey(
  "an owner's workspace has the company's colour until they sign out",
  async ({ page, openAs, signIn }) => {
    await openAs("daniel", "/company/settings");
    await page.waitForFunction(
      (brand) => getComputedStyle(document.documentElement).getPropertyValue("--t-brand").trim() !== brand,
      BRAND,
    );
    await page.getByRole("button", { name: "Sign out" }).click();
    await page.getByTestId("sign-in").waitFor();
    assert.equal(await accentOf(page), BRAND);
    await signIn("sara");
    await openDrawer(page);
    await inDrawer(page, "Leads").waitFor();
    assert.equal(await accentOf(page), BRAND);
  },
  english,
);

journey(
  "a page of the settings opens from its row and by a link, and the back key leads to the list",
  async ({ page, openAs, platform }) => {
    await openAs("sara", "/coach/settings");
    await page.getByRole("button", { name: "Learn Korvane" }).click();
    await page.waitForURL("**/coach/settings?settingsPage=learn");
    await page.reload();
    await page.getByRole("button", { name: /^Message your clients/ }).click();
    await page.getByText("1. Open Messages and choose a client to read the chat and reply.").waitFor();
    await page.getByLabel(/^Open Settings, tap Notifications/).click();
    await page.getByText(/^(\d) \/ \1$/).waitFor();
    await page.keyboard.press("Escape");
    await page.getByText(/^\d \/ \d$/).waitFor({ state: "detached" });
    await page.keyboard.press("Escape");
    await heading(page, "Settings").waitFor();
    await page.waitForURL(`${platform.origin}/coach/settings`);

    await page.getByRole("button", { name: /^Appearance/ }).click();
    await page
      .getByText("Easier on the eyes at night")
      .or(page.getByText("Dark", { exact: true }))
      .first()
      .click();
    await page.getByRole("button", { name: /^Appearance.*Dark/ }).waitFor();
    await page.getByRole("button", { name: /^Language/ }).click();
    await page.getByText("Deutsch").click();
    await heading(page, "Einstellungen").waitFor();
  },
  english,
);

journey(
  "after the session has ended, a workspace redirects to the first page",
  async ({ page, openAs, platform }) => {
    await openAs("alex", "/superadmin/users");
    await page.getByRole("button", { name: "Open navigation" }).waitFor();
    await platform.control.fault({ path: "/users/me", status: 401, body: {} });
    await page.reload();
    await page.getByTestId("sign-in").waitFor();
    assert.equal(page.url(), `${platform.origin}/`);
  },
);

journey(
  "a workspace can be used and signed out of while the server is down",
  async ({ page, openAs, platform }) => {
    await openAs("sara", "/coach/clients");
    await heading(page, "My clients").waitFor();
    await isStored(page, USER);
    await platform.control.fault({ path: "/*", drop: "request" });
    await page.reload();
    await heading(page, "My clients").waitFor();
    await goTo(page, "Settings");
    await page.getByText("Coach · sara@example.com").waitFor();
    await page.getByRole("button", { name: "Sign out" }).click();
    await page.getByTestId("sign-in").waitFor();
  },
  english,
);
