import { journey } from "./app";

const HOMES = [
  ["mia", "/day"],
  ["jonas@example.com", "/day"],
  ["sara", "/coach/dashboard"],
  ["sara@example.com", "/coach/dashboard"],
  ["daniel", "/company/dashboard"],
  ["alex", "/superadmin/analytics"],
];

for (const [name = "", home = ""] of HOMES)
  journey(`${name} signs in and is at home`, async ({ page, open, signIn }) => {
    await open();
    await signIn(name);
    await page.waitForURL(`**${home}`);
  });
