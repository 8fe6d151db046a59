import assert from "node:assert/strict";
import { journey } from "./app";
import { button, field } from "./on-page";

journey(
  "the browser's Back closes a coach's pages one by one, and confirms before it discards input",
  async ({ page, openAs }) => {
    await openAs("sara", "/coach/dashboard");
    await button(page, "Open navigation").click();
    await page.getByRole("dialog").getByRole("button", { name: "My clients", exact: true }).click();
    await button(page, "Jonas Keller").click();
    await page.getByText("Nutrition", { exact: true }).click();
    await page.getByRole("heading", { name: "Nutrition" }).first().waitFor();
    await page.goBack();
    await page.getByRole("heading", { name: "Jonas Keller" }).first().waitFor();
    await page.goBack();
    await button(page, "Jonas Keller").waitFor();
    await page.waitForURL("**/coach/clients");

    await button(page, "Add client").click();
    await field(page, "Full name").fill("Hannah");
    await page.goBack();
    await button(page, "Keep editing").click();
    await button(page, "Keep editing").waitFor({ state: "detached" });
    assert.equal(await field(page, "Full name").inputValue(), "Hannah");
    await page.goBack();
    await button(page, "Discard").click();
    await field(page, "Full name").waitFor({ state: "detached" });
    await page.goBack();
    await page.getByRole("heading", { name: "Hello Sara" }).waitFor();
    await page.goBack();
    await page.waitForURL("about:blank");
  },
);

journey("the browser's Back closes a client's sheet, and then leads to the first tab", async (visit) => {
  const { page, openAs } = visit;
  await openAs("jonas", "/day");
  await page.getByRole("tab", { name: "Train", exact: true }).click();
  await page.getByText("View plan").first().click();
  const plan = page.getByRole("heading", { name: "Upper and lower body" });
  await plan.waitFor();
  await page.getByRole("dialog").waitFor();
  await page.goBack();
  await plan.waitFor({ state: "detached" });
  await page.waitForURL("**/train");
  await page.goBack();
  await page.getByText("Hey, Jonas").waitFor();
  await page.waitForURL("**/day");
});
