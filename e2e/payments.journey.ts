import assert from "node:assert/strict";
import { readFile } from "node:fs/promises";
import type { Page } from "playwright-core";
import type { Bill } from "../dev-platform/resources/bills";
import type { SessionPackage } from "../dev-platform/resources/coach-money";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { loseResponse } from "./lost-response";
import { button, openMenuOf } from "./on-page";

async function openBills({ page, openAs }: Visit) {
  await openAs("sara", "/coach/payments");
  await page.getByRole("tab", { name: "Bills" }).click();
}

async function choose(page: Page, row: string, action: string) {
  await openMenuOf(page.getByText(row, { exact: true }));
  await page.getByRole("menuitem", { name: action }).click();
}

journey("a bill is sent, paid and refunded once, although responses get lost", async (visit) => {
  const { page, platform } = visit;
  const { control } = platform;
  const bill = async () => {
    const bills = (await control.records("bills")) as Bill[];
    const found = bills.filter(({ title }) => title === "Four sessions in May");
    assert.equal(found.length, 1);
    return found[0] as Bill;
  };

  await openBills(visit);
  await button(page, "New bill").click();
  const save = button(page, "Save");
  await page.getByLabel("Title").fill("Four sessions in May");
  await page.getByLabel("Amount").fill("1,500");
  assert.ok(await save.isDisabled());
  await page.getByLabel("Amount").fill("149,5");
  await page.getByLabel("Client email").fill("jonas@");
  await page.getByText("Please enter a valid email address.").waitFor();
  assert.ok(await save.isDisabled());
  await page.getByLabel("Client email").fill("jonas@example.com");
  await loseResponse(page, "/bills");
  await save.click();
  await save.waitFor({ state: "detached" });
  await page.getByText("Four sessions in May").waitFor();
  const { id, amount } = await bill();
  assert.equal(amount, 149.5);

  const jonas = createVisitor(platform);
  await jonas.signIn("jonas");
  await jonas.post(`/bills/${id}/report-paid`, {});
  await openBills(visit);
  await page.getByPlaceholder("Search…").fill("four sessions");
  await page.getByText("Client says paid").waitFor();
  await choose(page, "Four sessions in May", "Mark paid");
  await page.getByText("Paid", { exact: true }).nth(1).waitFor();

  const refund = async (answer: string) => {
    await choose(page, "Four sessions in May", "Refund to client");
    await page.getByText(/Jonas Keller.+ gets .+€149.50.+ back for .+Four sessions in May/).waitFor();
    await button(page, answer).click();
  };
  await refund("Cancel");
  await button(page, "Cancel").waitFor({ state: "detached" });
  await loseResponse(page, `/bills/${id}`);
  await refund("Refund");
  await page.getByText("Refund sent to the paying client").waitFor();
  await page.getByText("Refunded", { exact: true }).waitFor();
  await page.getByText("Four sessions in May", { exact: true }).click({ button: "right" });
  await page.getByRole("menuitem", { name: "Delete" }).waitFor();
  assert.equal(await page.getByRole("menuitem").count(), 2);
  const steps = await control.requests({ method: "POST", path: `/bills/${id}` });
  assert.deepEqual(
    steps.map(({ body }) => body),
    [{ mode: "mark_paid" }, { mode: "refund" }],
  );
  assert.equal((await bill()).status, "refunded");
});

async function exported(page: Page): Promise<string> {
  const [file] = await Promise.all([page.waitForEvent("download"), button(page, "Export CSV").click()]);
  assert.equal(file.suggestedFilename(), "korvane-bills.csv");
  return readFile(await file.path(), "utf8");
}

journey("exported bills can be imported again", async (visit) => {
  const { page } = visit;
  await openBills(visit);
  const csv = await exported(page);
  await button(page, "Import").click();
  const text = page.getByRole("textbox", { name: "Import" });
  await text.fill("title,price\nMay,5");
  await button(page, "Import").last().click();
  await page.getByText("CSV must include title and amount columns").waitFor();
  await text.fill(csv);
  await button(page, "Import").last().click();
  await page.getByText("Bills imported").waitFor();
  await page.getByText("26", { exact: true }).waitFor();

  // The imported bills differ only in their numbers, since each of the old ones is taken.
  const rowsOf = (file: string) =>
    file
      .split("\n")
      .slice(1, -1)
      .map((row) => row.slice(row.indexOf(",")))
      .sort();
  const once = rowsOf(csv);
  assert.equal(once.length, 13);
  assert.deepEqual(rowsOf(await exported(page)), [...once, ...once].sort());
});

