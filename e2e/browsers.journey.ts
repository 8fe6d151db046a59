import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { journey } from "./app";
import { button, field, press, says, tryAgain } from "./on-page";

// Chromium, without what other browsers lack.

/** Runs a script in the database's worker, which opens the files. Init scripts don't run there. */
const inDatabaseWorker = (page: Page, script: string) =>
  page.route("**/worker-*.js", async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: `${script};${await response.text()}` });
  });

const refuseFiles = (page: Page) =>
  inDatabaseWorker(page, "navigator.storage.getDirectory = () => Promise.reject(new Error('refused'))");

/** Reloads the page, and stays after its question. */
async function stayAfterReload(page: Page): Promise<void> {
  const question = page.waitForEvent("dialog");
  page.reload().catch(() => undefined);
  await (await question).dismiss();
}

journey("without file storage, logging works, and the data can't move to the device", async (visit) => {
  const { page, open, openAs } = visit;
  await refuseFiles(page);
  await openAs("mia", "/day");
  await press(page, "Add 250 ml of water");
  await says(page, "Drink logged");
  await open("/more?view=settings");
  await press(page, /^Data storage/);
  await page.getByRole("radio", { name: /This device only/ }).click();
  await press(page, "Download and switch");
  await says(page, /^This browser window can’t keep your data/);

  await open("/day");
  await button(page, "Add 250 ml of water").waitFor();
  await page.context().setOffline(true);
  await press(page, "Add 250 ml of water");
  await says(page, /^Saved offline/);
  await stayAfterReload(page);
});

journey("without file storage, a reload asks first if a workout isn't finished", async ({ page, openAs }) => {
  await refuseFiles(page);
  await openAs("mia", "/train");
  await press(page, "Start workout");
  await page.getByLabel("Mark set 1 as done").click();
  await press(page, "Back");
  await press(page, "Yes, leave");
  await button(page, "Continue").waitFor();
  await stayAfterReload(page);
});

journey("after a reload, the database waits for the files of the previous page", async ({ page, openAs }) => {
  const open = "FileSystemFileHandle.prototype.createSyncAccessHandle";
  await openAs("mia", "/day");
  await button(page, "Add 250 ml of water").waitFor();
  await inDatabaseWorker(
    page,
    `const [open, freeAt] = [${open}, Date.now() + 4000];
    ${open} = function () {
      if (Date.now() < freeAt) throw new DOMException("", "NoModificationAllowedError");
      return open.call(this);
    }`,
  );
  await page.reload();
  await press(page, "Add 250 ml of water");
  await says(page, "Drink logged");
});

journey("a second tab of a client whose data are on the device says which tab to close", async (visit) => {
  const { page, platform, openAs } = visit;
  const people = await platform.control.records("people");
  const mia = { ...Object(people.find(({ id }) => id === "user-mia")), dataStorageMode: "local" };
  await platform.control.putRecord({ table: "people", row: mia });
  await openAs("mia", "/day");
  await button(page, "Add 250 ml of water").waitFor();
  const second = await page.context().newPage();
  for (const tab of ["train", "nutrition", "day"]) {
    await second.goto(`${platform.origin}/${tab}`);
    await says(second, /^Korvane is open in another browser tab/);
  }
  await page.close();
  await tryAgain(second);
  await button(second, "Add 250 ml of water").waitFor();
});

journey(
  "a second tab opens for another account without access to the database, and gets it when the first is closed",
  async ({ page, platform, openAs }) => {
    const { origin } = platform;
    await openAs("jonas", "/day");
    await button(page, "Add 250 ml of water").waitFor();
    const second = await page.context().newPage();
    await second.goto(`${origin}/day`);
    await press(second, "Add 250 ml of water");
    await says(second, /^Korvane is open in another browser tab/);

    // A tab in the background draws nothing, and its menu would never open.
    await page.bringToFront();
    await press(page, "Log");
    await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
    await button(page, "Quick add").first().click();
    await field(page, "Protein").fill("30");
    page.on("dialog", (question) => question.dismiss());
    const signInAs = (username: string) => {
      const data = { username, password: DEMO_PASSWORD };
      return page.request.post(`${origin}/api/auth/sign-in/username`, { headers: { origin }, data });
    };
    await signInAs("mia");
    await second.bringToFront();
    await second.reload();
    await says(second, "Hey, Mia");
    // Otherwise the first tab would log for Mia in Jonas' name.
    await says(page, "Hey, Mia");

    await signInAs("sara");
    await second.goto(origin);
    await says(second, "Hello Sara");

    await signInAs("mia");
    await second.goto(`${origin}/day`);
    await page.goto("about:blank");
    await press(second, "Add 250 ml of water");
    await says(second, "Drink logged");
  },
);

journey("if the browser has no time picker, a time can be typed", async ({ page, openAs }) => {
  await page.addInitScript(() => {
    HTMLInputElement.prototype.showPicker = () => undefined;
  });
  await openAs("sara", "/coach/appointments");
  await press(page, "New appointment");
  await press(page, "Time");
  assert.equal(await page.getByText("09:00 AM").isVisible(), false);
  await page.keyboard.type("0515AM");
  await page.getByText("Session type").click();
  await says(page, "05:15 AM");
});

journey("Escape in a browser's date picker leaves the sheet beneath open", async ({ page, openAs }) => {
  await openAs("sara", "/coach/appointments");
  await press(page, "New appointment");
  await button(page, "Date").waitFor();
  // The picker keeps the `keydown`.
  await page.keyboard.up("Escape");
  await press(page, "In person");
  await page.keyboard.press("Escape");
  await says(page, "Discard what you entered?");
});

journey("if the browser can't share an invite link, the link is copied", async ({ page, openAs }) => {
  await page.addInitScript(() => Object.defineProperty(navigator, "share", { value: undefined }));
  await page.context().grantPermissions(["clipboard-write"]);
  await openAs("sara", "/coach/dashboard");
  await press(page, "Invite link");
  await press(page, "Share");
  await says(page, "Copied");
});

journey("without `scrollend` events, a wheel reports its value", async ({ page, open }) => {
  await page.addInitScript(() => {
    Reflect.deleteProperty(window, "onscrollend");
    window.addEventListener("scrollend", (event) => event.stopImmediatePropagation(), { capture: true });
  });
  await open("/workbench/onboarding-controls?bare=1&case=wheel");
  await page.getByRole("slider", { name: "Weight" }).hover();
  await page.mouse.wheel(0, 500);
  await page.locator("[role=slider]:not([aria-valuetext='75 kg'])").waitFor();
});
