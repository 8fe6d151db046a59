import assert from "node:assert/strict";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { journey } from "./app";
import { button, field, press, says } from "./on-page";

// Chromium, without what other browsers lack.

journey("without file storage, logging works, and the data can't move to the device", async (visit) => {
  const { page, open, openAs } = visit;
  // The database's worker opens them, and init scripts don't run there.
  await page.route("**/worker-*.js", async (route) => {
    const response = await route.fetch();
    const refusal = "navigator.storage.getDirectory = () => Promise.reject(new Error('refused'));";
    await route.fulfill({ response, body: `${refusal}${await response.text()}` });
  });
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
  const question = page.waitForEvent("dialog");
  page.reload().catch(() => undefined);
  await (await question).dismiss();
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
