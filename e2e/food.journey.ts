import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { DailyLog } from "@/domain/day/records";
import { sumMealLogsMacros } from "@/domain/nutrition/macros";
import type { Food, LoggedFood } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { dayKeyOf } from "@/platform/today";
import { journey, type Visit } from "./app";
import { loseResponse } from "./lost-response";
import { until } from "./until";

const DAY_MS = 86_400_000;
const yesterday = () => dayKeyOf(Date.now() - DAY_MS);

const dayOf = async ({ page, platform }: Visit, date = dayKeyOf(Date.now())): Promise<DailyLog> => {
  const reply = await page.request.get(`${platform.origin}/api/daily-logs?date=${date}`);
  return (await reply.json()).data ?? {};
};
const foodsOf = (day: DailyLog): LoggedFood[] => (day.mealLogs ?? []).flatMap(({ foods }) => foods ?? []);
const caloriesOf = (day: DailyLog) => Math.round(sumMealLogsMacros(day.mealLogs).calories);

const search = (page: Page) => page.getByPlaceholder("Search foods, brands…");
const add = (page: Page, name: string) => page.getByRole("button", { name: `Add ${name},` }).first();

/** The button that logs the open food to the meal of the present time. The Day screen below has one, too. */
const addToMeal = (page: Page) => page.getByText(/^Add to (Breakfast|Lunch|Dinner|Snack)$/).last();

/** Opens the food search from the round button. */
async function openSearch({ page }: Visit) {
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByText("Log food", { exact: true }).click();
  await search(page).waitFor();
}

const openSearchAs = async (visit: Visit, name: string) => {
  await visit.openAs(name, "/day");
  await openSearch(visit);
};

/** Picks from a menu; the choice counts when the menu has closed. */
async function choose(page: Page, from: string, option: string) {
  const field = page.getByRole("combobox", { name: from });
  await field.click();
  await page.getByText(option, { exact: true }).last().click();
  await field.getByText(option, { exact: true }).waitFor();
}

/** What the Day screen says that was eaten today. */
async function shownCalories(page: Page): Promise<number> {
  const ring = page.getByLabel(/^Nutrition: Calories /).first();
  const [, eaten = ""] = /Calories ([\d,]+) /.exec((await ring.getAttribute("aria-label")) ?? "") ?? [];
  return Number(eaten.replace(",", ""));
}

const showsCalories = (page: Page, calories: number) =>
  until(
    async () => (await shownCalories(page)) === calories,
    `${calories} kcal never stood on the Day screen`,
  );

journey("a food is found by two letters, and logged in tablespoons for yesterday", async (visit) => {
  const { page, platform } = visit;
  await openSearchAs(visit, "mia");
  const before = caloriesOf(await dayOf(visit, yesterday()));
  await search(page).fill("ho");
  await page.getByRole("button", { name: "Quick filters" }).click();
  await page.getByRole("checkbox", { name: "Sweets & snacks" }).click();
  await page.getByRole("button", { name: "Show results" }).click();
  await page.getByRole("button", { name: "Open Honey" }).first().click();
  await page.getByLabel("Amount", { exact: true }).waitFor();
  // The back key returns to the search, with its text and filter.
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Clear all" }).waitFor();
  await page.getByRole("button", { name: "Open Honey" }).first().click();
  await choose(page, "Serving size", "Tablespoons");
  await page.getByLabel("Amount", { exact: true }).fill("2");
  await choose(page, "Date", "Yesterday");
  await addToMeal(page).click();
  await page.getByText("Logged", { exact: true }).waitFor();
  await search(page).waitFor({ state: "detached" });

  const day = await dayOf(visit, yesterday());
  const honey = foodsOf(day).find(({ unit }) => unit === "tbsp");
  const [food] = (await platform.control.records("foods")).filter(({ id }) => id === honey?.foodId);
  assert.equal(honey?.quantity, 2);
  const { calories, servingSize } = food as Food;
  assert.equal(caloriesOf(day), Math.round(before + (30 * Number(calories)) / Number(servingSize)));
});

