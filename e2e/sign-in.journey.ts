import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { journey } from "./app";
import { loseResponse } from "./lost-response";
import { says } from "./on-page";
import { isStored, USER } from "./storage";
import { until } from "./until";

const submit = (page: Page) => page.getByTestId("sign-in-submit").click();

const HOMES = [
  ["mia", "/day"],
  ["jonas@example.com", "/day"],
  ["sara", "/coach/dashboard"],
  ["SARA@example.com ", "/coach/dashboard"],
  ["daniel", "/company/dashboard"],
  ["alex", "/superadmin/analytics"],
] as const;

for (const [name, home] of HOMES)
  journey(`${name} signs in, gets home, and stays signed in`, async ({ page, platform, open, signIn }) => {
    await open();
    await signIn(name);
    await page.waitForURL(platform.origin + home);
    await page.goBack();
    await page.waitForURL("about:blank");
    await page.goto(platform.origin);
    await page.waitForURL(platform.origin + home);
    assert.equal(await page.getByTestId("sign-in-name").count(), 0);
  });

journey("a failed sign-in shows its reason and keeps the input", async ({ page, platform, open, signIn }) => {
  const { control } = platform;
  const refuse = async (status: number, body: unknown, text: string | RegExp) => {
    const fault = await control.fault({ path: "/auth/sign-in/*", status, body });
    await submit(page);
    await says(page, text);
    await control.clearFaults(fault);
  };
  await open();
  await signIn("mia", "wrong password");
  await says(page, "Invalid username/email or password.");
  await says(page, "Account found");
  await refuse(500, "", /^Could not reach the server/);
  await refuse(403, { code: "ACCOUNT_LOCKED" }, /^This account is locked/);
  await refuse(429, { message: "Too many requests" }, /^Too many attempts/);
  await page.getByTestId("sign-in-name").fill("nobody-of-this-name");
  await says(page, /^No account found/);
  await page.getByTestId("sign-in-name").fill("mia");

  const silence = await control.fault({ path: "/*", drop: "request" });
  await submit(page);
  await says(page, /^Could not reach the server/);
  await control.clearFaults(silence);
  assert.equal(await page.getByTestId("sign-in-password").inputValue(), "wrong password");

  // The password is right, but the user can't be loaded.
  await page.getByTestId("sign-in-password").fill("korvane-demo");
  const unread = await control.fault({ path: "/users/me", status: 500, body: "" });
  await submit(page);
  await says(page, /^Could not reach the server/);
  await control.clearFaults(unread);
  await submit(page);
  await page.waitForURL("**/day");
});

journey("after signing out, the app sends no more requests for the user's data", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/day");
  await page.getByRole("button", { name: "Add 250 ml of water" }).waitFor();
  await page
    .getByRole("button", { name: /^Profile & settings/ })
    .last()
    .click();
  await page.getByRole("menuitem", { name: "Profile & settings" }).click();
  // A first visit copies the plans to the device. Requests just before the sign-out's response are no fault.
  let asked = 0;
  await until(
    async () => {
      const before = asked;
      asked = (await platform.control.requests()).length;
      await page.waitForTimeout(3000);
      return before === asked;
    },
    "The app never comes to rest",
    { seconds: 40 },
  );
  await page.getByText("Log out", { exact: true }).click();
  await page.getByTestId("sign-in").waitFor();
  await page.waitForTimeout(1000);
  const requests = await platform.control.requests();
  const after = requests.slice(requests.findLastIndex(({ path }) => path === "/auth/sign-out"));
  // The app's own log may still go out.
  assert.deepEqual(
    after.map(({ path }) => path).filter((path) => !/^\/(auth|client-logs)/.test(path)),
    [],
  );
});

journey(
  "a signed-in client can start the app while the server is down",
  async ({ page, platform, open, signIn }) => {
    await open();
    await signIn("mia");
    await page.waitForURL("**/day");
    await isStored(page, USER);
    await platform.control.fault({ path: "/*", drop: "request" });
    await open();
    await page.waitForURL("**/day");

    // Signing out works without the server too, and lasts.
    await open("/more?view=settings");
    await page.getByText("Log out", { exact: true }).click();
    await page.getByTestId("sign-in").waitFor();
    await platform.control.clearFaults();
    await open();
    await page.getByTestId("sign-in").waitFor();
  },
);

