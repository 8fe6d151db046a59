import assert from "node:assert/strict";
import type { Person } from "../dev-platform/people";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { touch, tryAgain } from "./on-page";
import { isStored, USER } from "./storage";
import { until } from "./until";

const INBOX = "/notifications";

journey("notifications can be read and deleted, and a refusal is rolled back", async (visit) => {
  const { page, platform, openAs } = visit;
  const { control } = platform;
  await openAs("jonas", "/more?view=settings");
  await page.getByText("Notifications").click();
  const row = page.getByText("New workout");
  await row.waitFor();

  const refusal = await control.fault({ method: "DELETE", path: INBOX, status: 500, body: {} });
  const remove = page.getByLabel("Delete notification").first();
  await remove.click();
  await page.getByText("Could not delete. Try again.").waitFor();
  await row.waitFor();
  await control.clearFaults(refusal);
  await remove.click();
  await row.waitFor({ state: "detached" });

  const unread = await control.fault({ method: "PATCH", path: INBOX, status: 500, body: {} });
  await page.getByText("Mark all as read").click();
  await page.getByText("Could not mark as read. Try again.").waitFor();
  await control.clearFaults(unread);
  await page.getByText("Mark all as read").click();
  await page.getByText("Mark all as read").waitFor({ state: "detached" });
  await page.getByText("Clear all").click();
  await page.getByRole("button", { name: "Clear all" }).last().click();
  await page.getByText("You're all caught up.").waitFor();
  const left = (await control.records("notifications")).filter(
    (row) => "userId" in row && row.userId === "user-jonas",
  );
  assert.equal(left.length, 0);
});

journey("a moved appointment's notification scrolls to its new time", async ({ page, platform, openAs }) => {
  await openAs("jonas", "/day");
  await page.getByText("05:00 PM").first().waitFor();
  const sara = createVisitor(platform);
  await sara.signIn("sara");
  const [next] = (await sara.get("/sessions?clientId=user-jonas")).body.data;
  // Early in the morning the coach has no other appointment.
  const scheduledAt = new Date(Date.parse(next.scheduledAt) + 725 * 60_000).toISOString();
  await sara.put(`/sessions/${next.id}`, { scheduledAt });

  await page.getByRole("button", { name: /^Profile & settings — / }).tap();
  await touch(page.getByText("Notifications", { exact: true }));
  await touch(page.getByText("Appointment moved"));
  // The list stands far down in the settings.
  const row = page.getByText(/^Sat|^Sun|^Mon|^Tue|^Wed|^Thu|^Fri/).filter({ hasText: "05:05 AM" });
  await until(async () => {
    const { y = 9999 } = (await row.last().boundingBox()) ?? {};
    return y > 0 && y < 800;
  }, "The appointment is out of view");
});

journey("an inbox that can't be loaded shows an error and a retry", async ({ page, platform, openAs }) => {
  await platform.control.fault({ method: "GET", path: INBOX, status: 500, body: {} });
  await openAs("jonas", "/more?view=settings");
  await page.getByText("Notifications").click();
  await page.getByText("Couldn't load your notifications.").waitFor();
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("New workout").waitFor();
});

journey(
  "a bill's notification opens the bank details, and the payment can be reported once",
  async ({ page, platform, openAs }) => {
    await openAs("jonas", "/more?view=settings");
    await page.getByText("Notifications").click();
    await page.getByText("New bill").click();
    await page.getByLabel("Copy IBAN").click();
    assert.equal(await page.evaluate(() => navigator.clipboard.readText()), "DE02120300000000202051");

    await page.getByText("I've paid").click();
    await page.getByText(/You reported this payment on/).waitFor();
    await page.getByRole("button", { name: "Done" }).click();
    const reports = await platform.control.requests({
      method: "POST",
      path: "/bills/bill-open/report-paid",
    });
    assert.equal(reports.length, 1);
  },
  { browser: { permissions: ["clipboard-read", "clipboard-write"] } },
);

journey("a new coach's first message opens, although the cached user has no coach", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/messages");
  await page.waitForURL("**/day");
  await isStored(page, USER);
  const mia = (await platform.control.records("people")).find(({ id }) => id === "user-mia");
  const is = (fields: Partial<Person>) =>
    platform.control.putRecord({ table: "people", row: { ...mia, id: "user-mia", ...fields } });
  const write = async (staff: string, scope?: "company") => {
    const visitor = createVisitor(platform);
    await visitor.signIn(staff);
    const { id } = (await visitor.post("/messages", { recipientId: "user-mia", scope })).body.data;
    await visitor.post(`/messages/${id}`, { content: `Hello from ${staff}` });
    return id;
  };
  // The gym's chat isn't taken for the one that was tapped.
  await is({ companyId: "company-northlight" });
  await write("daniel", "company");
  await is({ companyId: "company-northlight", coachId: "user-sara" });
  const first = await write("sara");

  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/api/users/me", async (route) => {
    await isAnswered;
    await route.continue();
  });
  await page.clock.install({ time: Date.now() + 60_000 });
  await page.goto(`${platform.origin}/messages?id=${first}`);
  await page.getByText("Hello from sara").waitFor();
  const isKnown = page.waitForResponse((response) => response.url().endsWith("/users/me"));
  answer();
  await isKnown;
  await page.getByRole("heading", { name: "Sara Lindt" }).waitFor();
  assert.equal(new URL(page.url()).pathname, "/messages");
});
