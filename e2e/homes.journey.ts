import { journey } from "./app";

const HOMES = [
  ["mia", "/day", "/coach/clients"],
  ["sara", "/coach/dashboard", "/day"],
  ["daniel", "/company/dashboard", "/coach"],
  ["alex", "/superadmin/analytics", "/more"],
] as const;

for (const [name, home, elsewhere] of HOMES)
  journey(`${name} is led home from a place of somebody else`, async ({ page, openAs, platform }) => {
    await openAs(name, elsewhere);
    await page.waitForURL(platform.origin + home);
    await page.goto(`${platform.origin}/no/such/page`);
    await page.waitForURL(platform.origin + home);
  });

journey("old addresses lead to where their page is now", async ({ page, openAs, platform }) => {
  await openAs("mia", "/progress?section=photos");
  await page.waitForURL(`${platform.origin}/more?section=photos`);
});
