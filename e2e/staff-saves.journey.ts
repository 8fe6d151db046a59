import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { button, field, openMenuOf } from "./on-page";

/** The server's response time in milliseconds. */
const SLOW = 800;

const slowDown = ({ platform }: Visit) => platform.control.fault({ path: "/*", delay: SLOW });

/** Presses a button of a form or question; returns what the page shows at the very moment at which that closes. */
async function shownAfter(page: Page, title: string, name: string): Promise<string> {
  const heading = page.getByRole("heading", { name: title });
  await heading.waitFor();
  await button(page, name).last().click();
  await heading.waitFor({ state: "detached" });
  return (await page.locator("body").innerText()).replace(/\s+/g, " ");
}

async function choose(page: Page, row: string, action: string) {
  await openMenuOf(page.getByText(row, { exact: true }));
  await page.getByRole("menuitem", { name: action }).click();
}

journey("on a slow server the list shows a bill as it is stored when its form closes", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/payments");
  await page.getByRole("tab", { name: "Bills" }).click();
  await page.getByText("13", { exact: true }).waitFor();
  await slowDown(visit);

  await button(page, "New bill").click();
  await field(page, "Title").fill("Four sessions in May");
  await field(page, "Amount").fill("149");
  assert.match(await shownAfter(page, "New bill", "Save"), /Four sessions in May.+€149/);
  await page.getByText("Four sessions in May", { exact: true }).click();
  await field(page, "Amount").fill("159");
  assert.match(await shownAfter(page, "Edit bill", "Save"), /Four sessions in May.+€159/);
  await choose(page, "Four sessions in May", "Delete");
  assert.doesNotMatch(await shownAfter(page, "Delete bill?", "Delete"), /Four sessions in May/);
});

journey("a bill can't be edited while it is being saved, but again after a refusal", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", "/coach/payments");
  await page.getByRole("tab", { name: "Bills" }).click();
  await page.getByText("Extra session in the gym").first().click();
  await field(page, "Amount").fill("35");
  const clear = button(page, "Clear");
  const error = "The books are closed";
  const held = await platform.control.fault({ path: "/bills/*", hold: true, status: 409, body: { error } });
  await button(page, "Save").click();
  await page.waitForTimeout(300);
  // Unlike `click`, this doesn't wait until nothing covers the button.
  const place = await clear.boundingBox();
  assert.ok(place);
  await page.touchscreen.tap(place.x + place.width / 2, place.y + place.height / 2);
  await platform.control.clearFaults(held);
  await page.getByText(error).waitFor();
  await clear.click();
  await clear.waitFor({ state: "detached" });
});

journey("on a slow server an appointment can be tapped again once its change is stored", async (visit) => {
  const { page, platform, openAs } = visit;
  const at = (hour: number) => new Date(new Date().setHours(hour, 0, 0, 0)).toISOString();
  for (const [id, hour] of [
    ["first", 5],
    ["second", 6],
  ] as const)
    await platform.control.putRecord({
      table: "appointments",
      row: {
        id,
        coachId: "user-sara",
        clientId: "user-jonas",
        scheduledAt: at(hour),
        status: "pending",
      } as never,
    });
  await openAs("sara", "/coach/appointments");
  const rows = ["05:00 Jonas Keller", "06:00 Jonas Keller"].map((name) => button(page, name));
  await rows[0]?.waitFor();
  await slowDown(visit);
  for (const row of rows) {
    await row.click();
    await page.getByRole("menuitem", { name: "Confirm" }).click();
  }
  // Both changes are in flight, and each row is disabled until its own is stored.
  for (const row of rows) await row.and(page.locator(":disabled")).waitFor();
  for (const row of rows) {
    await row.and(page.locator(":enabled")).waitFor();
    assert.match(await row.innerText(), /Confirmed/);
  }

  await button(page, "New appointment").click();
  await page.getByRole("combobox", { name: "Client" }).click();
  await page.getByRole("menuitem", { name: "Jonas Keller" }).click();
  await button(page, "Time").click();
  await page.locator("input[type=time]").fill("04:00");
  assert.match(await shownAfter(page, "New appointment", "Save appointment"), /04:00/);
});

journey("on a slow server an accepted request is no longer pending", async (visit) => {
  const { page, platform, openAs } = visit;
  const mia = createVisitor(platform);
  await mia.signIn("mia");
  await mia.post("/coaches/user-sara/request", {});
  await openAs("sara", "/coach/leads");
  await page.getByRole("tab", { name: "Pending 2" }).click();
  await slowDown(visit);
  await choose(page, "Mia Berger", "Accept");
  await page.getByRole("tab", { name: "Accepted 2" }).waitFor();
});
