import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { journey } from "./app";
import { button, field } from "./on-page";

/** Answers the open question. */
async function answer(page: Page, name: string) {
  await button(page, name).click();
  await button(page, name).waitFor({ state: "detached" });
}

journey(
  "leaving a page with unsaved input needs a confirmation, by its arrow and by the back key",
  async ({ page, openAs, platform }) => {
    await openAs("sara", "/coach/settings?settingsPage=profile");
    const ways = {
      arrow: () => button(page, "Back").click(),
      "back key": () => page.keyboard.press("Escape"),
    };
    await page.getByLabel("Bio").fill("Strong at every age.");
    for (const [way, go] of Object.entries(ways)) {
      await go();
      await answer(page, "Keep editing");
      assert.equal(await page.getByLabel("Bio").inputValue(), "Strong at every age.", way);
    }

    // While the save is in flight, the app doesn't ask.
    await platform.control.fault({ method: "PATCH", path: "/coaches/profile", delay: 2000 });
    await button(page, "Save").click();
    await button(page, "Back").click();
    await page.getByText("Learn Korvane").waitFor();
    await page.getByText("Settings saved").waitFor();
    assert.equal(await button(page, "Keep editing").count(), 0);
  },
);

journey(
  "a long form with unsaved input needs a confirmation when it is swiped away or tapped beside",
  async ({ page, openAs }) => {
    await openAs("daniel", "/company/coaches");
    await button(page, "Add coach").click();
    const name = field(page, "Coach");
    await name.fill("Hannah");
    const ways = {
      "a swipe": async () => {
        const heading = page.getByText("Add coach", { exact: true }).last();
        // Waits until the sheet has risen.
        await heading.hover();
        const title = await heading.boundingBox();
        assert.ok(title);
        await page.mouse.move(title.x + 20, title.y + 5);
        await page.mouse.down();
        for (let step = 1; step <= 10; step += 1) {
          await page.mouse.move(title.x + 20, title.y + 60 * step);
          // A busy browser merges the moves of one frame, and a single jump is no swipe.
          await page.evaluate(() => new Promise(requestAnimationFrame));
        }
        await page.mouse.up();
      },
      "a tap beside it": () => page.mouse.click(200, 4),
      "its button": () => button(page, "Close").click(),
    };
    for (const [way, go] of Object.entries(ways)) {
      await go();
      await answer(page, "Keep editing");
      assert.equal(await name.inputValue(), "Hannah", way);
      await button(page, "Save").waitFor();
      await name.click({ timeout: 5000 });
    }
    await button(page, "Close").click();
    await answer(page, "Discard");
    await name.waitFor({ state: "detached" });
  },
);

journey("unsaved girths and macros are only discarded after a confirmation", async ({ page, openAs }) => {
  await openAs("mia", "/workbench/dialog-host?bare=1");
  await button(page, "measure").click();
  const waist = field(page, "Waist (cm)");
  await waist.fill("71.5");
  await page.keyboard.press("Escape");
  await answer(page, "Keep editing");
  assert.equal(await waist.inputValue(), "71.5");
  await button(page, "Cancel").click();
  await waist.waitFor({ state: "detached" });

  await openAs("mia", "/day");
  await button(page, "Log").click();
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await button(page, "Quick add").first().click();
  await field(page, "Protein").fill("30");
  await button(page, "Back").last().click();
  await answer(page, "Keep editing");
  assert.equal(await field(page, "Protein").inputValue(), "30");
  await button(page, "Log food").last().click();
  await page.getByText("Logged", { exact: true }).waitFor();
  assert.equal(await button(page, "Keep editing").count(), 0);
});

journey(
  "a form left during its save asks for a confirmation, keeps its input after a refusal, and closes after a success",
  async ({ page, openAs, platform }) => {
    const later = { method: "POST", path: "/company/coaches", delay: 3000, times: 1 };
    await openAs("daniel", "/company/coaches");
    await button(page, "Add coach").click();
    const typed = { Coach: "Hannah", Email: "hannah@example.com", Phone: "123", Password: "korvane-demo" };
    for (const [label, text] of Object.entries(typed)) await field(page, label).fill(text);

    await platform.control.fault({ ...later, status: 409, body: { error: "Not today" } });
    await button(page, "Save").click();
    await button(page, "Close").click();
    await answer(page, "Keep editing");
    await page.getByText("Not today").waitFor();
    for (const [label, text] of Object.entries(typed))
      assert.equal(await field(page, label).inputValue(), text);

    await platform.control.fault(later);
    await button(page, "Save").click();
    await button(page, "Close").click();
    await button(page, "Keep editing").waitFor();
    await field(page, "Password").waitFor({ state: "detached" });
    await button(page, "Keep editing").waitFor({ state: "detached" });
    await page.getByText("9 coaches in your company").waitFor();
  },
);

journey(
  "an unsaved photo is only discarded after a confirmation, a saved one needs none",
  async ({ page, openAs }) => {
    await openAs("mia", "/workbench/dialog-host?bare=1");
    const take = async () => {
      await button(page, "photo").press("Enter");
      const chosen = page.waitForEvent("filechooser");
      await page.getByText("Upload", { exact: true }).click();
      await (await chosen).setFiles("assets/images/exercise-filter/dumbel.png");
      await page.getByRole("button", { name: "Save", disabled: false }).waitFor();
    };
    const title = page.getByText("Add Progress Photo");
    await take();
    await page.keyboard.press("Escape");
    await answer(page, "Keep editing");
    await page.getByText("New photo").waitFor();
    await button(page, "Cancel").click();
    await title.waitFor({ state: "detached" });

    await take();
    await button(page, "Save").click();
    await page.getByText("Progress photo saved.").waitFor();
    await page.keyboard.press("Escape");
    await title.waitFor({ state: "detached" });
    assert.equal(await button(page, "Keep editing").count(), 0);
  },
);

journey(
  "an unsent report or note is only discarded after a confirmation, or by its own cancel button",
  async ({ page, openAs }) => {
    await openAs("jonas", "/messages");
    await page.getByText("Sara Lindt").first().click();
    const open = async (entry: string) => {
      await button(page, "Conversation actions").click();
      await page.getByText(entry, { exact: true }).click();
    };
    const ways = {
      "the back key": () => page.keyboard.press("Escape"),
      "a tap beside it": () => page.mouse.click(200, 4),
      "its cross": () => button(page, "Close").last().click(),
    };
    const forms = [
      { entry: "Report", label: "Add details (optional)", answer: "Cancel" },
      { entry: "Block coach", label: "Note to your coach (optional)", answer: "Stay with my coach" },
    ];
    for (const { entry, label, answer: no } of forms) {
      await open(entry);
      const text = page.getByLabel(label);
      await text.fill("He was rude.");
      for (const [way, go] of Object.entries(ways)) {
        await go();
        await answer(page, "Keep editing");
        assert.equal(await text.inputValue(), "He was rude.", way);
      }
      await button(page, no).click();
      await text.waitFor({ state: "detached" });
    }

    await open("Report");
    await page.getByLabel("Add details (optional)").fill("He was rude.");
    await page.getByText("Spam or scam").click();
    await button(page, "Send report").click();
    await page.getByLabel("Add details (optional)").waitFor({ state: "detached" });
    assert.equal(await button(page, "Keep editing").count(), 0);
  },
);