journey("payments that can't be loaded show no zeros, and can't be overwritten", async (visit) => {
  const { page, platform, openAs } = visit;
  for (const path of ["/coach/*", "/bills"])
    await platform.control.fault({ method: "GET", path, status: 500, body: {} });
  await openAs("sara", "/coach/payments");
  await page.getByText("Could not load packages").waitFor();
  await page.getByText("Could not load your revenue").waitFor();
  await page.getByRole("tab", { name: "Bills" }).click();
  await page.getByText("Could not load your bank details").waitFor();
  await page.getByText("Couldn't load your bills.").waitFor();
  for (const name of ["Export CSV", "New bill"]) assert.ok(await button(page, name).isDisabled(), name);
  for (const claim of ["€0", "€0.00", "No bills yet", "Not added yet", "Add bank details"])
    assert.equal(await page.getByText(claim).count(), 0, claim);

  await platform.control.clearFaults();
  // One "Try again" refetches all failed queries in view.
  await button(page, "Try again").first().click();
  await page.getByText("€750.00").waitFor();
  await button(page, "Edit bank details").click();
  const iban = page.getByLabel("IBAN", { exact: true });
  await iban.fill("DE02 1203 0000 0000 2020 15");
  await button(page, "Save").click();
  await page.getByText("This IBAN is not valid. Check the numbers.").waitFor();
  await iban.fill("de89 3704 0044 0532 0130 00");
  await button(page, "Save").click();
  await page.getByText("DE89 3704 0044 0532 0130 00").waitFor();
});

journey("editing a package's price keeps its other fields", async ({ page, platform, openAs }) => {
  const firstPackage = async () => (await platform.control.records("coachPackages"))[0] as SessionPackage;
  const before = await firstPackage();
  await openAs("sara", "/coach/payments");
  await page.getByText(before.name, { exact: true }).click();
  await page.getByLabel("Price").fill("333,5");
  await button(page, "Save").click();
  await button(page, "Save").waitFor({ state: "detached" });
  await page.getByText("€333.50").waitFor();
  assert.deepEqual(await firstPackage(), { ...before, price: 333.5 });
});

journey("a late response to a saved package doesn't close the form that was opened since", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", "/coach/payments");
  await button(page, "New package").click();
  await page.getByLabel("Package", { exact: true }).fill("Ten sessions");
  await platform.control.fault({ method: "POST", path: "/coach/packages", delay: 1500 });
  // An impatient double click creates only one.
  await button(page, "Save").dblclick();
  await button(page, "Cancel").click();
  await button(page, "Cancel").waitFor({ state: "detached" });
  await button(page, "New package").click();
  await page.getByLabel("Package", { exact: true }).fill("Twenty sessions");
  await page.getByText("Ten sessions").waitFor({ state: "attached" });
  assert.equal(await page.getByLabel("Package", { exact: true }).inputValue(), "Twenty sessions");
  await button(page, "Cancel").click();
  await choose(page, "Ten sessions", "Delete");
  await page.getByText("Delete “Ten sessions”?").waitFor();
  await button(page, "Delete").last().click();
  await page.getByText("Ten sessions", { exact: true }).waitFor({ state: "detached" });
  assert.equal((await platform.control.requests({ method: "POST", path: "/coach/packages" })).length, 1);
});

journey("a client's pages show their bills, and those of a former client are read-only", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", "/coach/clients?client=user-jonas&tab=bills");
  await page.getByText("Extra session in the gym").waitFor();
  assert.equal(await page.getByText("2026-0060").count(), 0);
  await button(page, "New bill").click();
  await page.getByLabel("Title").fill("Massage");
  await page.getByLabel("Amount").fill("40");
  assert.equal(await page.getByLabel("Client email").count(), 0);
  await button(page, "Save").click();
  await page.getByText("Massage", { exact: true }).waitFor();
  const made = ((await platform.control.records("bills")) as Bill[]).find(({ title }) => title === "Massage");
  assert.equal(made?.clientId, "user-jonas");

  await openAs("sara", "/coach/clients?client=client-ruben&tab=bills");
  await page.getByText("Coaching, last month").click({ delay: 600 });
  await button(page, "Export CSV").waitFor();
  for (const name of ["New bill", "Save", "Refund to client", "Delete"])
    assert.equal(await button(page, name).count(), 0, name);
  assert.equal(await page.getByRole("menuitem").count(), 0);
});
