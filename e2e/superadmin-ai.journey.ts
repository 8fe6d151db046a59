import assert from "node:assert/strict";
import type { RunningPlatform } from "../dev-platform/server";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { button, field } from "./on-page";
import { until } from "./until";

async function alexOn(platform: RunningPlatform) {
  const alex = createVisitor(platform);
  await alex.signIn("alex");
  const config = async () => (await alex.get("/superadmin/ai-context/config")).body.data;
  return { ...alex, config };
}

journey(
  "saving the spend cap keeps another superadmin's concurrent change, and a mistyped price is marked",
  async ({ page, platform, openAs }) => {
    const alex = await alexOn(platform);
    const before = await alex.config();
    await openAs("alex", "/superadmin/context");
    await field(page, "Monthly spend cap (USD)").fill("10");
    await field(page, "Input token price per million").fill("0,15,5");
    await page.getByText("Enter a number, such as 45").waitFor();
    assert.ok(await button(page, "Save").isDisabled());
    await field(page, "Input token price per million").fill("0,175");

    // Another superadmin changes a prompt meanwhile.
    await alex.put("/superadmin/ai-context/config", { ...before, fallbackPromptTemplate: "Guess." });
    await button(page, "Save").click();
    await page.getByText(/^Monthly spend cap of .*10\.00.* reached/).waitFor();
    assert.deepEqual(await alex.config(), {
      ...before,
      monthlySpendCapUsd: 10,
      inputTokenPricePerMillion: 0.175,
      fallbackPromptTemplate: "Guess.",
    });
    await until(
      async () => (await field(page, "Fallback prompt template").inputValue()) === "Guess.",
      "The field doesn't follow the server",
    );
  },
);

journey(
  "an estimate can be corrected and approved, unless another superadmin has already decided on it",
  async ({ page, platform, openAs }) => {
    const alex = await alexOn(platform);
    await openAs("alex", "/superadmin/context");
    const approve = button(page, "Approve").last();
    await page.getByText("Chickpea pancake").click();
    await until(
      async () => (await field(page, "Name (DE)").inputValue()) === "Chickpea pancake (de)",
      "Nothing was filled in",
    );
    await field(page, "Name (DE)").fill("Farinata");
    await approve.click();
    await page.getByText("Approved", { exact: true }).waitFor();
    await page.getByText("Chickpea pancake").waitFor({ state: "detached" });
    const mia = createVisitor(platform);
    await mia.signIn("mia");
    assert.equal((await mia.get("/foods?q=farinata")).body.data.length, 1);

    await page.getByText("Acorn jelly").click();
    await until(async () => approve.isEnabled(), "The estimate can't be approved");
    await alex.patch("/superadmin/ai-context/pending-items/estimate-2", { action: "reject" });
    await approve.click();
    await page.getByText("This food has been decided on already.").waitFor();
    await page.getByText("Acorn jelly").waitFor({ state: "detached" });
    assert.equal((await mia.get("/foods?q=acorn")).body.data.length, 0);
  },
);

journey("parts that can't be loaded show errors instead of zeros", async ({ page, platform, openAs }) => {
  await platform.control.fault({ path: "/superadmin/ai-context/*", status: 503 });
  await openAs("alex", "/superadmin/context");
  await until(
    async () => (await button(page, "Try again").count()) === 4,
    "Not every part says that it couldn't be read",
  );
  assert.ok(await button(page, "Save").isDisabled());
  for (const text of ["$0.00", "0%", "No pending AI items.", "No flagged foods."])
    assert.equal(await page.getByText(text).count(), 0, text);
  await platform.control.clearFaults();
  await button(page, "Try again").first().click();
  await page.getByText("$18.42").first().waitFor();
  await page.getByText("Kidney beans").waitFor();
  await button(page, "Try again").waitFor({ state: "detached" });
});
