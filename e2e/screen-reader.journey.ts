import assert from "node:assert/strict";
import { journey } from "./app";
import { tabTo, tabToAndPress, waitForFocus } from "./focus";

journey("a screen reader announces each question of the onboarding", async ({ page, open }) => {
  await open();
  await page.getByRole("button", { name: "Get started" }).waitFor();
  await tabToAndPress(page, /^button Get started/);
  await waitForFocus(page, "heading What is your gender?");
  await tabTo(page, /^radio Female/);
  await page.keyboard.press("Space");
  await tabTo(page, /^button Continue/);
  for (const question of ["How old are you?", "How tall are you?", "What do you weigh?"]) {
    await page.keyboard.press("Enter");
    await waitForFocus(page, `heading ${question}`);
    const stops = await tabTo(page, /^button Continue/);
    assert.equal(stops.length, 2, `There is more than the wheel: ${stops.join()}`);
  }
  await tabToAndPress(page, /^button Previous/);
  await waitForFocus(page, "heading How tall are you?");
});

journey(
  "a weight can be logged by keyboard, and nothing behind its sheet gets the focus",
  async ({ page, openAs }) => {
    await openAs("jonas", "/day");
    await page.getByText("Edit", { exact: true }).waitFor();
    await page.getByRole("button", { name: "Log", exact: true }).focus();
    await page.keyboard.press("Enter");
    await tabToAndPress(page, /^menuitem Weight/);
    await waitForFocus(page, "heading Log weight");
    const stops = await tabTo(page, /^button Save/);
    assert(stops.length < 6, `There is more than the sheet: ${stops.join()}`);
    await page.keyboard.press("Enter");
    await waitForFocus(page, "button Log");
    await tabToAndPress(page, /^button Edit Today/);
    await waitForFocus(page, "heading Edit today");
    await page.keyboard.press("Escape");
    await waitForFocus(page, "button Edit Today");
  },
);

journey("a screen reader announces each exercise of a workout", async ({ page, openAs }) => {
  await openAs("jonas", "/train");
  await page.getByRole("button", { name: "Start workout" }).waitFor();
  await tabToAndPress(page, /^button Start workout/);
  await waitForFocus(page, "heading Day 2");
  // The page opens before its workout is loaded.
  const next = page.getByRole("button", { name: "Next exercise" });
  await next.waitFor();
  for (const place of [2, 3]) {
    await tabToAndPress(page, /^button Next exercise/);
    await waitForFocus(page, new RegExp(`^heading .+, ${place} / 4$`));
  }
  await tabToAndPress(page, /^checkbox Mark set 1/);
  await waitForFocus(page, /^checkbox Mark set 1/);
  await tabToAndPress(page, /^button Back/);
  await waitForFocus(page, "button No, stay");
  await tabToAndPress(page, /^button Yes, leave/);
  await waitForFocus(page, "button Continue");
  await page.keyboard.press("Enter");
  await next.waitFor();
  await tabToAndPress(page, /^button Next exercise/);
  await tabToAndPress(page, /^button Finish workout/);
  await waitForFocus(page, "heading How was the workout?");
  // The workout's page has closed by then.
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await waitForFocus(page, "heading How was the workout?");
});

journey(
  "the coach's chat can be opened by keyboard, and nothing of the previous tab gets the focus",
  async ({ page, openAs }) => {
    await openAs("jonas", "/day");
    await page.getByText("Edit", { exact: true }).waitFor();
    await page.getByRole("button", { name: "Log", exact: true }).focus();
    await page.keyboard.press("Enter");
    await tabToAndPress(page, /^menuitem Message coach/);
    await waitForFocus(page, "heading Messages");
    const stops = await tabTo(page, /^button Back/);
    assert(stops.length < 6, `There is more than the chats: ${stops.join()}`);
  },
);

journey("after sending by keyboard, the focus stays in the message field", async ({ page, openAs }) => {
  await openAs("jonas", "/messages");
  // Until the conversations are there, the coach's is open.
  await page.getByRole("button", { name: /Sara Lindt/ }).waitFor();
  await tabToAndPress(page, /^button .*Sara Lindt/);
  await waitForFocus(page, "heading Sara Lindt");
  await tabTo(page, /^textbox Message Sara Lindt/);
  await page.keyboard.type("The last set was hard");
  await tabToAndPress(page, /^button Send/);
  await page.getByText("The last set was hard").waitFor();
  await page.keyboard.type("And the next");
  assert.equal(await page.getByRole("textbox").inputValue(), "And the next");
  await tabToAndPress(page, /^button Conversation actions/);
  await waitForFocus(page, /^menuitem /);
  await page.keyboard.press("Escape");
  await waitForFocus(page, "button Conversation actions");
});

journey("a field that has just opened gets the focus", async ({ page, platform, open, openAs, signIn }) => {
  await open();
  await signIn("lea");
  const code = page.getByTestId("two-factor-code");
  await code.waitFor();
  await waitForFocus(page, "textbox Verification code");
  await page.keyboard.type(await platform.control.twoFactorCode("lea"));
  await page.keyboard.press("Enter");
  await page.waitForURL("**/day");

  await openAs("jonas", "/more?section=weight");
  const waist = page.getByRole("button", { name: "Waist", exact: true });
  await waist.waitFor();
  const { x, y } = Object(await waist.boundingBox());
  // A double tap.
  for (const _ of [1, 2]) await page.touchscreen.tap(x + 10, y + 10);
  await waitForFocus(page, "textbox Waist");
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
  await tabToAndPress(page, /^button Clear search/);
  await page.keyboard.type("hike");
  assert.equal(await search.inputValue(), "hike");
  await page.getByRole("button", { name: "Hike" }).first().click();
  await waitForFocus(page, "heading Log activity");
});

journey("the focus moves to the heading of each page of a client", async ({ page, openAs }) => {
  await openAs("sara", "/coach/clients");
  await page.getByRole("button", { name: "Luis Ortega", exact: true }).waitFor();
  await tabToAndPress(page, /^button Luis Ortega/);
  await waitForFocus(page, "heading Luis Ortega");
  await tabToAndPress(page, /^button Training/);
  await waitForFocus(page, "heading Training");
  await page.keyboard.press("Escape");
  await waitForFocus(page, "heading Luis Ortega");
  await page.keyboard.press("Escape");
  await waitForFocus(page, "heading My clients");
});
