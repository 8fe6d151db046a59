import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import type { AdherenceDay, MealLog } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { button, press, saysOnTop, tryAgain } from "./on-page";
import { atMost } from "./timeouts";
import { until } from "./until";

const food = (page: Page, name: string) => page.getByRole("checkbox", { name: new RegExp(`^${name}, `) });

/** What the platform holds of a meal: its foods, and how many planned ones they tick off. */
async function stored({ page, platform }: Visit, { date = "", slot = "dinner" } = {}): Promise<string> {
  const read = async (path: string) => {
    const reply = await page.request.get(`${platform.origin}/api${path}${date && `?date=${date}`}`);
    return (await reply.json()).data;
  };
  const all: MealLog[] = (await read("/daily-logs"))?.mealLogs ?? [];
  const meals = all.filter(({ mealTiming }) => mealTiming === slot);
  const records: AdherenceDay["records"] = (await read("/meal-plan-adherence")).records;
  const ticked = records?.filter(({ mealLogId }) => meals.some(({ id }) => id === mealLogId)).length;
  const foods = meals.flatMap(({ foods }) => foods ?? []);
  const names = foods.map(({ food, quantity }) => `${localizedName(food?.name)} ${quantity}`);
  return `${names.sort().join(", ")}; ${ticked} ticked off`;
}

const goTo = (page: Page, name: string) => page.getByRole("tab", { name, exact: true }).click();
/** Both tabs are mounted, and contain the same text. */
const isEaten = (page: Page, text: string | RegExp) => page.getByText(text).last().waitFor();

journey("foods ticked quickly on two tabs arrive as shown, although the app is closed", async (visit) => {
  const { page, platform, openAs } = visit;
  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("rosa", "/nutrition");
  await goTo(page, "Dinner");
  // The app must not wait for the platform before it shows a change.
  await platform.control.fault({ path: "/nutrition-logs", hold: true });
  await platform.control.fault({ path: "/meal-plan-adherence", hold: true });
  const sent = page.waitForRequest(/nutrition-logs/, { timeout: atMost(30) });
  // A double tap, before the first tap can have an effect.
  await food(page, "Salmon").evaluate((row: HTMLElement) => [row.click(), row.click()]);
  for (const name of ["Potatoes, boiled", "Mixed salad"]) await food(page, name).click();
  await isEaten(page, "3 of 9 eaten");
  await food(page, "Salmon").click();
  await isEaten(page, "2 of 9 eaten");
  await goTo(page, "Day");
  await goTo(page, "Dinner");
  await food(page, "Mixed salad").click();
  await isEaten(page, "1 of 9 eaten");
  // A busy machine needs seconds to open the browser's database. Once something was sent, it is open.
  await sent;
  await page.waitForTimeout(2000);
  await page.reload();
  await isEaten(page, "1 of 9 eaten");
  await platform.control.clearFaults();
  // A request that was in flight may still arrive, so it is retried only after a minute.
  await page.evaluate("sleepFor(61_000)");
  await until(
    async () => (await stored(visit)) === "Potatoes, boiled 250; 1 ticked off",
    "The platform doesn't hold what was ticked off",
    // Five changes are sent one after the other. One that has just missed a pass waits half a minute for the next.
    { seconds: 40 },
  );
  await isEaten(page, "1 of 9 eaten");
});

journey("planned foods can be ticked off on a day that starts offline", async (visit) => {
  const { page, openAs } = visit;
  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("rosa", "/nutrition");
  await isEaten(page, "0 of 9 eaten");
  await page.context().setOffline(true);
  await page.evaluate("sleepFor(24 * 60 * 60 * 1000)");
  await goTo(page, "Dinner");
  await food(page, "Salmon").click();
  await food(page, "Potatoes, boiled").click();
  await food(page, "Potatoes, boiled").click();
  await isEaten(page, "1 of 9 eaten");
  await page.context().setOffline(false);
  const tomorrow = new Date(Date.now() + 24 * 60 * 60 * 1000).toLocaleDateString("sv");
  await until(
    async () => (await stored(visit, { date: tomorrow })) === "Salmon 150; 1 ticked off",
    "The new day doesn't hold what was ticked off",
  );
});