journey("several foods added in a row count at once, and undoing one leaves the others", async (visit) => {
  const { page, platform } = visit;
  await visit.openAs("mia", "/day");
  await page.getByLabel(/^Nutrition: Calories /).waitFor();
  const before = await shownCalories(page);
  await openSearch(visit);
  for (const food of ["Banana", "Mango", "Tofu"]) {
    await add(page, food).click();
    await page.getByText(new RegExp(`Added to \\w+\\s*${food}`)).waitFor();
  }
  await page.getByRole("button", { name: "Undo" }).click();
  await page.getByText(/Added to \w+\s*Tofu/).waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Close", exact: true }).click();
  await showsCalories(page, before + 107 + 90);

  const sent = () => platform.control.requests({ method: "POST", path: "/nutrition-logs" });
  await until(async () => (await sent()).length === 3, "Not each food was sent once");
  await until(
    async () => caloriesOf(await dayOf(visit)) === before + 107 + 90,
    "The day without the tofu never arrived",
  );
});

journey(
  "a food that completes the protein goal can be undone from the notice about the goal",
  async (visit) => {
    const { page, platform } = visit;
    await visit.openAs("mia", "/day");
    const before = await dayOf(visit);
    const { origin } = platform;
    const targetProteinG = Math.ceil(sumMealLogsMacros(before.mealLogs).protein) + 1;
    await page.request.post(`${origin}/api/nutrition-profile`, {
      headers: { origin },
      data: { targetProteinG },
    });
    await page.reload();
    await page.getByLabel(/^Nutrition: Calories /).waitFor();
    await platform.control.fault({ path: "/daily-logs/history", delay: 1000 });
    await openSearch(visit);
    // The popular foods appear together with the recent ones, which would otherwise push them down.
    await page
      .getByRole("button", { name: /^Add .+, / })
      .first()
      .waitFor();
    assert.ok(await page.getByText("Recently logged").isVisible(), "What stands there moves a moment later");
    await add(page, "Chicken breast").click();
    const told = page.getByTestId("notice").filter({ hasText: /Protein goal complete!\s*Chicken/ });
    await told.getByRole("button", { name: "Undo" }).click();
    await page.getByText("Removed", { exact: true }).waitFor();
    await until(
      async () => caloriesOf(await dayOf(visit)) === caloriesOf(before),
      "The day without the chicken never arrived",
    );
  },
);

journey("typed calories replace those calculated from the macros", async (visit) => {
  const { page } = visit;
  await openSearchAs(visit, "mia");
  await page.getByRole("button", { name: "Quick add" }).click();
  await page.getByLabel("Protein", { exact: true }).fill("50");
  const calories = page.getByLabel("Calories", { exact: true });
  await until(async () => (await calories.inputValue()) === "200", "No calories were calculated");
  await calories.click();
  await page.keyboard.type("250");
  assert.equal(await calories.inputValue(), "250");
});

journey("the history shows a food's corrected calories once it was logged again", async (visit) => {
  const { page, platform } = visit;
  await openSearchAs(visit, "mia");
  await page.getByText("61 kcal · 20 g").waitFor();
  const packs = () => platform.control.requests({ path: "/foods/starter-pack" });
  await until(async () => (await packs()).some(({ status }) => status === 200), "No common foods came");
  const honey = (await platform.control.records("foods")).find(({ id }) => id === "food-honey");
  await platform.control.putRecord({
    table: "foods",
    row: { ...honey, id: "food-honey", calories: 90 } as Food & { id: string },
  });
  await add(page, "Honey").click();
  await page.getByText(/Added to \w+\s*Honey/).waitFor();
  await page.getByRole("button", { name: "Close", exact: true }).click();
  await openSearch(visit);
  await page.getByText("90 kcal · 20 g").waitFor();
});

journey(
  "a food logged from the history has the calories shown there, although the library has changed its unit since",
  async (visit) => {
    const { page, platform } = visit;
    await openSearchAs(visit, "mia");
    const atFirst = caloriesOf(await dayOf(visit));
    await search(page).fill("Date balls");
    await add(page, "Date balls").click();
    await page.getByText(/Added to \w+\s*Date balls/).waitFor();
    await until(async () => caloriesOf(await dayOf(visit)) !== atFirst, "The date balls never arrived");
    const foods = await platform.control.records("foods");
    const balls = foods.find(({ id }) => id === "food-date-balls") as (Food & { id: string }) | undefined;
    assert.equal(balls?.servingUnit, "piece");
    await platform.control.putRecord({
      table: "foods",
      row: { ...balls, servingSize: 45, servingUnit: "g" } as Food & { id: string },
    });
    const before = caloriesOf(await dayOf(visit));
    await page.getByRole("button", { name: "Close", exact: true }).click();
    await openSearch(visit);
    await page.getByRole("button", { name: "Add Date balls, 210 kcal · 3 pcs" }).click();
    await until(async () => caloriesOf(await dayOf(visit)) !== before, "The date balls never arrived");
    assert.equal(caloriesOf(await dayOf(visit)), before + 210);
    await page.getByRole("button", { name: "Close", exact: true }).click();
    await showsCalories(page, before + 210);
  },
);

