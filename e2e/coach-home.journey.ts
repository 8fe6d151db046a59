import assert from "node:assert/strict";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";

const HOME = "/coach/dashboard";

journey(
  "a coach sees who falls behind, and reminds a client of a bill",
  async ({ page, platform, openAs }) => {
    await openAs("sara", HOME);
    await page.getByText("Client progress").waitFor();
    await page.getByText("Hello Sara").waitFor();
    await page.getByRole("button", { name: "Send reminder" }).first().click();
    await page.getByText("Reminder sent to Theo Brandt").waitFor();
    const [reminder] = await platform.control.requests({ method: "POST", path: "/bills/bill-client-theo" });
    assert.deepEqual(reminder?.body, { mode: "remind" });

    await page.getByRole("button", { name: "Invite link" }).click();
    await page.getByLabel("Your invite link").waitFor();
    assert.match(await page.getByLabel("Your invite link").inputValue(), /^http.+\/join\/coach\/sara$/);
    await page.getByRole("button", { name: "Close" }).last().click();

    await page.getByRole("button", { name: "Message Hanna Lind" }).click();
    const draft = page.getByRole("textbox");
    await draft.waitFor();
    assert.match(await draft.inputValue(), /^Hi Hanna, /);
  },
);

journey("a read message no longer counts as unread on the dashboard", async ({ page, platform, openAs }) => {
  const jonas = createVisitor(platform);
  await jonas.signIn("jonas");
  const { id } = (await jonas.post("/messages", { recipientId: "user-sara" })).body.data;
  await jonas.post(`/messages/${id}`, { content: "Squats are done" });
  await openAs("sara", HOME);
  const unread = (count: number) => page.getByRole("button", { name: `Messages ${count}`, exact: true });
  await unread(1).click();
  await page.getByText("Squats are done").click();
  await page.getByLabel("Back to clients").click();
  await page.getByRole("button", { name: "Open navigation" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Dashboard" }).click();
  await unread(0).waitFor();
});

journey("with payments switched off the dashboard shows no bills", async ({ page, platform, openAs }) => {
  await platform.control.putRecord({
    table: "platformFlags",
    row: { id: "platform", paymentsLive: false } as never,
  });
  await openAs("sara", HOME);
  await page.getByText("Client progress").waitFor();
  await page.getByRole("button", { name: "Invite client" }).waitFor();
  assert.equal(await page.getByText("Owed to you").count(), 0);
  assert.equal(await page.getByText("Due payments").count(), 0);
});

journey("parts of the dashboard that can't be loaded show errors instead of zeros", async (visit) => {
  const { page, platform, openAs } = visit;
  for (const path of ["/coach/*", "/sessions"])
    await platform.control.fault({ method: "GET", path, status: 500 });
  await openAs("sara", HOME);
  await page.getByText("Could not load dashboard stats").waitFor();
  await page.getByText("Could not load clients").waitFor();
  await page.getByText("Couldn't load your appointments.").waitFor();
  for (const claim of ["No sessions today.", "€0", "Adherence appears after clients log workouts."])
    assert.equal(await page.getByText(claim).count(), 0, claim);
  await platform.control.clearFaults();
  await page.getByRole("button", { name: "Try again" }).first().click();
  await page.getByText("Hanna Lind").first().waitFor();
  await page.getByText("Owed to you").waitFor();
  await page.getByText("Active this week").waitFor();
  assert.equal(await page.getByText("Try again").count(), 0);
});
