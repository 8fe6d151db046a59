import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { shiftedDate } from "@/domain/dates";
import type { StoredWorkout } from "../dev-platform/workouts";
import ar from "../src/i18n/ar.json";
import de from "../src/i18n/de.json";
import { journey } from "./app";
import { until } from "./until";

/** Taps a control two pixels inside one of its edges. The tap fails if something else would take it. */
async function tapEdge(control: Locator, side: "right" | "bottom"): Promise<void> {
  await control.scrollIntoViewIfNeeded();
  const box = await control.boundingBox();
  assert(box);
  const x = side === "right" ? box.width - 2 : box.width / 2;
  await control.click({ position: { x, y: side === "bottom" ? box.height - 2 : box.height / 2 } });
}

/** All that a screen reader says on a page: labels replace the visible text. */
const heardOn = (page: Page): Promise<string> =>
  page.evaluate(`{
    const CONTROLS = ["button", "tab", "link", "img", "checkbox", "radio", "combobox", "slider"];
    const heard = (node, isReplaced) => {
      if (node.nodeType === Node.TEXT_NODE) return isReplaced ? "" : node.data;
      if (node.nodeType !== Node.ELEMENT_NODE || node.ariaHidden === "true") return "";
      if (getComputedStyle(node).display === "none") return "";
      const name = node.ariaLabel;
      const replaces = name && (CONTROLS.includes(node.role) || node.childElementCount === 0);
      const inner = [...node.childNodes].map((child) => heard(child, isReplaced || replaces));
      return [name, node.ariaValueText, ...inner].filter(Boolean).join(" ");
    };
    heard(document.body, false);
  }`);

/** In German "2,122" means a little more than two. */
async function hearsInGerman(page: Page, expected: string): Promise<void> {
  const heard = await heardOn(page);
  assert(heard.includes(expected), heard);
  assert.doesNotMatch(heard, /\d,\d{3}/);
}

journey(
  "on a narrow phone in German a tap at the edge of a measurement's control hits it",
  async ({ page, openAs }) => {
    await openAs("mia", "/more?section=weight");
    await tapEdge(page.getByRole("tab", { name: "4 Wo." }), "bottom");
    await page.getByRole("tab", { name: "4 Wo.", selected: true }).waitFor();
    await tapEdge(page.getByRole("button", { name: "Messung bearbeiten" }).first(), "right");
    await page.getByRole("textbox", { name: "Taille" }).waitFor();

    const yesterday = shiftedDate(new Date(), -1);
    // On a Monday no day of the week has gone by.
    if (yesterday.getDay() === 0) return;
    await openAs("mia", "/nutrition");
    const weekday = yesterday.toLocaleDateString("de", { weekday: "long" });
    await page.getByRole("button", { name: new RegExp(`^${weekday}`) }).click();
    await page.getByText(/^\d,\d{3} \/ 2,050 kcal$/).waitFor();
    await hearsInGerman(page, "/ 2.050 kcal");
  },
  { language: "de" },
);

journey(
  "on a narrow phone in German a tap at the edge of a coach's control hits it",
  async ({ page, openAs }) => {
    await openAs("sara", "/coach/clients");
    await tapEdge(page.getByRole("button", { name: "Jonas Keller" }), "right");
    await page.waitForURL(/client-hub|user-jonas/);
    await openAs("sara", "/coach/clients");
    await tapEdge(page.getByRole("button", { name: "Nachricht" }).first(), "right");
    await page.waitForURL(/\/coach\/messages/);

    await openAs("sara", "/coach/nutrition");
    await page.getByRole("button", { name: /^Two snacks/ }).click();
    await tapEdge(page.getByRole("button", { name: "Kohlenhydrate", exact: true }), "bottom");
    await page.locator('[aria-label="Kohlenhydrate"][aria-selected="true"]').waitFor();
    await tapEdge(page.getByRole("button", { name: "Kohlenhydrate", exact: true }), "bottom");
    await page.getByText("2,122").first().waitFor();
    await hearsInGerman(page, "2.122");
    await openAs("sara", "/coach/dashboard");
    await page.getByText("Meine Kunden").waitFor();
    await hearsInGerman(page, "Meine Kunden");
  },
  { language: "de" },
);

journey(
  "on a narrow phone in Arabic the days until the next period aren't cut off beside another card",
  async ({ page, platform, openAs }) => {
    const ids = ["cycle", "mindfulMinutes"];
    const chosen = { id: "user-mia", order: ids, visible: ids, sharedWithCoach: [] };
    await platform.control.putRecord({ table: "dayMetricPreferences", row: chosen });
    await openAs("mia", "/day");
    const next = await page.getByText(/^بقي نحو \d+/).elementHandle();
    await page.waitForFunction((line) => line && line.scrollWidth <= line.clientWidth, next);
  },
  { language: "ar" },
);