journey("offline, foods can be found and logged from the history, and each arrives once", async (visit) => {
  const { page } = visit;
  await openSearchAs(visit, "mia");
  await add(page, "Banana").click();
  await page.getByText("Added to").waitFor();
  const before = foodsOf(await dayOf(visit)).length;

  await page.context().setOffline(true);
  await search(page).fill("ban");
  await page.getByText("Your foods").waitFor();
  await add(page, "Banana").click();
  await page.getByText("Saved offline").waitFor();
  await page.getByRole("button", { name: "Open Banana" }).first().click();
  await addToMeal(page).click();
  await search(page).waitFor({ state: "detached" });
  assert.equal(foodsOf(await dayOf(visit)).length, before);

  await page.context().setOffline(false);
  await until(async () => foodsOf(await dayOf(visit)).length >= before + 2, "The bananas never arrived");
  await page.waitForTimeout(1000);
  assert.equal(foodsOf(await dayOf(visit)).length, before + 2);
});

journey("a failed search shows an error, and is only retried by a tap", async (visit) => {
  const { page, platform } = visit;
  await openSearchAs(visit, "mia");
  const fault = await platform.control.fault({ path: "/foods", status: 500 });
  await search(page).fill("xylo");
  await page.getByText("The food search isn't answering right now.").waitFor();
  const asked = async () => (await platform.control.requests({ path: "/foods" })).length;
  const before = await asked();
  await page.waitForTimeout(3000);
  assert.equal(await asked(), before);

  await platform.control.clearFaults(fault);
  const held = await platform.control.fault({ path: "/foods", hold: true });
  const again = page.getByRole("button", { name: "Try again" });
  await again.click();
  // The button is disabled while the request is in flight.
  await page.waitForTimeout(2000);
  assert.equal(await again.isDisabled(), true);
  await platform.control.clearFaults(held);
  await page.getByText("No results for “xylo”").waitFor();
});

journey(
  "a food created by the piece is stored and counted once although the response was lost",
  async (visit) => {
    const { page, platform } = visit;
    await visit.openAs("mia", "/day");
    await page.getByLabel(/^Nutrition: Calories /).waitFor();
    const before = await shownCalories(page);
    await openSearch(visit);
    await search(page).fill("Grandma's cookies");
    await page.getByText("Create food").click();
    await page.getByRole("button", { name: "Back" }).click();
    assert.equal(await search(page).inputValue(), "Grandma's cookies");
    await page.getByText("Create food").click();
    await page.getByLabel("Serving size", { exact: true }).fill("3");
    await choose(page, "Unit", "piece");
    await page.getByLabel("Calories", { exact: true }).fill("210");
    await loseResponse(page, "/foods");
    await page.getByText(/^Save and add to /).click();
    await page.getByText("Grandma's cookies · 210 kcal").waitFor();
    await showsCalories(page, before + 210);
    await page.reload();
    await showsCalories(page, before + 210);
    await openSearch(visit);
    await page.getByText("210 kcal · 3 pcs").waitFor();
    const foods: Food[] = await platform.control.records("foods");
    const made = foods.filter(({ name }) => localizedName(name, "en") === "Grandma's cookies");
    assert.equal(made.length, 1);
  },
);

journey("the food search closes within a minute after the coach has forbidden extra food", async (visit) => {
  const { page, platform } = visit;
  await page.clock.install();
  await openSearchAs(visit, "jonas");
  const [allowed] = (await platform.control.records("permissions")).filter(({ id }) => id === "user-jonas");
  assert.ok(allowed);
  const forbidden = { ...allowed, canLogExtraFood: false };
  await platform.control.putRecord({ table: "permissions", row: forbidden });
  await page.clock.runFor(61_000);
  await page.getByText("Your coach has not enabled extra food logging for you.").waitFor();
  await search(page).waitFor({ state: "detached" });
});
