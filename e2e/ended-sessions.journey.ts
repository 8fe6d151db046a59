import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { Person } from "../dev-platform/people";
import { journey, type Visit } from "./app";
import { says } from "./on-page";
import { isStored, USER } from "./storage";

const PAGE = "<!doctype html><title>Hotel Adler</title><p>Welcome to our network</p>";

/** Simulates a return to the app, which refetches what is on screen. */
const comeBack = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event("visibilitychange", { bubbles: true })));

const onThisDevice = async ({ platform }: Visit, id: string) => {
  const people = await platform.control.records("people");
  const row = people.find((person) => person.id === id);
  const local: Partial<Person> = { dataStorageMode: "local" };
  await platform.control.putRecord({ table: "people", row: { ...Object(row), ...local } });
};

journey("an HTML page instead of a response counts as a lost connection", async (visit) => {
  const { page, platform, open, signIn } = visit;
  const { control } = platform;
  await open();
  const hotel = await control.fault({ path: "/*", status: 200, body: PAGE });
  await signIn("mia");
  await says(page, /^Could not reach the server/);
  await control.clearFaults(hotel);

  // The response to the sign-in already identifies the user, so home doesn't wait for another request.
  const unasked = await control.fault({ path: "/auth/get-session", hold: true });
  await page.getByTestId("sign-in-submit").click();
  await page.waitForURL("**/day");
  await control.clearFaults(unasked);
  await isStored(page, USER);

  for (const status of [200, 401, 403]) {
    const gateway = await control.fault({ path: "/*", status, body: PAGE });
    await open();
    await page.waitForURL("**/day");
    await page.waitForTimeout(1000);
    assert.equal(new URL(page.url()).pathname, "/day");
    await control.clearFaults(gateway);
  }
});

journey("after too many wrong passwords, the form says when to try again", async (visit) => {
  const { page, platform, open, signIn } = visit;
  const lockedUntil = new Date(Date.now() + 290_000).toISOString();
  const body = { code: "ACCOUNT_LOCKED", message: "Locked", lockedUntil };
  await platform.control.fault({ path: "/auth/sign-in/*", status: 403, body });
  await open();
  await signIn("mia");
  await says(page, "Too many wrong attempts. Try again in 5 min.");
});

journey("an ended session signs out with a notice, and clears the user's identity", async (visit) => {
  const { page, platform, open, signIn } = visit;
  await onThisDevice(visit, "user-jonas");
  // Jonas has begun as a guest.
  await open();
  await page.getByText("Get started", { exact: true }).click();
  await page.getByText("Female", { exact: true }).click();
  await page.getByText("Continue", { exact: true }).click();
  await open();
  await signIn("jonas");
  await page.waitForURL("**/day");
  await page.waitForTimeout(1500);

  await platform.control.endSessions("jonas");
  await comeBack(page);
  await says(page, "Your session has ended, so please sign in again.");
  await page.getByTestId("sign-in").waitFor();
  const kept = await page.evaluate(() => JSON.stringify(localStorage));
  assert.doesNotMatch(kept, /onboarding-draft|offlineSession/);

  // Without a connection there is no way back into their home.
  await platform.control.fault({ path: "/*", drop: "request" });
  await open();
  await page.getByTestId("sign-in").waitFor();
});