journey(
  "on a narrow phone a meal plan's days aren't cut off",
  async ({ page, openAs }) => {
    await openAs("ben", "/nutrition");
    await page.getByRole("button", { name: de.edit, exact: true }).click();
    const sunday = page.getByRole("tab", { name: "So", exact: true });
    const strip = await sunday.locator("../..").elementHandle();
    await page.waitForFunction((days) => days && days.scrollWidth <= days.clientWidth, strip);
  },
  { language: "de" },
);

/** Letters as large as a phone lets somebody set them. */
const withLargestLetters = (page: Page) =>
  page.addInitScript(`{
    const letters = new CSSStyleSheet();
    letters.replaceSync("html { text-size-adjust: 200% !important }");
    document.adoptedStyleSheets = [letters];
  }`);

const boxOf = async (text: Locator) => {
  const box = await text.boundingBox();
  assert(box);
  return { ...box, end: box.x + box.width };
};

/** Waits until a line is completely visible, neither clipped nor covered. */
const isSeen = (line: Locator) =>
  until(
    () =>
      line.evaluate((shown) => {
        const { left, width, top, height } = shown.getBoundingClientRect();
        return [0.25, 0.75].every((share) =>
          shown.contains(document.elementFromPoint(left + width / 2, top + share * height)),
        );
      }),
    `${line} can't be read`,
  );

const SMALLEST = { browser: { viewport: { width: 360, height: 640 } } };

journey(
  "with the largest letters on the smallest phone a food's name and calories aren't cut off",
  async ({ page, openAs }) => {
    await withLargestLetters(page);
    await openAs("rosa", "/nutrition");
    // In the evening the page opens with dinner.
    await page.getByRole("tab", { name: "Lunch" }).click();
    await page.getByText("Apple", { exact: true }).scrollIntoViewIfNeeded();
    const row = await boxOf(page.getByRole("button", { name: "Add to Lunch" }));
    const name = await boxOf(page.getByText("Apple", { exact: true }));
    const calories = await boxOf(page.getByText("94 kcal", { exact: true }));
    assert(name.width > 40 && calories.end <= row.end, "the food or its calories are cut");
  },
  SMALLEST,
);

journey(
  "with the largest letters on the smallest phone a workout's figures don't overlap, and the amount of water fits its drop",
  async ({ page, open, openAs }) => {
    await withLargestLetters(page);
    await openAs("jonas", "/train");
    await page.getByRole("button", { name: "Start workout" }).click();
    const last = page.getByText(/^Last time: [\d.]+kg × \d+$/).first();
    await last.scrollIntoViewIfNeeded();
    await isSeen(last);
    await page.getByRole("textbox", { name: "Set 1 weight" }).fill("250");
    await page.getByRole("textbox", { name: "Set 1 reps" }).fill("50");
    await page.getByRole("checkbox", { name: "Mark set 1" }).click();
    const volume = await boxOf(page.getByText("12500", { exact: true }));
    const duration = await boxOf(page.getByText(/^00:\d\d$/).last());
    assert(duration.end < volume.x, "the time runs into the weight lifted");

    const next = page.getByRole("button", { name: "Next exercise" });
    const finish = page.getByRole("button", { name: "Finish workout" });
    while (!(await finish.isVisible())) await next.click();
    await finish.click();
    await page.getByRole("button", { name: "Save and end workout" }).click();
    await page.getByRole("heading", { name: "History" }).waitFor();
    const before = await boxOf(page.getByText(/^Day \d$/).last());
    const when = await boxOf(page.getByText(/\d kg$/).last());
    // The sheet may still be opening, so only horizontal positions can be compared.
    assert(when.x < before.end, "an earlier workout's name is torn beside its day");

    await open("/day");
    await page.getByRole("button", { name: "Hydration: 0.95 L" }).click();
    const drop = await boxOf(page.getByRole("img", { name: /^48% of your/ }));
    const share = await boxOf(page.getByText("48%", { exact: true }));
    assert(share.width < 0.7 * drop.width, "white figures stand beside the water");
  },
  SMALLEST,
);

