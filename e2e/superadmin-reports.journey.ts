import assert from "node:assert/strict";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { button, tryAgain } from "./on-page";

const CRASH = {
  source: "render",
  name: "TypeError",
  message: "plan is undefined",
  stack: "at Plan (index:1)",
  route: "/nutrition",
  method: null,
  statusCode: null,
  locale: "en",
};

journey(
  "a crash report can be copied and resolved, and reopens when the crash happens again",
  async ({ page, platform, openAs }) => {
    const mia = createVisitor(platform);
    await mia.signIn("mia");
    await mia.post("/observability/errors", CRASH);
    await page.context().grantPermissions(["clipboard-read", "clipboard-write"]);
    await openAs("alex", "/superadmin/errors");
    const entry = button(page, /TypeError: plan is undefined/);
    await entry.click();
    await button(page, "Copy report").click();
    await button(page, "Copied").waitFor();
    const copied = await page.evaluate(() => navigator.clipboard.readText());
    assert.match(copied, /^TypeError: plan is undefined\nSource: boundary\nRoute: \/nutrition\n/);
    await button(page, "Mark resolved").click();
    await entry.waitFor({ state: "detached" });

    await mia.post("/observability/errors", CRASH);
    await page.reload();
    await entry.waitFor();
    await page.getByText("×2").first().waitFor();
  },
);

journey("feedback shows its screenshot, and is deleted when done", async ({ page, platform, openAs }) => {
  await openAs("alex", "/superadmin/feedback");
  await page.getByRole("tab", { name: "Something broke" }).click();
  await button(page, /The ring for water/).click();
  await page.getByLabel("Reported screen").waitFor();
  await button(page, "Mark done").click();
  await platform.control.fault({ method: "DELETE", path: "/feedback", status: 503, times: 1 });
  await button(page, "Delete report").click();
  await page.getByText("Refused by the test").waitFor();
  await button(page, "Delete report").click();
  await page.getByText("Report closed and screenshot deleted.").waitFor();
  await page.getByText("Nothing reported").waitFor();
  assert.equal((await platform.control.records("feedback")).length, 2);
});

journey("figures that can't be loaded show errors and a retry", async ({ page, platform, openAs }) => {
  await platform.control.fault({ path: "/superadmin/:what", status: 503 });
  await openAs("alex");
  await page.getByText("Couldn't load the figures.").waitFor();
  assert.equal(await page.getByText("Nothing waiting for review.").count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("16 coaches · 28 clients").waitFor();

  // Each figure leads to what it counts.
  await button(page, /^Companies/).click();
  await page.getByText("5 companies").waitFor();
  await page.goto(platform.origin);
  await button(page, /Overnight porridge/)
    .first()
    .click();
  await page.waitForURL(/recipes.*pending=1/);

  await platform.control.fault({ path: "/superadmin/consent", status: 503 });
  await page.goto(`${platform.origin}/superadmin/consent`);
  await page.getByText("Couldn't load the figures.").waitFor();
  await platform.control.clearFaults();
  await page.getByText("Last 90 days").click();
  await page.getByText("People who decided").waitFor();
  assert.equal(await page.getByText("No consent has been recorded yet.").count(), 0);
});
