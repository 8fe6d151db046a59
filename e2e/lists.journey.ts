import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { journey } from "./app";

/** Drags a row sideways, slowly enough for the page to follow. */
async function drag(page: Page, row: string, distance: number): Promise<void> {
  const box = await page.getByText(row, { exact: true }).first().boundingBox();
  assert.ok(box);
  const y = box.y + box.height / 2;
  await page.mouse.move(206, y);
  await page.mouse.down();
  await page.mouse.move(206 + distance, y, { steps: 10 });
  await page.mouse.up();
}

for (const language of ["en", "ar"] as const) {
  const toStart = language === "ar" ? 1 : -1;
  journey(
    `swiping a row open closes the one opened before (${language})`,
    async ({ page, open }) => {
      const openRows = (count: number) =>
        page.waitForFunction(
          (wanted) => document.querySelectorAll('[data-testid="open row"]').length === wanted,
          count,
        );
      await open("/workbench/lists?bare=1&case=swipe");
      // A drag doesn't wait, as a click does, until nothing lies over the row any more.
      await page.getByText("Amira").click({ trial: true });
      await drag(page, "Amira", toStart * 60);
      await openRows(0);
      await drag(page, "Amira", toStart * 180);
      await openRows(1);
      await drag(page, "Jonas", toStart * 180);
      await openRows(1);
      // Amira's actions are covered again, Jonas' can be pressed.
      await page.getByLabel("Delete").last().click();
      await page.getByText("Jonas").waitFor({ state: "detached" });
      await drag(page, "Sam", toStart * 180);
      await openRows(1);
      // None of these drags has pressed a row.
      assert.equal(await page.getByTestId("calls").count(), 0);
      await page.getByLabel("Edit").last().click();
      await page.getByText("edit Sam").waitFor();
      await openRows(0);
    },
    { language },
  );
}

journey("a form in a drawer can be filled in, and `onClose` is called once", async ({ page, open }) => {
  await open("/workbench/kit?bare=1&staff=1&case=sheets");
  await page.getByText("Drawer", { exact: true }).click();
  await page.getByLabel("Name", { exact: true }).fill("Amira");
  await page.getByLabel("Weight", { exact: true }).pressSequentially("٧٢٫٥");
  await page.getByLabel("Unit", { exact: true }).click();
  await page.getByRole("menuitem", { name: "Pounds" }).click();
  await page.getByLabel("Unit", { exact: true }).getByText("Pounds").waitFor();
  assert.equal(await page.getByLabel("Name", { exact: true }).inputValue(), "Amira");
  assert.equal(await page.getByLabel("Weight", { exact: true }).inputValue(), "72.5");
  // Focusing a field while the drawer was still opening hasn't moved its header.
  await page.getByLabel("Close").click({ trial: true });
  await page.getByText("Save", { exact: true }).click();
  await page.getByLabel("Name", { exact: true }).waitFor({ state: "detached" });
  assert.equal(await page.getByText("onClose").count(), 1);
});