journey(
  "with the largest letters on the smallest phone no notice, menu or closing button is cut off",
  async ({ page, openAs }) => {
    await withLargestLetters(page);
    await openAs("jonas", "/day");
    await page.getByRole("button", { name: "250 ml Wasser hinzufügen" }).click();
    const notice = await boxOf(page.getByText("Getränk erfasst"));
    const undo = await boxOf(page.getByRole("button", { name: "Rückgängig" }));
    assert(undo.y >= notice.y + notice.height, "the button takes the notice's room");

    await page.getByRole("button", { name: "Erfassen", exact: true }).click();
    await page.getByRole("menuitem", { name: "Coach schreiben" }).waitFor();
    // The menu springs open, and for a moment is larger than it stays.
    const width = await page.getByText("Coach schreiben").evaluate((words) => words.clientWidth);
    assert(width > 0 && width <= 104, "the menu's words lie over each other");

    await openAs("jonas", "/more?view=settings");
    await page.getByRole("button", { name: /^Jonas Keller/ }).click();
    await page.getByRole("button", { name: "Passwort ändern" }).click();
    assert((await boxOf(page.getByRole("button", { name: "Abbrechen" }))).x >= 0, "nobody can cancel");

    await openAs("sara", "/coach/dashboard");
    await page.getByRole("button", { name: "Navigation öffnen" }).click();
    assert(
      (await boxOf(page.getByRole("button", { name: "Schließen" }))).end <= 360,
      "nobody can close the menu",
    );
  },
  { browser: SMALLEST.browser, language: "de" },
);

journey(
  "with the largest letters on the smallest phone the offline banner doesn't cover the tabs of Fitness",
  async ({ page, openAs }) => {
    await withLargestLetters(page);
    await openAs("jonas", "/more");
    const name = page.getByText("Gesundheit", { exact: true });
    const before = await boxOf(name);
    await page.context().setOffline(true);
    const notice = await boxOf(page.getByText(/^Offline — /).filter({ visible: true }));
    const { y } = await boxOf(name);
    assert(y === before.y, "the notice moves what somebody may be about to touch");
    assert(notice.y + notice.height <= y, "the notice lies on the names");
  },
  { browser: SMALLEST.browser, language: "de" },
);

for (const letters of ["usual", "the largest"] as const)
  journey(
    `on a narrow phone in Arabic with ${letters} letters the offline badge has its own place in a coach's header`,
    async ({ page, openAs }) => {
      if (letters === "the largest") await withLargestLetters(page);
      for (const [path, name] of [
        ["/coach/settings?settingsPage=learn", ar["app.sheet.back"]],
        ["/coach/settings?settingsPage=profile", ar["coachProfile.preview"]],
        ["/coach/messages?client=user-jonas", ar["chat.clearChat"]],
      ] as const) {
        await openAs("sara", path);
        const button = page.getByRole("button", { name, exact: true });
        const before = await boxOf(button);
        await page.context().setOffline(true);
        const badge = await boxOf(page.getByText(ar["offline.badge"], { exact: true }));
        assert.deepEqual(await boxOf(button), before, `${path}: a button moves`);
        const title = await boxOf(page.getByRole("heading").first());
        assert(badge.end <= title.x || badge.y >= title.y + title.height, `${path}: the title is covered`);
        // The button is in the middle of the header.
        const end = 2 * before.y + before.height;
        assert(badge.y + badge.height <= end, `${path}: the badge lies on the page`);
        await page.context().setOffline(false);
      }
    },
    { language: "ar" },
  );

journey(
  "with the largest letters on the smallest phone the next question of the onboarding is in view",
  async ({ page, open }) => {
    await withLargestLetters(page);
    await open();
    await page.getByRole("button", { name: "Get started" }).click();
    await page.getByRole("radio", { name: "Prefer not to say" }).click();
    await page.getByRole("button", { name: "Continue" }).click();
    const question = page.getByRole("heading", { name: "How old are you?" });
    await question.waitFor();
    await page.waitForFunction(
      (heading) => heading && heading.getBoundingClientRect().top > 60,
      await question.elementHandle(),
    );
  },
  SMALLEST,
);

for (const [language, texts] of Object.entries({ de, ar }) as ["de" | "ar", typeof de][])
  journey(
    `with the largest letters on the smallest phone each preselected answer is in view (${language})`,
    async ({ page, open }) => {
      await withLargestLetters(page);
      await open();
      await page.getByRole("button", { name: texts["app.onboarding.page.getStarted"] }).click();
      const goOn = page.getByRole("button", { name: texts["app.auth.continue"], exact: true });
      await page.getByTestId("gender-female").click();
      await goOn.click();
      for (const [question, figure] of [
        ["app.onboarding.basics.ageTitle", "25"],
        ["app.onboarding.basics.heightTitle", "175"],
        ["app.onboarding.basics.weightTitle", "75"],
      ] as const) {
        const wheel = page.getByRole("slider", { name: texts[question] });
        await isSeen(wheel.getByText(figure, { exact: true }));
        await goOn.click();
      }
      for (const answer of [
        "app.auth.profile.goal.maintenance",
        "app.onboarding.training.level.beginner",
        "app.onboarding.storage.serverTitle",
      ] as const) {
        const chosen = page.getByRole("radio", { name: texts[answer], checked: true });
        await isSeen(chosen.getByText(texts[answer], { exact: true }));
        // A part of the other answer has to be visible, or nobody would look for it.
        const other = page.getByRole("radio", { checked: false }).last();
        if (answer === "app.onboarding.storage.serverTitle") await isSeen(other.locator("> *").first());
        await goOn.click();
      }
      await page.getByTestId("accept-privacy").waitFor();
      const draft = await page.evaluate(() => localStorage.getItem("korvane-onboarding-draft"));
      const { ageYears, heightCm, weightKg, goal, level, dataStorageMode } = JSON.parse(draft ?? "").answers;
      assert.deepEqual([ageYears, heightCm, weightKg], [25, 175, 75]);
      assert.deepEqual([goal, level, dataStorageMode], ["maintenance", "beginner", "server"]);
    },
    { browser: SMALLEST.browser, language },
  );