journey(
  "a breakfast after a night offline counts on both tabs, and only once after the reconnect",
  async (visit) => {
    const { page, openAs } = visit;
    await page.addInitScript(MOVABLE_CLOCK);
    await openAs("mia", "/nutrition");
    const rings = (kcal: number) => page.getByLabel(new RegExp(`kcal ${kcal} / [1-9]`));
    await page
      .getByLabel(/kcal [1-9]/)
      .first()
      .waitFor();
    await goTo(page, "Day");
    await page.waitForLoadState("networkidle");
    await page.context().setOffline(true);
    await page.evaluate("sleepFor(24 * 60 * 60 * 1000)");
    await page
      .getByText("Couldn't load your day.")
      .first()
      .waitFor({ timeout: atMost(60) });
    await press(page, "Log");
    await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
    await press(page, "Quick add");
    await page.getByLabel("Protein", { exact: true }).fill("50");
    await press(page, "Log food");
    await rings(200).first().waitFor();
    await goTo(page, "Nutrition");
    await rings(200).last().waitFor();
    await page.context().setOffline(false);
    await page
      .getByText("Couldn't load your day.")
      .first()
      .waitFor({ state: "detached", timeout: atMost(60) });
    await rings(200).last().waitFor();
  },
);

for (const tab of ["/day", "/nutrition"])
  journey(
    `on ${tab}, a food edited after midnight stays on the day on which it was opened`,
    async (visit) => {
      const { page, openAs } = visit;
      await page.addInitScript(MOVABLE_CLOCK);
      await openAs("rosa", tab);
      await goTo(page, "Dinner");
      await food(page, "Salmon").click();
      const day = new Date().toLocaleDateString("sv");
      const next = new Date(Date.now() + 24 * 60 * 60 * 1000).toLocaleDateString("sv");
      const holds = (date: string, meals: string) =>
        until(async () => (await stored(visit, { date })) === meals, `${date} doesn't hold "${meals}"`);
      await holds(day, "Salmon 150; 1 ticked off");
      await food(page, "Salmon").focus();
      await button(page, "Edit").last().focus();
      await page.keyboard.press("Enter");
      await page.getByRole("textbox").last().fill("200");
      await page.evaluate("sleepFor(24 * 60 * 60 * 1000)");
      await page.waitForTimeout(500);
      await press(page, "Update");
      await holds(day, "Salmon 200; 1 ticked off");
      await isEaten(page, "0 of 9 eaten");
      await holds(next, "; 0 ticked off");
    },
  );

/** Opens lunch from the Day tab, and the soup in it. */
const openSoup = async (page: Page) => {
  await page.getByText("Lentil soup").click();
  await page.getByRole("button", { name: "Add food" }).waitFor();
  await page
    .getByRole("button", { name: /^Lentil soup/ })
    .last()
    .click();
};

journey("an amount corrected right before the app closes duplicates no food", async (visit) => {
  const { page, openAs } = visit;
  await openAs("yusuf", "/day");
  await openSoup(page);
  await page.getByRole("textbox").last().fill("500");
  await page.getByRole("button", { name: "Update" }).click();
  await page.getByText("Saved", { exact: true }).waitFor();
  await page.reload();
  await page.getByText("300 kcal").waitFor();
  await until(
    async () => (await stored(visit, { slot: "lunch" })) === "Flatbread 80, Lentil soup 500; 0 ticked off",
    "The correction never arrived",
    // A request that was in flight when the app closed is retried only after a minute.
    { seconds: 75 },
  );

  await page.context().setOffline(true);
  await openSoup(page);
  await page.getByRole("textbox").last().fill("100");
  await page.getByRole("button", { name: "Update" }).click();
  await page.getByText("Saved", { exact: true }).last().waitFor();
  await page
    .getByRole("button", { name: /^Lentil soup/ })
    .last()
    .click();
  await page.getByRole("button", { name: "Remove" }).click();
  await page.getByRole("button", { name: /^Lentil soup/ }).waitFor({ state: "detached" });
  await page.context().setOffline(false);
  await until(
    async () => (await stored(visit, { slot: "lunch" })) === "Flatbread 80; 0 ticked off",
    "The removed food is still there",
  );
});

