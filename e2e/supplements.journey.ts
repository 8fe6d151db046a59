import assert from "node:assert/strict";
import { journey } from "./app";
import { atMost } from "./timeouts";

journey("a supplement plan edited on two phones keeps both changes, and can be ticked off", async (visit) => {
  const { page, platform, openAs } = visit;
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  const onOtherPhone = async (supplementId: string) => {
    const reply = await page.request.post(`${platform.origin}/api/plan-supplements`, {
      headers: { origin: platform.origin },
      data: { supplementId, dosage: "15 mg", timing: "evening" },
    });
    assert.ok(reply.ok(), await reply.text());
  };

  await openAs("ben", "/nutrition");
  await press("Add supplements");
  await page.getByText("No supplements yet.").click();
  await page.getByPlaceholder("Search supplements").fill(" PROTEIN ");
  await press("Whey protein");
  await page.getByLabel("Dose").fill("40 g");
  await press("Morning");
  await press("Add to plan");
  await page.getByText("1 in your plan").waitFor();

  // The back key leads back through what lies over the list, asks before it drops a typed note, and the list stays.
  await page.getByRole("button", { name: "Add supplement" }).last().click();
  await press("Creatine monohydrate");
  await page.getByLabel("Note", { exact: true }).fill("With milk");
  await page.keyboard.press("Escape");
  await press("Discard");
  await page.getByPlaceholder("Search supplements").waitFor();
  await page.keyboard.press("Escape");
  await page.getByText("1 in your plan").waitFor();

  // A refusal shows a message, and loses nothing.
  await platform.control.fault({ method: "POST", path: "/plan-supplements", status: 500, times: 1 });
  await press("Save");
  await page.getByText("Refused by the test").waitFor();
  await onOtherPhone("supplement-zinc");
  await platform.control.fault({ method: "GET", path: "/plan-supplements", delay: 1500 });
  await press("Save");
  // The sheet is about to close: what is typed in another view by now would be lost.
  await page.getByText("Whey protein", { exact: true }).last().click();
  await page.waitForTimeout(300);
  assert.equal(await page.getByLabel("Dose").count(), 0);
  await page.getByText("Supplement plan saved").waitFor();
  const invitation = page.getByText("No supplements in your plan yet.");
  await invitation.waitFor({ state: "detached", timeout: atMost(1) });

  const take = (name: RegExp) => page.getByRole("button", { name }).click();
  await take(/^Whey protein\. 40 g · Morning/);
  await page.getByText("1 of 2 taken today").waitFor();
  await take(/^Zinc\. 15 mg · Evening/);
  await page.getByText("All supplements taken for today").waitFor();
});

journey(
  "supplements can be ticked off on a day that starts offline",
  async ({ page, openAs }) => {
    const evening = new Date();
    evening.setHours(23, 58, 0, 0);
    await page.clock.install({ time: evening });
    await openAs("jonas", "/nutrition");
    await page.getByText(/ of 3 taken today$/).waitFor();
    await page.context().setOffline(true);
    await page.clock.fastForward("03:00");
    await page.getByText("0 of 3 taken today").waitFor();
    await page.getByRole("button", { name: /^Creatine monohydrate/ }).click();
    await page.getByText("1 of 3 taken today").waitFor();
  },
  { language: "en" },
);
