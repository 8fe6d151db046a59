import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { journey } from "./app";
import { bringIntoView } from "./on-page";
import { atMost } from "./timeouts";

const DAY_AND_TRAIN = [
  "/daily-logs",
  "/nutrition-profile",
  "/plans/active",
  "/workout-logs",
  "/routines",
  "/programs",
  "/musculature/status",
];

const topOf = async (page: Page, heading: string) =>
  (await page.getByRole("heading", { name: heading, exact: true }).boundingBox())?.y;

journey(
  "after a failure of the server, Day and Train load by themselves, without a layout shift",
  async (visit) => {
    const { page, platform, openAs } = visit;
    const { control } = platform;
    const fail = async () => {
      for (const path of DAY_AND_TRAIN) await control.fault({ path, status: 503 });
    };
    await fail();
    await openAs("jonas", "/day");
    await page.getByText("Couldn't load your day.").waitFor();
    const before = await topOf(page, "Today");
    await control.clearFaults();
    await page.getByLabel(/^Nutrition: Calories /).waitFor({ timeout: atMost(40) });
    await page.getByText("Couldn't load your day.").waitFor({ state: "detached" });
    assert.equal(await topOf(page, "Today"), before);

    await fail();
    await page.getByRole("tab", { name: "Train", exact: true }).click();
    await page.getByRole("button", { name: "Start workout" }).waitFor();
    await control.clearFaults();
    await page
      .getByText("Muscle recovery")
      .last()
      .waitFor({ timeout: atMost(40) });
  },
);

journey("the owner's list keeps its scroll position while a client is open", async ({ page, openAs }) => {
  await openAs("daniel", "/company/clients");
  const last = page.getByRole("button", { name: /@example\.com/ }).last();
  await bringIntoView(last);
  const place = async () => (await last.boundingBox())?.y ?? 0;
  const left = await place();
  await last.click();
  await page.getByRole("button", { name: "Back", exact: true }).click();
  await last.waitFor();
  await page.waitForTimeout(500);
  assert.ok(Math.abs((await place()) - left) < 4, `It stood at ${left}, and stands at ${await place()}`);
});