journey(
  "with the largest letters on the smallest phone the hours slept don't overlap their ring",
  async ({ page, openAs }) => {
    await withLargestLetters(page);
    await openAs("jonas", "/workbench/dialog-host?bare=1");
    await page.getByRole("button", { name: "sleep", exact: true }).click();
    const ring = page.getByRole("slider", { name: "ساعات النوم" });
    // Waits until the sheet has opened.
    await ring.click({ trial: true });
    const hours = await boxOf(page.getByText(/^\d+ س \d+ د$/).last());
    assert(hours.y + hours.height <= (await boxOf(ring)).y, "the hours lie on the ring");
  },
  { browser: SMALLEST.browser, language: "ar" },
);

journey(
  "on a narrow phone in Arabic the last workout's sets aren't cut off",
  async ({ page, platform: { control }, openAs }) => {
    for (const workout of (await control.records("workouts")) as StoredWorkout[]) {
      if (workout.clientId !== "user-jonas") continue;
      const setData = [{ reps: 12, weight: 102.5, completed: true }];
      const row = { ...workout, exercises: workout.exercises?.map((one) => ({ ...one, setData })) };
      await control.putRecord({ table: "workouts", row });
    }
    await openAs("jonas", "/train");
    await page.getByRole("button", { name: "ابدأ الحصة" }).click();
    const last = await page.getByText("102.5 كغ × 12").first().elementHandle();
    await page.waitForFunction((line) => line && line.scrollWidth <= line.clientWidth, last);
  },
  { language: "ar" },
);

journey(
  "on the smallest phone with the largest letters the button that saves a new password can be read",
  async ({ page, open }) => {
    await withLargestLetters(page);
    await open("/auth/reset-password");
    const label = await boxOf(page.getByText(de["app.auth.reset.save"], { exact: true }));
    assert(label.width > 100, `the label is shrunk or cut: ${label.width}`);
  },
  { browser: SMALLEST.browser, language: "de" },
);

journey(
  "on a narrow phone exercises can be told apart whose names differ at the end",
  async ({ page, openAs }) => {
    await openAs("mia", "/workbench/exercise-picker?bare=1");
    await page.getByRole("button", { name: "open add" }).click();
    await page.getByRole("button", { name: "Search exercises" }).click();
    await page.getByRole("textbox", { name: "Search exercises" }).fill("dumbbell one arm");
    const name = page.getByText("Dumbbell one arm preacher curl", { exact: true }).last();
    const isWhole = (line: Element) =>
      line.scrollWidth <= line.clientWidth && line.scrollHeight <= line.clientHeight;
    assert(await name.evaluate(isWhole), "the list cuts it off");
    await page.getByRole("button", { name: "About: Dumbbell one arm preacher curl" }).click();
    const title = page.getByRole("heading", { name: /preacher/ });
    assert(await title.evaluate(isWhole), "its own page cuts it off");
  },
);

journey(
  "on the smallest phone saving a measurement moves the focus to an invalid field",
  async ({ page, openAs }) => {
    await openAs("jonas", "/more?section=weight");
    await page.getByRole("button", { name: "Edit measurement" }).first().click();
    await page.getByRole("textbox", { name: "Weight" }).fill("8250");
    await page.getByRole("button", { name: "Save" }).click();
    await page.getByText("25–300").waitFor();
    await page.waitForFunction(() => document.activeElement?.getAttribute("aria-label") === "Weight");
  },
  SMALLEST,
);

journey(
  "on the most common phone in Arabic the way to a new password is in view after a wrong one",
  async ({ page, open, signIn }) => {
    await open();
    await signIn("mia", "wrong password");
    await page.getByText(ar["app.auth.errors.invalidCredentials"]).waitFor();
    await isSeen(page.getByText(ar["app.auth.forgotLink"]));
  },
  { language: "ar" },
);
