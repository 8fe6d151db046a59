import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { button } from "./on-page";

const comeBack = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event("visibilitychange", { bubbles: true })));

journey("parts of the dashboard that can't be loaded show errors beside the others", async (visit) => {
  const { page, platform, openAs } = visit;
  for (const path of ["/company/dashboard/stats", "/payments/connect"])
    await platform.control.fault({ path, status: 503 });
  await openAs("daniel", "/company/dashboard");
  await page.getByRole("heading", { name: "Northlight Training" }).waitFor();
  await button(page, "Clients 18 — new this month").waitFor();
  await button(page, "Appointments this week — Try again").waitFor();
  await page.getByText("Couldn't load your payouts.").waitFor();
  for (const claim of ["No records", "Setup needed"]) assert.equal(await page.getByText(claim).count(), 0);

  await platform.control.clearFaults();
  await button(page, "Appointments this week — Try again").click();
  await page.getByText("3 clients · 0 This week").waitFor();
  assert.equal(await page.getByText(/ clients? · /).count(), 5);
  await button(page, "Coaches 8").click();
  await page.getByText("8 coaches in your company").waitFor();
});

journey("an owner sets the payouts up in the browser, and comes back to see them ready", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("daniel", "/company/dashboard");
  await page.getByText("Choose a country before setting up payouts.").waitFor();
  assert.ok(await button(page, "Set up payouts").isDisabled());
  const choose = async (country: string) => {
    await page.getByRole("combobox", { name: "Company / coach country" }).click();
    await page.getByRole("menuitem", { name: country }).click();
  };
  await platform.control.fault({ method: "POST", path: "/payments/connect", drop: "request" });
  await choose("Switzerland");
  await page
    .getByText(/offline|connection/i)
    .first()
    .waitFor();
  await page.getByText("Set your country to lock currency").waitFor();
  await platform.control.clearFaults();
  await choose("Switzerland");
  await page.getByText("Location saved — currency updated").waitFor();
  await page.getByText("CHF", { exact: true }).waitFor();

  const opened = page.waitForEvent("popup");
  await button(page, "Set up payouts").click();
  const provider = await opened;
  await provider.getByRole("button", { name: "Finish the setup" }).click();
  await provider.getByText("Everything is set up.").waitFor();
  await page.getByText("Setup needed").waitFor();
  await provider.close();
  await comeBack(page);
  await page.getByText("Payouts ready").waitFor();
  await button(page, "Open Stripe Express").waitFor();
});

journey("with payments switched off the dashboard shows no payouts", async ({ page, platform, openAs }) => {
  const row = { id: "platform", paymentsLive: false };
  await platform.control.putRecord({ table: "platformFlags", row });
  await openAs("daniel", "/company/bills");
  await page.getByText("Sara Lindt").waitFor();
  assert.equal(await page.getByText("Money & payouts").count(), 0);
});

journey("a workspace opens although it can't be loaded whether payments are switched on", async (visit) => {
  const { page, platform, openAs } = visit;
  await platform.control.fault({ path: "/platform/flags", status: 503 });
  await openAs("daniel", "/company/dashboard");
  await page.getByText("Sara Lindt").waitFor();
  assert.equal(await page.getByText("Money & payouts").count(), 0);
});

journey("the notification of a reported payment opens the company's bills", async (visit) => {
  const { page, platform, openAs } = visit;
  const [daniel, clara] = [createVisitor(platform), createVisitor(platform)];
  await daniel.signIn("daniel");
  await clara.signIn("clara@example.com");
  const bill = { title: "Gym in May", amount: 40, clientId: "client-clara" };
  const { id } = (await daniel.post("/bills", bill)).body.data;
  await clara.post(`/bills/${id}/report-paid`, {});
  await openAs("daniel", "/company/coaches");
  await page.getByRole("button", { name: /^Profile & settings/ }).click();
  await page.getByRole("menuitem", { name: /^Notifications/ }).click();
  await page.getByText("A client says that a bill is paid").click();
  await page.waitForURL("**/company/payments");
  await page.getByRole("heading", { name: "Bills" }).waitFor();
  await page.getByText("Client says paid").waitFor();
});
