// People tap again out of habit, or because nothing seems to happen. By then something else may lie under the finger.
import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { journey, type Visit } from "./app";
import { button, field, press, says } from "./on-page";
import { finishWorkout, openPlan } from "./training-tab";

/** How long after the first the second tap comes. */
const PAUSES = [400, 900];

const placeOf = async (what: Locator) => {
  const box = (await what.boundingBox()) ?? assert.fail("It isn't there");
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
};

/**
 * Touches a place twice, whatever lies there by the second time, and waits for what that one would do. The browser hears
 * when the fingers came, however busy the machine is.
 */
async function touchTwice(page: Page, finger: { x: number; y: number }, pause: number) {
  const browser = await page.context().newCDPSession(page);
  const start = performance.timeOrigin + performance.now();
  for (const after of [0, pause]) {
    await page.waitForTimeout(after);
    const timestamp = (start + after) / 1000;
    await browser.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints: [finger], timestamp });
    await browser.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [], timestamp });
  }
  await page.waitForTimeout(800);
}

async function tapTwice(page: Page, what: Locator, pause: number) {
  await what.click({ trial: true });
  // It has been in view for a moment.
  await page.waitForTimeout(300);
  await touchTwice(page, await placeOf(what), pause);
}

const sent = async ({ platform }: Visit, method: string, path: string) =>
  (await platform.control.requests({ method, path })).length;

journey("what is deleted or cancelled in a menu is asked about first", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/payments");
  await page.getByRole("tab", { name: "Bills" }).click();
  for (const pause of PAUSES) {
    await page.getByText("Extra session in the gym", { exact: true }).click({ delay: 600 });
    await tapTwice(page, page.getByRole("menuitem", { name: "Delete" }), pause);
    await says(page, "Delete bill?");
    assert.equal(await sent(visit, "DELETE", "/bills/*"), 0);
    await press(page, "Cancel");
    await page.getByText("Delete bill?").waitFor({ state: "detached" });
  }
});

journey("of two notifications only the one that was seen is deleted", async (visit) => {
  const { page, openAs } = visit;
  await openAs("jonas", "/more?view=settings");
  await page.getByText("Notifications").click();
  const bins = page.getByLabel("Delete notification");
  await bins.first().waitFor();
  const before = await bins.count();
  await tapTwice(page, bins.first(), 700);
  assert.equal(await bins.count(), before - 1);
});

journey("whoever reads about a coach, or likes one, has asked for nothing yet", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/more?view=settings");
  await press(page, "Find a coach");
  await tapTwice(page, button(page, "Details"), 700);
  assert.equal(await sent(visit, "POST", "/coaches/*/like"), 0);
  await tapTwice(page, button(page, "Like").last(), 700);
  assert.equal(await sent(visit, "POST", "/coaches/*/request"), 0);
  // Nor liked the next one, unread.
  await press(page, "Back");
  await tapTwice(page, button(page, "Like").last(), 900);
  assert.equal(await sent(visit, "POST", "/coaches/*/like"), 2);
});

journey("two taps on the way back leave one page, not two", async ({ page, openAs }) => {
  await openAs("sara", "/coach/clients?client=user-jonas");
  for (const pause of PAUSES) {
    await page.getByRole("button", { name: /^Overview/ }).click();
    await says(page, "Recent workouts");
    await tapTwice(page, button(page, "Back"), pause);
    await says(page, "Client settings");
  }
});

journey("a supplement that a coach adds by two taps stays in the plan", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/clients?client=user-jonas");
  await page.getByRole("button", { name: /^Supplements, / }).click();
  await press(page, "Add from library");
  for (const pause of PAUSES) await tapTwice(page, button(page, "Add").first(), pause);
  assert.equal(await sent(visit, "POST", "/plan-supplements"), 2);
  assert.equal(await sent(visit, "DELETE", "/plan-supplements"), 0);
});

journey("whoever logs a client's weight by two taps is asked for photos", async ({ page, openAs }) => {
  await openAs("sara", "/coach/clients?client=user-jonas");
  await page.getByRole("button", { name: /^Progress, / }).click();
  for (const pause of PAUSES) {
    await press(page, "Log Entry");
    await field(page, "Weight (kg)").last().fill("81");
    await tapTwice(page, button(page, "Next: Photos"), pause);
    await press(page, "Skip photos");
  }
});

journey("a menu that has just opened stays open", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/nutrition");
  await page.getByRole("button", { name: /Two snacks/ }).click();
  for (const pause of PAUSES) {
    await tapTwice(page, button(page, "More"), pause);
    await page.getByRole("menuitem", { name: "Copy Day" }).waitFor();
    await page.keyboard.press("Escape");
    await page.getByRole("menuitem").first().waitFor({ state: "detached" });
  }
});

journey(
  "whoever taps a tab beside the open menu closes that, and gets there by the second tap",
  async (visit) => {
    const { page, openAs } = visit;
    await openAs("mia", "/day");
    await press(page, "Log");
    await page.getByRole("menuitem", { name: "Log food", exact: true }).click({ trial: true });
    await touchTwice(page, await placeOf(page.getByRole("tab", { name: "Train" })), 800);
    await page.waitForURL("**/train");
  },
);

journey("a food that is ticked twice is eaten, and the log menu opens", async ({ page, openAs }) => {
  await openAs("jonas", "/day");
  const food = page.getByRole("checkbox").first();
  await tapTwice(page, food, 900);
  assert.equal(await food.isChecked(), true);
  await tapTwice(page, button(page, "Log"), 600);
  await page.getByRole("menuitem", { name: "Log food", exact: true }).waitFor();
});

journey("whoever sends a message by two taps goes on writing", async ({ page, openAs }) => {
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  const message = page.getByRole("textbox", { name: "Message Sara Lindt…" });
  await message.fill("See you at six");
  await tapTwice(page, button(page, "Send"), 600);
  await page.keyboard.type("I bring water");
  assert.equal(await message.inputValue(), "I bring water");
});

journey("a recipe that gets an ingredient is still being written", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByText("My Recipes").click();
  await page.getByRole("button", { name: /^Open Grandma/ }).click();
  await press(page, "Add ingredient");
  await page.getByPlaceholder("Search our food database…").fill("walnuts");
  await page.getByText("Walnuts", { exact: true }).first().click();
  await tapTwice(page, page.getByRole("button", { name: /^Add \d+ Grams$/i }), 700);
  await says(page, "Edit recipe");
  assert.equal(await sent(visit, "PUT", "/recipes/*"), 0);
});

journey("an exercise that is exchanged last of all ends no workout", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/train");
  await openPlan(page);
  await page.getByLabel("Start routine").first().click();
  const next = button(page, "Next exercise");
  const finish = button(page, "Finish workout");
  await next.waitFor();
  while (await next.isVisible()) await next.click();
  await finish.waitFor();
  for (const pause of PAUSES) {
    await press(page, "Change exercise");
    await page.getByRole("radio").first().click();
    await tapTwice(page, button(page, "Replace"), pause);
    assert.equal(await finish.isVisible(), true);
    assert.equal(await sent(visit, "POST", "/workout-logs"), 0);
  }
  await finishWorkout(page);
});
