import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { journey } from "./app";
import { button, press, scrollTo } from "./on-page";
import { SLOWNESS } from "./timeouts";
import { openPlan } from "./training-tab";
import { until } from "./until";

const NARROW = { viewport: { width: 360, height: 740 } };

const notice = (page: Page, text: string | RegExp): Locator =>
  page.getByTestId("notice").filter({ hasText: text });

/** Notices stay longer, since a busy machine is slower than a person. */
const noticesStay = (page: Page) =>
  page.addInitScript((times) => {
    const start = window.setTimeout;
    window.setTimeout = ((job: () => void, ms = 0) =>
      start(job, ms > 5000 && ms < 8000 ? times * ms : ms)) as typeof setTimeout;
  }, 5 * SLOWNESS);

/** Titles of a head that can be pressed: a touch on the notice frees them. */
const TITLES = /^(Log to meal|Add to meal|Name)$/;

/** For a control that is partly covered by a notice, this visible height is enough: 40, with a tolerance of 2. */
const ENOUGH = 38;

/** The controls that a notice covers, and that can't be scrolled out from beneath it. */
async function beneath(shown: Locator): Promise<string[]> {
  await shown.waitFor();
  await shown.page().evaluate(() => {
    for (const part of document.querySelectorAll("*")) part.scrollTop = 0;
  });
  // Waits until the notice has slid in.
  await shown.click({ trial: true });
  const names = await shown.evaluate((own, enough) => {
    const notice = own.getBoundingClientRect();
    const roles = ["button", "link", "tab", "switch", "checkbox", "radio", "menuitem", "combobox", "slider"];
    const controls = [...roles.map((role) => `[role=${role}]`), "input", "textarea"].join();
    const found = new Set<string>();
    for (let x = notice.left + 1; x < notice.right; x += 6)
      for (let y = notice.top + 1; y < notice.bottom; y += 6) {
        // Skips the notice and the elements that contain it.
        const control = document
          .elementsFromPoint(x, y)
          .find((element) => !own.contains(element) && !element.contains(own))
          ?.closest(controls);
        if (!control) continue;
        // Some controls have a child that extends their touch area.
        const boxes = [control, ...control.children].map((element) => element.getBoundingClientRect());
        const above = notice.top - Math.min(...boxes.map(({ top }) => top));
        const below = Math.max(...boxes.map(({ bottom }) => bottom)) - notice.bottom;
        if (Math.max(above, below) < enough)
          found.add(control.getAttribute("aria-label") || control.textContent || control.tagName);
      }
    return [...found];
  }, ENOUGH);
  return names.filter((name) => !TITLES.test(name));
}

/** Opens the search for food from the Day tab, and adds these one after the other. */
async function addFoods(page: Page, ...foods: string[]): Promise<void> {
  await press(page, "Log");
  await page.getByText("Log food", { exact: true }).click();
  for (const food of foods) {
    const add = page.getByRole("button", { name: `Add ${food},` }).first();
    await scrollTo(page, add);
    await add.click();
    await notice(page, new RegExp(`^Added to .*${food}`)).waitFor();
  }
}

const search = (page: Page) => page.getByPlaceholder("Search foods, brands…");

