import assert from "node:assert/strict";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { loseResponse } from "./lost-response";
import { button, field } from "./on-page";
import { until } from "./until";

journey(
  "a client's food can be corrected and approved in one step, and is then found by others",
  async ({ page, platform, openAs }) => {
    const mia = createVisitor(platform);
    await mia.signIn("mia");
    const found = async () => (await mia.get("/foods?q=datschi")).body.data as { calories: number }[];
    assert.equal((await found()).length, 0);

    await openAs("alex", "/superadmin/foods?pending=1");
    await page.getByText("2 pending review").waitFor();
    await button(page, "Approve").first().click();
    const approve = button(page, "Approve").last();
    await field(page, "Calories").fill("1,500");
    await page.getByText("Enter a number, such as 45").waitFor();
    assert.ok(await approve.isDisabled());
    await field(page, "Calories").fill("230");
    await field(page, "Name (AR)").fill("كعكة البرقوق");
    await button(page, "Translate & fill").click();
    await until(async () => (await field(page, "Name (DE)").inputValue()) !== "", "Nothing was filled in");
    assert.equal(await field(page, "Name (AR)").inputValue(), "كعكة البرقوق");
    // Somebody else changes another field meanwhile.
    const other = createVisitor(platform);
    await other.signIn("alex");
    await other.patch("/foods/food-waiting-datschi", { protein: 5 });
    await approve.click();
    await page.getByText("1 pending review").waitFor();
    const [food] = await found();
    assert.deepEqual([food?.calories, (food as { protein?: number }).protein], [230, 5]);
  },
);

journey(
  "a new food is created once although the response was lost, and is deleted after a confirmation",
  async ({ page, platform, openAs }) => {
    await openAs("alex", "/superadmin/foods");
    await button(page, "New Food").click();
    await field(page, "Name (EN)").fill("Fermented plum");
    await field(page, "Serving size").fill("0.5");
    await loseResponse(page, "/foods");
    await button(page, "Save").click();
    await page.getByText("Saved").waitFor();

    const search = page.getByPlaceholder("Search foods by name…");
    // Each queue begins without a search, also one that was searched before.
    await search.fill("nowhere");
    await page.getByText("Pending queue", { exact: true }).click();
    await page.getByText("2 pending review").waitFor();
    await page.getByText("Show all", { exact: true }).click();
    assert.equal(await search.inputValue(), "");
    await search.fill("plum");
    await page.getByText("Fermented plum").waitFor();
    await page.getByText("1 food", { exact: true }).waitFor();
    const alex = createVisitor(platform);
    await alex.signIn("alex");
    const plums = async () => (await alex.get("/foods?q=fermented%20plum")).body.data;
    assert.deepEqual(
      (await plums()).map(({ servingSize }: { servingSize: number }) => servingSize),
      [0.5],
    );

    // The actions behind a row can also be used by keyboard.
    await page.getByRole("button", { name: /^Fermented plum/ }).focus();
    await button(page, "Delete").press("Enter");
    await page.getByText("Delete Fermented plum? This cannot be undone.").waitFor();
    await button(page, "Delete").last().click();
    await until(async () => (await plums()).length === 0, "The food is still there");
  },
);
