import assert from "node:assert/strict";
import { journey } from "./app";

journey("a long form keeps its input while a picker is open over it", async ({ page, open }) => {
  for (const kind of ["tall", "screen"]) {
    await open("/workbench/sheet?bare=1");
    await page.getByText(kind, { exact: true }).click();
    await page.getByLabel("Field 1", { exact: true }).fill("Breakfast");
    await page.getByLabel("Field 12", { exact: true }).fill("Two eggs");
    await page.getByText("Unit kg").click();
    await page.getByText("Unit", { exact: true }).waitFor();
    await page.keyboard.press("Escape");
    await page.getByText("Unit", { exact: true }).waitFor({ state: "detached" });
    assert.equal(await page.getByLabel("Field 1", { exact: true }).inputValue(), "Breakfast");
    assert.equal(await page.getByLabel("Field 12", { exact: true }).inputValue(), "Two eggs");
    await page.getByText("Save in kg").click();
    await page.getByLabel("Field 1", { exact: true }).waitFor({ state: "detached" });
  }
});

journey("a sheet that is opened again while it closes comes back", async ({ page, open }) => {
  await open("/workbench/sheet?bare=1");
  await page.getByText("restless").click();
  await page.getByText("settled").waitFor();
  await page.getByText("Still here").waitFor();
  await page.keyboard.press("Escape");
  await page.getByText("onClose restless").waitFor();
  await page.getByText("Still here").waitFor({ state: "detached" });
});

journey("menu and dialog can be used by keyboard alone", async ({ page, open }) => {
  await open("/workbench/menu?bare=1");
  await page.getByRole("button", { name: "actions" }).focus();
  await page.keyboard.press("Enter");
  await page.getByRole("menuitem", { name: "Edit" }).and(page.locator(":focus")).waitFor();
  await page.keyboard.press("Tab");
  await page.keyboard.press("Enter");
  await page.getByText("onPress Messages").waitFor();

  await open("/workbench/dialog?bare=1");
  await page.getByRole("button", { name: "delete" }).focus();
  await page.keyboard.press("Enter");
  await page.getByRole("button", { name: "No" }).and(page.locator(":focus")).waitFor();
  await page.keyboard.press("Tab");
  await page.keyboard.press("Enter");
  await page.getByText("onConfirm").waitFor();
});

journey("a notice shows once, and above a page that covers the app", async ({ page, open }) => {
  await open("/workbench/sheet?bare=1");
  await page.getByText("notice", { exact: true }).click();
  await page
    .getByRole("button", { name: /^What you ate/ })
    .last()
    .click();
  const notice = page.getByText("Over the page");
  await notice.waitFor();
  assert.equal(await notice.count(), 1);
  await notice.click({ trial: true });
});

journey("an error notice is never cut off, and replaces the previous notice", async ({ page, open }) => {
  await open("/workbench/notices?bare=1");
  for (const name of ["success", "long"]) {
    await page.getByText(name, { exact: true }).dispatchEvent("click");
  }
  const notice = page.getByTestId("notice");
  await notice.getByText("Try it again now").waitFor();
  await notice.filter({ hasText: "This is success" }).waitFor({ state: "detached" });
  const texts = notice.getByText(/^The connection broke/);
  const isWhole = (text: HTMLElement) => text.scrollHeight <= text.clientHeight + 1;
  for (const text of await texts.all()) assert.ok(await text.evaluate(isWhole), "It is cut");
});

journey("a tap beside an explanation closes it, and presses nothing behind it", async ({ page, openAs }) => {
  await openAs("rosa", "/nutrition");
  const behind = page.getByRole("checkbox", { name: /^Chicken breast/ });
  const place = await behind.boundingBox();
  await page.getByRole("button", { name: /^The meals planned for this day/ }).tap();
  const explanation = page.getByRole("dialog");
  await explanation.waitFor();
  assert.ok(place);
  await page.touchscreen.tap(place.x + place.width / 2, place.y + place.height / 2);
  await explanation.waitFor({ state: "detached" });
  await page.waitForTimeout(500);
  assert.ok(!(await behind.isChecked()));
});

journey("closed sheets don't stay in memory", async ({ page, open }) => {
  await open("/workbench/sheet?bare=1");
  const field = page.getByLabel("Field 1", { exact: true });
  const memory = await page.context().newCDPSession(page);
  const nodesAfter = async (openings: number) => {
    for (let opening = 0; opening < openings; opening++) {
      await page.getByText("tall", { exact: true }).click();
      await field.waitFor();
      await page.keyboard.press("Escape");
      await field.waitFor({ state: "detached" });
    }
    await memory.send("HeapProfiler.collectGarbage");
    return (await memory.send("Memory.getDOMCounters")).nodes;
  };
  const before = await nodesAfter(4);
  const more = (await nodesAfter(8)) - before;
  assert.ok(more < 500, `Eight openings have left ${more} nodes`);
});
