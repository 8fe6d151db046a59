import assert from "node:assert/strict";
import type { AdherenceDay, MealLog } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { button, press } from "./on-page";
import { until } from "./until";

/** Delays every response. */
const SLOWLY = { path: "/*", delay: 2000 };

/** Tells a meal in one sentence, up to the list of its foods. */
async function tell({ page }: Visit, sentence: string, meal?: string) {
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await press(page, "Voice log");
  await page.getByLabel("Or say or type what you ate").fill(sentence);
  await press(page, "Find foods");
  await button(page, /^Log \d food/).waitFor();
  if (meal) await press(page, meal);
}

/** What the platform holds of today: each food with its amount, and a mark if it ticks a planned one off. */
async function eaten({ page, platform }: Visit): Promise<string[]> {
  const read = async (path: string) =>
    (await (await page.request.get(`${platform.origin}/api${path}`)).json()).data;
  const meals: MealLog[] = (await read("/daily-logs"))?.mealLogs ?? [];
  const records: AdherenceDay["records"] = (await read("/meal-plan-adherence"))?.records;
  return meals
    .filter(({ status }) => status === "approved")
    .flatMap(({ id, notes, foods }) =>
      (foods ?? []).map(({ food, quantity }) => {
        const isTicked = records?.some(({ mealLogId }) => mealLogId === id);
        return `${localizedName(food?.name) || notes} ${quantity}${isTicked ? " as planned" : ""}`;
      }),
    )
    .sort();
}

journey("all foods of a sentence are logged although the app closes a second later", async (visit) => {
  const { page, platform, open, openAs } = visit;
  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("rosa", "/day");
  // The library knows neither of the last two.
  const known = "300 g salmon and 110 g egg and 100 g couscous and 150 g broccoli";
  await tell(visit, `${known} and 100 g qwzx and 50 g vbnm`, "Dinner");
  await platform.control.fault(SLOWLY);
  await press(page, "Log 6 foods");
  await page.waitForTimeout(1000);
  await page.goto("about:blank");

  await open("/day");
  await page.getByRole("tab", { name: "Dinner" }).click();
  await page.getByRole("checkbox", { name: /^Salmon, 300 g · 624 kcal/, checked: true }).waitFor();
  await platform.control.clearFaults();
  // A request that was in flight when the app closed is retried only after a minute.
  await page.evaluate("sleepFor(61_000)");
  await until(async () => (await eaten(visit)).length === 6, "Some of the foods never arrived", {
    seconds: 45,
  });
  assert.deepEqual(await eaten(visit), [
    "Broccoli 150",
    "Couscous, cooked 100",
    "Egg 110",
    "Salmon 300 as planned",
    "qwzx 100",
    "vbnm 50",
  ]);
});

journey("replacing a recognised food keeps the typed amount", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  const before = await eaten(visit);
  await tell(visit, "100 g chicken and 110 g egg");
  const replace = async (name: RegExp, other: string, typed?: string) => {
    await press(page, name);
    if (typed) await page.getByRole("textbox").last().fill(typed);
    await press(page, "Change food");
    await page.getByRole("textbox").last().fill(other);
    await press(page, new RegExp(`^${other}`));
  };
  await replace(/^Chicken/, "Salmon, breaded", "220");
  // An amount that wasn't edited becomes the new food's serving.
  await replace(/^Egg/, "Banana, organic");
  await press(page, "Log 2 foods");
  await page.getByText("2 foods added").waitFor();
  await until(async () => (await eaten(visit)).length === before.length + 2, "The foods never arrived");
  assert.deepEqual(await eaten(visit), [...before, "Banana, organic 120", "Salmon, breaded 220"].sort());
});

journey("six foods are logged in parallel, and only the refused one is left for a retry", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/day");
  const before = await eaten(visit);
  const known = "100 g salmon and 110 g egg and 100 g couscous and 150 g broccoli";
  await tell(visit, `${known} and 100 g qwzx and 50 g vbnm`);
  const headline = page.getByText("kcal Total").locator("xpath=..");
  const whole = await headline.innerText();

  const body = { error: "The library is closed" };
  await platform.control.fault({ method: "POST", path: "/foods", status: 400, body, delay: 2000, times: 1 });
  await platform.control.fault(SLOWLY);
  const start = Date.now();
  await press(page, "Log 6 foods");
  const refusal = page.getByText("The library is closed");
  while (!(await refusal.isVisible())) {
    assert.equal(await headline.innerText(), whole);
    assert.ok(Date.now() < start + 8000, "Somebody waits for the foods one by one");
    await page.waitForTimeout(100);
  }
  await press(page, "Log 1 food");
  await page.getByText("1 food added").waitFor();
  await until(
    async () => (await eaten(visit)).length === before.length + 6,
    "Some of the foods never arrived",
    { seconds: 60 },
  );
  await page.waitForTimeout(3000);
  assert.equal((await eaten(visit)).length, before.length + 6);
});

for (const [whose, name] of [
  ["a coach's plan", "rosa"],
  ["one's own plan", "ben"],
] as const)
  journey(`with ${whose}, a ticked food shows the eaten amount, which can be corrected`, async (visit) => {
    const { page, platform, open, openAs } = visit;
    const [plan] = (await platform.control.records("plans")).filter(({ id }) => id === "plan-user-rosa");
    assert.ok(plan);
    const own = { ...plan, id: "plan-user-ben", clientId: "user-ben", coachId: "user-ben" };
    await platform.control.putRecord({ table: "plans", row: own });
    await openAs(name, "/day");
    await tell(visit, "300 g salmon", "Dinner");
    await press(page, "Log 1 food");
    await page.getByText("1 food added").waitFor();
    // A request that is in flight when a page is left is retried only after a minute.
    await until(
      async () => (await eaten(visit)).includes("Salmon 300 as planned"),
      "The salmon never arrived",
    );
    await page.waitForTimeout(1000);
    await open("/nutrition");
    await page.getByRole("tab", { name: "Dinner" }).click();
    const eatenSalmon = (amount: string) =>
      page.getByRole("checkbox", { name: `Salmon, ${amount}`, checked: true }).waitFor();
    await eatenSalmon("300 g · 624 kcal");

    await page.getByRole("checkbox", { name: /^Salmon, / }).focus();
    await button(page, "Edit").last().focus();
    await page.keyboard.press("Enter");
    await page.getByRole("textbox").last().fill("200");
    await press(page, "Update");
    await eatenSalmon("200 g · 416 kcal");
    await until(
      async () => (await eaten(visit)).includes("Salmon 200 as planned"),
      "The platform doesn't hold what was corrected",
    );
    await page.reload();
    await page.getByRole("tab", { name: "Dinner" }).click();
    await eatenSalmon("200 g · 416 kcal");
  });
