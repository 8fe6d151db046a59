import assert from "node:assert/strict";
import type { Person } from "../dev-platform/people";
import { journey, newPhone } from "./app";

const HOMES = [
  ["mia", "/day", "/coach/clients"],
  ["sara", "/coach/dashboard", "/day"],
  ["daniel", "/company/dashboard", "/superadmin/users"],
  ["alex", "/superadmin/analytics", "/more"],
] as const;

for (const [name, home, elsewhere] of HOMES)
  journey(`${name} is redirected home from another role's pages`, async ({ page, openAs, platform }) => {
    await openAs(name, elsewhere);
    await page.waitForURL(platform.origin + home);
    await page.goto(`${platform.origin}/no/such/page`);
    await page.waitForURL(platform.origin + home);
  });

journey("an owner has two workspaces, other coaches one", async ({ page, openAs, platform }) => {
  await openAs("daniel", "/coach/clients");
  await page.getByRole("button", { name: "Open navigation" }).waitFor();
  assert.equal(new URL(page.url()).pathname, "/coach/clients");
  await openAs("sara", "/company/clients");
  await page.waitForURL(`${platform.origin}/coach/dashboard`);
});

journey("without a valid session, the tabs redirect to the first page", async (visit) => {
  const { page, platform, open, openAs } = visit;
  await open("/train");
  await page.getByTestId("sign-in").waitFor();
  await openAs("jonas", "/train");
  await page.getByRole("tab", { name: "Train" }).waitFor();
  await platform.control.fault({ path: "/users/me", status: 403 });
  await page.reload();
  await page.getByTestId("sign-in").waitFor();
});

journey("an old address redirects to its page's new one", async ({ page, openAs, platform }) => {
  await openAs("mia", "/progress?section=photos");
  await page.waitForURL(`${platform.origin}/more?section=photos`);
});

journey(
  "a client in device-only mode can start the app without server and cache, and sees for how many days",
  async ({ page, platform, openAs }) => {
    const { control } = platform;
    const mia = (await control.records("people")).find(({ id }) => id === "user-mia");
    assert.ok(mia);
    const onPhone: Partial<Person> = { dataStorageMode: "local" };
    await control.putRecord({ table: "people", row: { ...mia, ...onPhone } });
    await openAs("mia", "/day");
    await page.waitForFunction(() => localStorage.getItem("korvane.offlineSession"));

    // Copies cookies and `localStorage`, but no database.
    const storageState = await page.context().storageState();
    const browser = page.context().browser();
    assert.ok(browser);
    const emptied = await newPhone(browser, { storageState });
    await control.fault({ path: "/*", drop: "request" });
    const later = await emptied.newPage();
    await later.goto(platform.origin);
    await later.waitForURL("**/day");
    await later.getByText("Offline for 7 more days before you'll need to reconnect").waitFor();
  },
  { language: "en" },
);

journey("the gallery's address redirects to the first page", async ({ page, open, platform }) => {
  await open("/gallery/composites");
  await page.getByTestId("sign-in").waitFor();
  assert.equal(page.url(), `${platform.origin}/`);
});