journey(
  "a change queued before the session ended is sent after the next sign-in",
  async ({ page, platform, open, signIn }) => {
    const { control } = platform;
    const logged = async () => {
      const requests = await control.requests({ method: "POST", path: "/daily-logs" });
      return requests.filter(({ status }) => status === 200 || status === 201);
    };
    await open();
    await signIn("mia");
    await page.waitForURL("**/day");
    await open("/workbench/log-sheet?bare=1");
    await page.getByText("activity", { exact: true }).click();
    await page.getByRole("button", { name: "Hike" }).first().click();
    await page.context().setOffline(true);
    await page.getByText("Save", { exact: true }).click();
    await says(page, /^Saved offline/);

    await control.endSessions("mia");
    await page.context().setOffline(false);
    await open();
    await page.getByTestId("sign-in").waitFor();
    assert.equal((await logged()).length, 0);
    await signIn("mia");
    await page.waitForURL("**/day");
    while ((await logged()).length === 0) await page.waitForTimeout(100);
  },
);

journey("two-factor authentication also asks for a code", async ({ page, platform, open, signIn }) => {
  const code = page.getByTestId("two-factor-code");
  await open();
  await signIn("lea");
  await code.fill("12 3-4");
  await page.getByText("Verify", { exact: true }).click();
  await says(page, "That code is not right. Try again.");
  await code.fill("000000");
  await page.getByText("Verify", { exact: true }).click();
  await says(page, /invalid/i);

  // Going back leaves the page beneath as it was.
  await page.keyboard.press("Escape");
  await page.getByText("Back to sign in", { exact: true }).click();
  assert.equal(await page.getByTestId("sign-in-name").inputValue(), "lea");
  await submit(page);
  await code.fill(await platform.control.twoFactorCode("lea"));
  await code.press("Enter");
  await page.waitForURL(`${platform.origin}/day`);
});

journey("a role that the app doesn't support is sent to the website", async ({ page, open, signIn }) => {
  await open();
  await signIn("kim");
  await says(page, "Open the web workspace");
  await page.getByText("Sign in with a different account").click();
  await page.getByTestId("sign-in").click();
  await page.getByTestId("sign-in-with-email").click();
  assert.equal(await page.getByTestId("sign-in-password").inputValue(), "");
  await open();
  await signIn("kim");
  await says(page, "Open the web workspace");
  await open();
  await says(page, "Open the web workspace");
});

journey("a forgotten password can be reset by a link", async ({ page, platform, open, signIn }) => {
  const { control } = platform;
  await open();
  await page.getByTestId("sign-in").click();
  await page.getByTestId("sign-in-with-email").click();
  await page.getByText("Forgot password?").click();
  await page.getByLabel("Email").fill("mia@example.com");
  const silence = await control.fault({ path: "/*", drop: "request" });
  await page.getByText("Send reset link").click();
  await says(page, /^Could not reach the server/);
  await control.clearFaults(silence);
  await page.getByText("Send reset link").click();
  await says(page, /^If an account exists for mia@example.com/);

  const [link] = await control.resetLinks();
  await page.goto(link?.url ?? "");
  await page.getByTestId("new-password").fill("a new password");
  await page.getByTestId("confirm-password").fill("another one");
  await page.getByText("Save password").click();
  await says(page, "Passwords do not match.");
  await page.getByTestId("confirm-password").fill("a new password");
  // The password is saved, but the response is lost: at the retry the link has been used already.
  await loseResponse(page, "/auth/reset-password");
  await page.getByText("Save password").click();
  await says(page, /^Could not reach the server/);
  await page.getByText("Save password").click();
  await says(page, /your new password may already be saved/);
  await page.getByText("Back to sign in").click();

  await signIn("mia");
  await says(page, "Invalid username/email or password.");
  await page.getByTestId("sign-in-password").fill("a new password");
  await submit(page);
  await page.waitForURL("**/day");
});