journey(
  "of three foods added in a row, the last two can be undone one after the other",
  async (visit) => {
    const { page, platform } = visit;
    await noticesStay(page);
    await visit.openAs("mia", "/day");
    await addFoods(page, "Banana", "Mango", "Cucumber");
    assert.deepEqual(await beneath(notice(page, "Cucumber")), []);
    await notice(page, "Cucumber").getByRole("button", { name: "Undo" }).click();
    await notice(page, "Mango").getByRole("button", { name: "Undo" }).click();
    await notice(page, "Banana").waitFor();
    await search(page).fill("hon");
    await page.getByRole("button", { name: "Open Honey" }).first().click();
    await page
      .getByText(/^Add to (Breakfast|Lunch|Dinner|Snack)$/)
      .last()
      .waitFor();
    // A touch beside its button closes the notice, and doesn't reach anything beneath it.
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
  "one tap closes the notices of three foods, and uncovers the choice of the meal",
  async (visit) => {
    const { page } = visit;
    await noticesStay(page);
    await visit.openAs("mia", "/day");
    await addFoods(page, "Banana", "Mango", "Cucumber");
    await notice(page, "Cucumber").getByText("Cucumber").click();
    await notice(page, "").waitFor({ state: "detached" });
    await page.getByRole("combobox", { name: "Log to meal" }).click();
    await page.getByText("Dinner", { exact: true }).last().click();
  },
  { browser: NARROW },
);

journey(
  "a notice covers no control",
  async (visit) => {
    const { page } = visit;
    await noticesStay(page);
    await visit.openAs("mia", "/day");
    await button(page, "Add 250 ml of water").click();
    assert.deepEqual(await beneath(notice(page, "Water")), [], "on a tab");

    await addFoods(page, "Banana");
    await page.getByRole("button", { name: "Open Mango" }).first().click();
    assert.deepEqual(await beneath(notice(page, "Banana")), [], "over a food");
    await press(page, "Back");
    await press(page, "Close");
    await page.getByRole("tab", { name: "Train", exact: true }).click();
    await button(page, "Start workout").waitFor();
    assert.deepEqual(await beneath(notice(page, "Banana")), [], "on a tab that begins a workout");
    await openPlan(page);
    const start = page.getByLabel("Start routine").filter({ hasText: "Start" });
    await start.waitFor();
    assert.deepEqual(await beneath(notice(page, "Banana")), [], "over a plan");
    await start.click();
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
  "a notice too narrow for a food's energy leaves it out whole",
  async (visit) => {
    const { page } = visit;
    await noticesStay(page);
    await visit.openAs("mia", "/day");
    await press(page, "Log");
    await page.getByText("Log food", { exact: true }).click();
    await search(page).fill("Chicken curry with rice");
    await button(page, /^Add Chicken curry with rice,/)
      .first()
      .click();
    const parts = ["Chicken curry with rice", /kcal/].map((text) => notice(page, "Added").getByText(text));
    const [name, energy] = await Promise.all(parts.map((part) => part.boundingBox()));
    // The second line is hidden.
    assert(name && energy && energy.y >= name.y + name.height);
  },
  { browser: NARROW },
);

journey(
  "offline, a drink's notice isn't truncated, and a food's covers no control",
  async ({ page, openAs }) => {
    await noticesStay(page);
    await openAs("mia", "/day");
    await addFoods(page, "Banana");
    await page.context().setOffline(true);
    await page.getByRole("button", { name: "Add Mango," }).first().click();
    assert.deepEqual(await beneath(notice(page, "Saved offline")), []);
    // Its text receives touches only after a moment, unlike the notice itself.
    await notice(page, "").getByText("Saved offline").click();
    await press(page, "Close");

    const banner = page.getByText(/^Offline — /).locator("..");
    await banner.waitFor();
    const opacity = () => banner.evaluate((element) => getComputedStyle(element).opacity);
    assert.equal(await opacity(), "1");
    await press(page, "Add 250 ml of water");
    const message = notice(page, "").getByText("Saved offline — will sync when you reconnect");
    await message.waitFor();
    const hidden = await message.evaluate(({ scrollWidth, clientWidth, scrollHeight, clientHeight }) => [
      scrollWidth - clientWidth,
      scrollHeight - clientHeight,
    ]);
    assert.deepEqual(hidden, [0, 0]);
    assert.equal(await opacity(), "0");
  },
  { browser: NARROW },
);

journey(
  "a food added to a template can be undone after its editor has closed",
  async (visit) => {
    const { page } = visit;
    await noticesStay(page);
    await visit.openAs("sara", "/coach/nutrition");
    await page.getByRole("button", { name: /Two snacks/ }).click();
    await press(page, "Add food");
    await page.getByRole("button", { name: /^Add Banana/ }).click();
    assert.deepEqual(await beneath(notice(page, "Banana")), [], "in a sheet");
    await press(page, "Close");
    await button(page, "Assign").waitFor();
    assert.deepEqual(await beneath(notice(page, "Banana")), [], "over a template");
    await press(page, "Back");
    await notice(page, "Banana").getByRole("button", { name: "Undo" }).click();
    await notice(page, "Removed").waitFor();
  },
  { browser: NARROW },
);

journey(
  "a long button doesn't tear a failure's words apart",
  async ({ page, open }) => {
    await open("/workbench/notices?bare=1");
    await press(page, "long");
    const words = await notice(page, /^The connection broke/)
      .getByText(/^The/)
      .first()
      .boundingBox();
    assert(words && words.width > 150, `only ${words?.width} px are left for the text`);
  },
  { browser: NARROW },
);
