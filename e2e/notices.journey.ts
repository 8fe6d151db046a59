import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { journey } from "./app";
import { button, press } from "./on-page";
import { openPlan } from "./training-tab";
import { until } from "./until";

const NARROW = { viewport: { width: 360, height: 740 } };

const notice = (page: Page, text: string | RegExp): Locator =>
  page.getByTestId("notice").filter({ hasText: text });

/** A busy machine is slower than the person whom a notice waits for. */
const noticesStay = (page: Page) =>
  page.addInitScript(() => {
    const start = window.setTimeout;
    window.setTimeout = ((job: () => void, ms = 0) =>
      start(job, ms > 5000 && ms < 8000 ? 5 * ms : ms)) as typeof setTimeout;
  });

/** What could be pressed or typed into where the notice lies. */
async function beneath(shown: Locator): Promise<string[]> {
  await shown.waitFor();
  // It comes in from above.
  await shown.page().waitForTimeout(300);
  return shown.evaluate((own) => {
    const { left, right, top, bottom } = own.getBoundingClientRect();
    const found = new Set<string>();
    own.style.visibility = "hidden";
    for (const child of own.querySelectorAll<HTMLElement>("*")) child.style.pointerEvents = "none";
    const controls =
      "[role=button], [role=tab], [role=checkbox], [role=combobox], [role=link], input, textarea";
    for (let x = left + 1; x < right; x += 6)
      for (let y = top + 1; y < bottom; y += 6)
        for (const element of document.elementsFromPoint(x, y)) {
          if (own.contains(element)) continue;
          const control = element.closest(controls);
          if (control)
            found.add(control.getAttribute("aria-label") || control.textContent || control.tagName);
          break;
        }
    own.style.visibility = "";
    for (const child of own.querySelectorAll<HTMLElement>("*")) child.style.pointerEvents = "";
    return [...found];
  });
}

const search = (page: Page) => page.getByPlaceholder("Search foods, brands…");
const MEAL = /^(Breakfast|Lunch|Dinner|Snack)/;

journey(
  "of three foods added in a row the third and the second are taken back, while the next is searched for",
  async (visit) => {
    const { page, platform } = visit;
    await noticesStay(page);
    await visit.openAs("mia", "/day");
    await press(page, "Log");
    await page.getByText("Log food", { exact: true }).click();
    for (const food of ["Banana", "Mango", "Cucumber"]) {
      await page
        .getByRole("button", { name: `Add ${food},` })
        .first()
        .click();
      await notice(page, new RegExp(`^Added to .*${food}`)).waitFor();
    }
    const [title, ...others] = await beneath(notice(page, "Cucumber"));
    assert.match(title ?? "Lunch", MEAL);
    assert.deepEqual(others, []);
    await notice(page, "Cucumber").getByRole("button", { name: "Undo" }).click();
    await notice(page, "Mango").getByRole("button", { name: "Undo" }).click();
    await notice(page, "Banana").waitFor();
    await search(page).fill("hon");
    await page.getByRole("button", { name: "Open Honey" }).first().click();
    await page
      .getByText(/^Add to (Breakfast|Lunch|Dinner|Snack)$/)
      .last()
      .waitFor();
    // A notice that is touched beside its button goes, and nothing beneath it hears of that.
    const left = notice(page, "Banana");
    await left.getByText("Banana").click();
    await left.waitFor({ state: "detached" });
    await button(page, "Back").last().click();
    await button(page, "Close").last().click();
    await search(page).waitFor({ state: "detached" });
    const isGone = { method: "DELETE", path: "/nutrition-logs/*" };
    await until(
      async () => (await platform.control.requests(isGone)).length === 2,
      "two foods are taken back",
    );
  },
  { browser: NARROW },
);

journey(
  "after three foods in a row one touch frees the meal's name",
  async (visit) => {
    const { page } = visit;
    await noticesStay(page);
    await visit.openAs("mia", "/day");
    await press(page, "Log");
    await page.getByText("Log food", { exact: true }).click();
    for (const food of ["Banana", "Mango", "Cucumber"]) {
      await page
        .getByRole("button", { name: `Add ${food},` })
        .first()
        .click();
      await notice(page, new RegExp(`^Added to .*${food}`)).waitFor();
    }
    await notice(page, "Cucumber").getByText("Cucumber").click();
    await notice(page, "").waitFor({ state: "detached" });
    await page.getByRole("combobox", { name: "Log to meal" }).click();
    await page.getByText("Dinner", { exact: true }).last().click();
  },
  { browser: NARROW },
);

journey(
  "nothing that can be pressed lies beneath a notice",
  async (visit) => {
    const { page } = visit;
    await noticesStay(page);
    await visit.openAs("mia", "/day");
    await button(page, "Add 250 ml of water").click();
    assert.deepEqual(await beneath(notice(page, "Water")), [], "on a tab");

    await press(page, "Log");
    await page.getByText("Log food", { exact: true }).click();
    await page.getByRole("button", { name: "Add Banana," }).first().click();
    await notice(page, "Banana").waitFor();
    await page.getByRole("button", { name: "Open Mango" }).first().click();
    assert.deepEqual(await beneath(notice(page, "Banana")), [], "over a food");
    await visit.open("/train");
    await openPlan(page);
    await page.getByLabel("Start routine").filter({ hasText: "Start" }).click();
    await page.getByLabel("Mark set 1 as done").click();
    await press(page, "+ Add set");
    await page.getByLabel("Mark set 4 as done").click();
    await press(page, "Remove last set");
    const warning = notice(page, "Uncheck the set before removing it.");
    assert.deepEqual(await beneath(warning), [], "while the rest counts down");
    await page.getByRole("button", { name: /^Rest / }).click();
    await press(page, "Remove last set");
    assert.deepEqual(await beneath(warning), [], "in a workout");
  },
  { browser: NARROW },
);

journey(
  "a food of a template can be taken back after its editor has closed",
  async (visit) => {
    const { page } = visit;
    await noticesStay(page);
    await visit.openAs("sara", "/coach/nutrition");
    await page.getByRole("button", { name: /Two snacks/ }).click();
    await press(page, "Add food");
    await page.getByRole("button", { name: /^Add Banana/ }).click();
    assert.deepEqual(
      (await beneath(notice(page, "Banana"))).filter((name) => !/Breakfast|Snack/.test(name)),
      [],
      "in a sheet",
    );
    await press(page, "Close");
    await button(page, "Assign").waitFor();
    assert.deepEqual(await beneath(notice(page, "Banana")), [], "over a template");
    await press(page, "Back");
    await notice(page, "Banana").getByRole("button", { name: "Undo" }).click();
    await notice(page, "Removed").waitFor();
  },
  { browser: NARROW },
);
