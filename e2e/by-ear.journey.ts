import assert from "node:assert/strict";
import { journey } from "./app";
import { goTo, isAt, pressAt } from "./by-ear";

journey("a screen reader announces each question of the onboarding", async ({ page, open }) => {
  await open();
  await page.getByRole("button", { name: "Get started" }).waitFor();
  await pressAt(page, /^button Get started/);
  await isAt(page, "heading What is your gender?");
  await goTo(page, /^radio Female/);
  await page.keyboard.press("Space");
  await goTo(page, /^button Continue/);
  for (const question of ["How old are you?", "How tall are you?", "What do you weigh?"]) {
    await page.keyboard.press("Enter");
    await isAt(page, `heading ${question}`);
    const stops = await goTo(page, /^button Continue/);
    assert.equal(stops.length, 2, `There is more than the wheel: ${stops.join()}`);
  }
  await pressAt(page, /^button Previous/);
  await isAt(page, "heading How tall are you?");
});

journey(
  "a weight can be logged by keyboard, and nothing behind its sheet gets the focus",
  async ({ page, openAs }) => {
    await openAs("jonas", "/day");
    await page.getByText("Edit", { exact: true }).waitFor();
    await page.getByRole("button", { name: "Log", exact: true }).focus();
    await page.keyboard.press("Enter");
    await pressAt(page, /^menuitem Weight/);
    await isAt(page, "heading Log weight");
    const stops = await goTo(page, /^button Save/);
    assert(stops.length < 6, `There is more than the sheet: ${stops.join()}`);
    await page.keyboard.press("Enter");
    await isAt(page, "button Log");
    await pressAt(page, /^button Edit Today/);
    await isAt(page, "heading Edit today");
    await page.keyboard.press("Escape");
    await isAt(page, "button Edit Today");
  },
);

journey("a screen reader announces each exercise of a workout", async ({ page, openAs }) => {
  await openAs("jonas", "/train");
  await page.getByRole("button", { name: "Start workout" }).waitFor();
  await pressAt(page, /^button Start workout/);
  await isAt(page, "heading Day 2");
  for (const place of [2, 3]) {
    await pressAt(page, /^button Next exercise/);
    await isAt(page, new RegExp(`^heading .+, ${place} / 4$`));
  }
  await pressAt(page, /^checkbox Mark set 1/);
  await isAt(page, /^checkbox Mark set 1/);
  await pressAt(page, /^button Back/);
  await isAt(page, "button No, stay");
  await pressAt(page, /^button Yes, leave/);
  await isAt(page, "button Continue");
  await page.keyboard.press("Enter");
  await pressAt(page, /^button Next exercise/);
  await pressAt(page, /^button Finish workout/);
  await isAt(page, "heading How was the workout?");
  // The workout's page has closed by then.
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await isAt(page, "heading How was the workout?");
});

journey(
  "the coach's chat can be opened by keyboard, and nothing of the previous tab gets the focus",
  async ({ page, openAs }) => {
    await openAs("jonas", "/day");
    await page.getByText("Edit", { exact: true }).waitFor();
    await page.getByRole("button", { name: "Log", exact: true }).focus();
    await page.keyboard.press("Enter");
    await pressAt(page, /^menuitem Message coach/);
    await isAt(page, "heading Messages");
    const stops = await goTo(page, /^button Back/);
    assert(stops.length < 6, `There is more than the chats: ${stops.join()}`);
  },
);

journey("after sending by keyboard, the focus stays in the message field", async ({ page, openAs }) => {
  await openAs("jonas", "/messages");
  // Until the conversations are there, the coach's is open.
  await page.getByRole("button", { name: /Sara Lindt/ }).waitFor();
  await pressAt(page, /^button .*Sara Lindt/);
  await isAt(page, "heading Sara Lindt");
  await goTo(page, /^textbox Message Sara Lindt/);
  await page.keyboard.type("The last set was hard");
  await pressAt(page, /^button Send/);
  await page.getByText("The last set was hard").waitFor();
  await page.keyboard.type("And the next");
  assert.equal(await page.getByRole("textbox").inputValue(), "And the next");
  await pressAt(page, /^button Conversation actions/);
  await isAt(page, /^menuitem /);
  await page.keyboard.press("Escape");
  await isAt(page, "button Conversation actions");
});

journey("a field that has just opened gets the focus", async ({ page, platform, open, openAs, signIn }) => {
  await open();
  await signIn("lea");
  const code = page.getByTestId("two-factor-code");
  await code.waitFor();
  await isAt(page, "textbox Verification code");
  await page.keyboard.type(await platform.control.twoFactorCode("lea"));
  await page.keyboard.press("Enter");
  await page.waitForURL("**/day");

  await openAs("jonas", "/more?section=weight");
  const waist = page.getByRole("button", { name: "Waist", exact: true });
  await waist.waitFor();
  const { x, y } = Object(await waist.boundingBox());
  // A double tap.
  for (const _ of [1, 2]) await page.touchscreen.tap(x + 10, y + 10);
  await isAt(page, "textbox Waist");
  const girth = page.getByRole("textbox", { name: "Waist" });
  // Typing replaces the old girth; appended to it, the new one would be lost in its decimals.
  assert.notEqual(await girth.inputValue(), "");
  await page.keyboard.type("91");
  assert.equal(await girth.inputValue(), "91");

  await openAs("jonas", "/day");
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByRole("menuitem", { name: "Activity" }).click();
  const search = page.getByRole("textbox", { name: /^Search/ });
  await search.fill("swim");
  await page.getByRole("button", { name: "Clear search" }).click();
  await page.keyboard.type("hi");
  assert.equal(await search.inputValue(), "hi");
  await pressAt(page, /^button Clear search/);
  await page.keyboard.type("hike");
  assert.equal(await search.inputValue(), "hike");
  await page.getByRole("button", { name: "Hike" }).first().click();
  await isAt(page, "heading Log activity");
});

journey("the focus moves to the heading of each page of a client", async ({ page, openAs }) => {
  await openAs("sara", "/coach/clients");
  await page.getByRole("button", { name: "Luis Ortega", exact: true }).waitFor();
  await pressAt(page, /^button Luis Ortega/);
  await isAt(page, "heading Luis Ortega");
  await pressAt(page, /^button Training/);
  await isAt(page, "heading Training");
  await page.keyboard.press("Escape");
  await isAt(page, "heading Luis Ortega");
  await page.keyboard.press("Escape");
  await isAt(page, "heading My clients");
});