for (const [name, when] of [
  ["mia", "after breakfast"],
  ["yusuf", "in Ramadan mode"],
] as const)
  journey(`${when}, lunch stays open when its last food is deleted`, async ({ page, openAs }) => {
    await openAs(name, "/day");
    if (name === "mia") {
      await goTo(page, "Lunch");
      await press(page, "Add to Lunch");
      await page.getByRole("button", { name: /^Add Banana,/ }).click();
      await page.getByText("Added to Lunch").waitFor();
      await press(page, "Close");
      await button(page, "Scan barcode").waitFor({ state: "detached" });
    }
    await page.getByRole("button", { name: name === "mia" ? /^Banana/ : /^Lentil soup/ }).click();
    const isLunch = () => page.getByRole("heading", { name: "Lunch", exact: true }).waitFor();
    await isLunch();
    await button(page, "Delete").first().click();
    await press(page, "Delete");
    await page.getByText("Nothing logged yet.").last().waitFor();
    await isLunch();
    await press(page, "Add food");
    await page.getByRole("combobox", { name: "Log to meal" }).getByText("Lunch").waitFor();
    await press(page, "Close");
    await press(page, "Close");
    await button(page, "Add food").waitFor({ state: "detached" });
    // In Ramadan mode there is no such meal to stay with.
    if (name === "mia") await button(page, "Add to Lunch").waitFor();
  });

for (const name of ["rosa", "ben"])
  journey(`in the evening both tabs offer dinner in place of lunch (${name})`, async ({ page, openAs }) => {
    await page.addInitScript(MOVABLE_CLOCK);
    await openAs(name, "/day");
    const offers = async (meal: string) => {
      for (const tab of ["Nutrition", "Day"]) {
        await goTo(page, tab);
        await button(page, `Add to ${meal}`).filter({ visible: true }).waitFor();
      }
    };
    await offers("Lunch");
    await page.evaluate("sleepFor(10 * 60 * 1000)");
    await offers("Lunch");
    await page.evaluate("sleepFor(7 * 60 * 60 * 1000)");
    await offers("Dinner");
  });

/** Swipes a row aside, and presses one of its actions. */
async function swipeTo(page: Page, row: Locator, action: string) {
  await until(async () => {
    const place = await row.boundingBox();
    // The row is being rendered again.
    if (!place) return false;
    const { x, y, height } = place;
    await page.mouse.move(x + 250, y + height / 2);
    await page.mouse.down();
    await page.mouse.move(x + 50, y + height / 2, { steps: 8 });
    await page.mouse.up();
    return (await page.getByTestId("open row").count()) > 0;
  }, "The row never opened");
  await press(page, action);
}

