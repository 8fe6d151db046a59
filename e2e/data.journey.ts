import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { journey, newPhone } from "./app";
import { atMost } from "./timeouts";

const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).click();
const place = (page: Page, name: RegExp) => page.getByRole("radio", { name });

async function openDataStorage(page: Page): Promise<void> {
  await press(page, /^Data storage/);
  await place(page, /This device only/).waitFor();
}

async function moveToThePhone(page: Page): Promise<void> {
  await openDataStorage(page);
  await place(page, /This device only/).click();
  await press(page, "Download and switch");
}

async function giveThePassphrase(page: Page, action: string, passphrase: string): Promise<void> {
  await press(page, action);
  await page.getByLabel("Passphrase").fill(passphrase);
  await press(page, "Confirm");
}

/** Another phone, on which the same client has signed in. */
async function emptyPhone(page: Page): Promise<Page> {
  const cookies = await page.context().cookies();
  const browser = page.context().browser();
  assert.ok(browser);
  const context = await newPhone(browser, { locale: "en-US", storageState: { cookies, origins: [] } });
  const empty = await context.newPage();
  empty.setDefaultTimeout(atMost(40));
  return empty;
}

/** What the Day tab says of today's drinks. */
const water = (page: Page, said: RegExp | string) => page.getByRole("button", { name: said });

journey(
  "a client moves their data to the phone, backs them up, and restores them on an empty phone",
  async ({ page, platform, openAs }) => {
    // Each record goes to the device's database, which may take seconds on a busy machine.
    page.setDefaultTimeout(atMost(40));
    await openAs("mia", "/more?view=settings");
    await moveToThePhone(page);
    await page.getByText("Your data is on this device now.").first().waitFor();
    await giveThePassphrase(page, "Back up to server", "correct horse");
    await page.getByText("Encrypted backup saved to the server.").waitFor();
    await page.goto(`${platform.origin}/day`);
    const drunk = await water(page, /^Hydration: \d/).getAttribute("aria-label");

    const empty = await emptyPhone(page);
    await empty.goto(`${platform.origin}/day`);
    await water(empty, "Hydration: Tap to add").waitFor();
    await press(empty, /^Profile & settings/);
    await empty.getByRole("menuitem", { name: "Profile & settings" }).click();
    await openDataStorage(empty);
    await giveThePassphrase(empty, "Restore from server", "wrong horse");
    await empty.getByText(/Could not restore/).waitFor();
    await giveThePassphrase(empty, "Restore from server", "correct horse");
    await empty.getByText(/^Restored \d+ programs, [1-9]\d* days/).waitFor();
    await empty.getByRole("button", { name: "Close" }).last().click();
    await empty.getByRole("tab", { name: "Day" }).click();
    await water(empty, drunk ?? "").waitFor();
  },
  { language: "en" },
);

journey(
  "an interrupted move is reported, and resumes when the app is opened again",
  async ({ page, platform, openAs }) => {
    page.setDefaultTimeout(atMost(40));
    const { control } = platform;
    await openAs("mia", "/more?view=settings");
    await control.fault({ path: "/users/me/storage-mode", drop: "response" });
    await moveToThePhone(page);
    await page.getByText(/The move isn't finished yet/).waitFor();
    assert.ok(await place(page, /Cloud/).isDisabled());

    await control.clearFaults();
    await page.reload();
    await page.getByText("Your data is on this device now.").waitFor();
    await openDataStorage(page);
    await place(page, /Cloud/).click();
    await press(page, "Upload and switch");
    await page.getByText("Your data is on the server now.").waitFor();
    const days = (await control.records("days")).filter((day) => Object(day).userId === "user-mia");
    assert.ok(days.length > 50);
  },
  { language: "en" },
);

journey(
  "a client who gets a coach chooses what the coach may read",
  async ({ page, platform, openAs }) => {
    page.setDefaultTimeout(atMost(40));
    const { control } = platform;
    await openAs("mia", "/more?view=settings");
    await moveToThePhone(page);
    await page.getByText("Your data is on this device now.").waitFor();
    const [mia] = (await control.records("people")).filter(({ id }) => id === "user-mia");
    await control.putRecord({ table: "people", row: { ...Object(mia), coachId: "user-sara" } });

    await page.reload();
    await page.getByText("Move your data to the server").waitFor();
    await page.getByRole("checkbox", { name: "Food and daily logs" }).click();
    await press(page, "Move 3 of 4");
    await page.getByRole("tab", { name: "Day" }).click();
    await water(page, "Hydration: Tap to add").waitFor();
    const eaten = (await control.records("days")).filter(
      (day) => Object(day).userId === "user-mia" && Object(day).mealLogs.length > 0,
    );
    assert.deepEqual(eaten, []);
  },
  { language: "en" },
);

journey(
  "a phone offers to move its data after another phone has moved the account to the server",
  async ({ page, platform, openAs }) => {
    page.setDefaultTimeout(atMost(40));
    await openAs("mia", "/more?view=settings");
    await moveToThePhone(page);
    await page.getByText("Your data is on this device now.").waitFor();
    const days = async () =>
      (await platform.control.records("days")).filter((day) => Object(day).userId === "user-mia").length;
    const before = await days();
    const other = await emptyPhone(page);
    await other.goto(`${platform.origin}/day`);
    await other.getByText(/^Your data is on another device/).waitFor();
    await press(other, "Add 250 ml of water");
    await water(other, "Hydration: 0.25 L").waitFor();
    await press(other, "Open data storage");
    await place(other, /Cloud/).click();
    await press(other, "Upload and switch");
    await other.getByText("Your data is on the server now.").waitFor();
    assert.equal(await days(), before);

    await page.reload();
    await page.getByText(/on another phone/).waitFor();
    await press(page, "Move everything");
    await page.getByText("Your data is on the server now.").waitFor();
    await page.getByRole("tab", { name: "Day" }).click();
    await water(page, /^Hydration: \d/).waitFor();
  },
  { language: "en" },
);

journey(
  "a new phone shows the data once the old one has moved them to the server",
  async ({ page, platform, openAs }) => {
    page.setDefaultTimeout(atMost(40));
    await openAs("mia", "/more?view=settings");
    await moveToThePhone(page);
    await page.getByText("Your data is on this device now.").first().waitFor();
    const fresh = await emptyPhone(page);
    await fresh.goto(`${platform.origin}/day`);
    await fresh.getByText(/^Your data is on another device/).waitFor();

    await place(page, /Cloud/).click();
    await press(page, "Upload and switch");
    await page.getByText("Your data is on the server now.").waitFor();
    await fresh.reload();
    await water(fresh, /^Hydration: \d/).waitFor();
    await fresh.getByText(/^Your data is on another device/).waitFor({ state: "detached" });
  },
  { language: "en" },
);

journey(
  "clearing all offline data while the server is down signs nobody out",
  async ({ page, platform, openAs }) => {
    await openAs("mia", "/day");
    await water(page, /^Hydration: \d/).waitFor();
    await page.goto(`${platform.origin}/more?view=settings`);
    await press(page, /^Offline data/);
    await page.getByText("App data cache").waitFor();
    await platform.control.fault({ path: "/*", drop: "request" });
    await press(page, "Clear all offline data");
    await page.getByRole("alert").getByRole("button", { name: "Clear all offline data" }).click();
    await page.getByText("Offline cache cleared").waitFor();
    await page.reload();
    await page.getByText("Mia Berger").waitFor();
  },
  { language: "en" },
);