journey("a food logged late joins the plan as a snack, and can be edited offline", async (visit) => {
  const { page, openAs } = visit;
  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("jonas", "/day");
  // The number of foods depends on the day of the week.
  await isEaten(page, /^\d of \d+ eaten$/);
  await page.evaluate("sleepFor(9.5 * 60 * 60 * 1000)");
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByPlaceholder("Search foods, brands…").fill("apple");
  await page.getByRole("button", { name: /^Add Apple, 94/ }).click();
  await press(page, "Close");
  await goTo(page, "Snack");
  await page.getByText("94 kcal", { exact: true }).waitFor();
  await until(
    async () => (await stored(visit, { slot: "snack" })) === "Apple 180; 0 ticked off",
    "It never arrived",
  );

  await goTo(page, "Nutrition");
  await button(page, "Add to Dinner").last().waitFor();
  // It names the food, too, and would be swiped instead.
  await page.getByTestId("notice").waitFor({ state: "detached" });
  await page.context().setOffline(true);
  await page.getByRole("tab", { name: "Snack", exact: true }).last().click();
  await swipeTo(page, page.getByText("Apple", { exact: true }).last(), "Edit");
  await page.getByRole("textbox").last().fill("90");
  await press(page, "Update");
  await page.getByText("47 kcal", { exact: true }).last().waitFor();
  await swipeTo(page, page.getByText("Apple", { exact: true }).last(), "Delete");
  await press(page, "Delete");
  // Without its last food the meal's tab stays open; otherwise the button would add to another meal.
  await saysOnTop(page, "No foods in this meal yet.");
  await press(page, "Add to Snack");
  await page.getByRole("button", { name: /^Add Apple, 94/ }).click();
  await press(page, "Close");
  await page.getByText("94 kcal", { exact: true }).last().waitFor();
  await page.context().setOffline(false);
  await until(
    async () => (await stored(visit, { slot: "snack" })) === "Apple 180; 0 ticked off",
    "It never arrived",
  );
});

journey(
  "a Nutrition tab that can't be loaded shows an error and claims nothing about a plan, and a retry loads it",
  async (visit) => {
    const { page, platform, openAs } = visit;
    for (const path of ["/plans/active", "/daily-logs", "/daily-logs/history", "/nutrition-profile"])
      await platform.control.fault({ method: "GET", path, status: 500 });
    await openAs("ida", "/nutrition");
    await page.getByText("Couldn't load your day.").last().waitFor();
    assert.equal(await page.getByText("Plan on its way").count(), 0);
    await platform.control.clearFaults();
    await tryAgain(page);
    await page.getByText("Plan on its way").waitFor();
  },
);

journey("a past day of the week opens its food, and the gauges follow the daily target", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/nutrition");
  // On a Monday no day of the week has gone by.
  if (new Date().getDay() !== 1) {
    await page
      .getByRole("button", { name: /, (on target|partly)$/ })
      .first()
      .click();
    await page.getByText(/^[\d,]+ \/ 2,050 kcal$/).waitFor();
    await page.getByRole("button", { name: "Close" }).last().click();
  }

  /** Chooses one of the offered targets; the gauge then shows it. */
  const change = async (from: string, choice: string, to: string) => {
    await page.getByRole("button", { name: new RegExp(`^kcal .* / ${from}`) }).click();
    await page.getByText(choice, { exact: true }).click();
    await page.getByRole("button", { name: new RegExp(`^Save target.*${to} kcal`) }).click();
    await page.getByRole("button", { name: new RegExp(`^kcal .* / ${to}`) }).waitFor();
  };
  // Looking at it and saving changes nothing.
  await page.getByRole("button", { name: /^kcal .* \/ 2,050/ }).click();
  await page.getByRole("button", { name: /^Save target.*2,050 kcal/ }).click();
  await page.getByText("Saved!").waitFor();
  const profileOf = async () =>
    (await (await page.request.get(`${platform.origin}/api/nutrition-profile`)).json()).data;
  const { targetCalories, targetProteinG, targetCarbsG, targetFatG } = await profileOf();
  assert.deepEqual([targetCalories, targetProteinG, targetCarbsG, targetFatG], [2050, 120, 230, 70]);
  await change("2,050", "+250", "2,112");
  await change("2,112", "1,862", "1,862");
  await goTo(page, "Day");
  // The Day tab adds the 180 kcal that were burned to the target.
  await page.getByRole("button", { name: /^Nutrition: .* \/ 2,042/ }).waitFor();
  await until(
    async () => (await profileOf()).targetCalories === 1862,
    "The suggested target never came back",
  );
});
