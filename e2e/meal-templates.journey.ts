import assert from "node:assert/strict";
import type { NutritionPlan, PlanMeal } from "@/domain/nutrition/records";
import { journey, type Visit } from "./app";
import { loseResponse } from "./lost-response";
import { bringIntoView, button, openMenuOf, press, says, saysOnTop } from "./on-page";
import { isStored } from "./storage";
import { until } from "./until";

async function templateCalled({ platform }: Visit, name: string): Promise<NutritionPlan | undefined> {
  const all = (await platform.control.records("planTemplates")) as NutritionPlan[];
  return all.find((template) => template.name === name);
}

const foodsOn = (plan: NutritionPlan | undefined, day: string) =>
  (plan?.meals ?? [])
    .filter(({ dayType }) => dayType === day)
    .map(({ name, foods }: PlanMeal) => [name, ...(foods ?? []).map(({ foodId }) => foodId)].join(" "));

const add = async (visit: Visit, ...foods: string[]) => {
  await press(visit.page, "Add food");
  for (const food of foods) {
    await visit.page.getByRole("button", { name: new RegExp(`^Add ${food}`) }).click();
    await visit.page.getByTestId("notice").filter({ hasText: food }).waitFor();
  }
  await press(visit.page, "Close");
};

/** Adds a food to the template's first meal, as another device or window would. */
async function addElsewhere(visit: Visit, name: string, food: string) {
  const template = await templateCalled(visit, name);
  const [breakfast, ...others] = template?.meals ?? [];
  const added = { id: food, foodId: `food-${food}`, quantity: 150, unit: "g" };
  const foods = [...(breakfast?.foods ?? []), added];
  const row = { ...template, meals: [{ ...breakfast, foods }, ...others] };
  await visit.platform.control.putRecord({ table: "planTemplates", row: row as never });
}

const open = ({ page }: Visit, template: string) =>
  page.getByRole("button", { name: new RegExp(template) }).click();

journey("the list of meal templates keeps its order and scroll position while one is open", async (visit) => {
  const { page, platform, openAs } = visit;
  const template = await templateCalled(visit, "Balanced week");
  for (let week = 10; week < 40; week++)
    await platform.control.putRecord({
      table: "planTemplates",
      row: { ...template, id: `week-${week}`, name: `Week ${week}` } as never,
    });
  await openAs("sara", "/coach/nutrition");
  await press(page, "Sort by");
  await page.getByRole("menuitem", { name: "Name" }).click();
  // Before the menu has closed, the list still has its old order.
  await page.getByRole("menu").waitFor({ state: "detached" });
  const row = button(page, /^Week 25/);
  await bringIntoView(row);
  const top = (await row.boundingBox())?.y;
  await row.click();
  await page.getByText("Weekly totals").waitFor();
  await page.keyboard.press("Escape");
  await until(async () => (await row.boundingBox())?.y === top, "The list stands elsewhere");
});

journey("a meal template can be left and edited on while its saves are in flight", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", "/coach/nutrition");
  await platform.control.fault({ method: "PUT", path: "/plans/templates/template-snacks", delay: 1500 });
  await page.getByPlaceholder("Search templates…").fill("snacks");
  await open(visit, "Two snacks");
  // Of two meals with one name, the second.
  await page.getByRole("tab", { name: "Snack" }).last().click();
  await add(visit, "Banana", "Mango");
  await press(page, "Back");
  assert.equal(await page.getByPlaceholder("Search templates…").inputValue(), "snacks");
  await open(visit, "Two snacks");
  await page.getByRole("tab", { name: "Snack" }).last().click();
  await page.getByRole("button", { name: "Mango" }).waitFor();
  await add(visit, "Banana");
  await press(page, "More");
  await page.getByRole("menuitem", { name: "Copy Day" }).click();
  await press(page, "Copy Day");
  await saysOnTop(page, "Day copied");
  await press(page, "Back");
  await page.getByText("Two snacks").waitFor();

  const snacks = ["Snack food-apple", "Snack food-almonds food-banana food-mango food-banana"];
  await until(async () => {
    const template = await templateCalled(visit, "Two snacks");
    return foodsOn(template, "tuesday").length === 5;
  }, "the copied day never arrived");
  const template = await templateCalled(visit, "Two snacks");
  for (const day of ["monday", "tuesday"]) assert.deepEqual(foodsOn(template, day).slice(-2), snacks);
});

journey("a template is assigned once, with its latest edits, although requests fail", async (visit) => {
  const { page, platform, openAs } = visit;
  const { fault, clearFaults, records } = platform.control;
  const given = async () =>
    ((await records("plans")) as NutritionPlan[]).filter(
      ({ clientId, name }) => clientId === "user-jonas" && name === "Two snacks",
    );
  await openAs("sara", "/coach/nutrition");
  await open(visit, "Two snacks");
  const broken = await fault({ method: "PUT", path: "/plans/templates/template-snacks", status: 503 });
  await page.getByRole("tab", { name: "Snack" }).last().click();
  await add(visit, "Mango");
  await page.getByRole("alert").getByText("Refused by the test").waitFor();

  await press(page, "Assign");
  const held = await fault({ method: "GET", path: "/plans/active", hold: true });
  await page.getByRole("combobox", { name: "Client" }).click();
  await page.getByText("Jonas Keller").last().click();
  await page.getByRole("combobox", { name: "Client" }).getByText("Jonas Keller").waitFor();
  assert.equal(
    await button(page, "Assign").last().isDisabled(),
    true,
    "Nobody can know which plan gives way",
  );
  await clearFaults(held);
  await says(page, /^Follows .*Balanced week/);
  await press(page, "Assign");
  // While the sheet is open, only the sheet can be found by role.
  await page.getByRole("alert").getByText("Refused by the test").waitFor();
  assert.equal((await given()).length, 0);

  await clearFaults(broken);
  await loseResponse(page, "/plans/clone");
  const silence = await fault({ method: "GET", path: "/plans/active", drop: "request" });
  await press(page, "Assign");
  await saysOnTop(page, "You're offline. Try again when you're connected.");
  await clearFaults(silence);
  await press(page, "Assign");
  await page.getByText("Assign client").waitFor({ state: "detached" });
  const [plan, ...others] = await given();
  assert.equal(others.length, 0);
  assert.equal(foodsOn(plan, "monday").at(-1), "Snack food-almonds food-mango");
});

journey("a template is created once, and editing the fields of another keeps its foods", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", "/coach/nutrition");
  await press(page, "New template");
  await page.getByLabel("Template name").fill("Spring");
  await loseResponse(page, "/plans/templates");
  await press(page, "Create template");
  await saysOnTop(page, "No foods in this meal yet.");
  await press(page, "Back");
  const all = (await platform.control.records("planTemplates")) as NutritionPlan[];
  assert.equal(all.filter(({ name }) => name === "Spring").length, 1);
  assert.equal(all.find(({ name }) => name === "Spring")?.meals?.length, 28);

  const edit = async (template: string) => {
    await openMenuOf(page.getByRole("button", { name: new RegExp(template) }));
    await page.getByRole("menuitem", { name: "Edit" }).click();
  };
  const before = await templateCalled(visit, "Two snacks");
  await edit("Two snacks");
  await page.getByLabel("Template name").fill("Three snacks");
  await platform.control.fault({
    method: "PUT",
    path: "/plans/templates/template-snacks",
    status: 503,
    times: 1,
  });
  await press(page, "Save template");
  await saysOnTop(page, "Refused by the test");
  await press(page, "Save template");
  await page.getByRole("button", { name: /Three snacks/ }).waitFor();
  assert.deepEqual(foodsOn(await templateCalled(visit, "Three snacks"), "monday"), foodsOn(before, "monday"));

  await edit("Three snacks");
  await addElsewhere(visit, "Three snacks", "mango");
  const withMango = await templateCalled(visit, "Three snacks");
  for (const [field, value] of [
    ["Weight kg", "70,5"],
    ["Height cm", "175"],
    ["Age", "30"],
  ] as const)
    await page.getByLabel(field).fill(value);
  await press(page, "Save template");
  await page.getByText("Edit template").waitFor({ state: "detached" });
  const after = await templateCalled(visit, "Three snacks");
  assert.deepEqual(foodsOn(after, "monday"), foodsOn(withMango, "monday"));
  assert.ok((after?.meals ?? []).every(({ targetCalories }) => Number(targetCalories) > 0));
});

journey(
  "an open template shows and keeps what was added on another device or in another window",
  async (visit) => {
    const { page, openAs } = visit;
    await openAs("sara", "/coach/nutrition");
    await open(visit, "Two snacks");
    await page.getByText("Add food").waitFor();
    const hasFoods = (...foods: string[]) =>
      until(async () => {
        const [first = ""] = foodsOn(await templateCalled(visit, "Two snacks"), "monday");
        return first.endsWith(foods.map((food) => `food-${food}`).join(" "));
      }, `one of these is missing: ${foods}`);

    await addElsewhere(visit, "Two snacks", "mango");
    await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
    await page.getByRole("button", { name: "Mango" }).waitFor();
    await add(visit, "Tofu");
    await hasFoods("mango", "tofu");

    // Back from another window: this one was never hidden, and only gets the focus.
    await addElsewhere(visit, "Two snacks", "apple");
    await page.evaluate(() => window.dispatchEvent(new Event("focus")));
    await page.getByRole("button", { name: "Apple", exact: true }).waitFor();
    await add(visit, "Banana");
    await hasFoods("mango", "tofu", "apple", "banana");

    // Changed elsewhere while this window is offline.
    await addElsewhere(visit, "Two snacks", "avocado");
    await page.context().setOffline(true);
    await page.context().setOffline(false);
    await page.getByRole("button", { name: "Avocado", exact: true }).waitFor();
    await add(visit, "Mango");
    await hasFoods("apple", "banana", "avocado", "mango");

    // Deleted there: changes would be lost.
    const { origin } = visit.platform;
    await page.request.delete(`${origin}/api/plans/templates/template-snacks`, { headers: { origin } });
    await page.evaluate(() => window.dispatchEvent(new Event("focus")));
    await page.getByText("Template not found.").waitFor();
  },
);

journey("a save that was interrupted by closing the app is completed at the next start", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", "/coach/nutrition");
  await open(visit, "Two snacks");
  await platform.control.fault({ method: "PUT", path: "/plans/templates/template-snacks", hold: true });
  await page.getByRole("tab", { name: "Snack" }).last().click();
  await add(visit, "Mango");
  await page.getByRole("button", { name: "Mango", exact: true }).waitFor();
  await isStored(page, '["plans","templates",');
  // The templates can't be fetched at first.
  await platform.control.fault({ method: "GET", path: "/plans/templates", status: 503 });
  await page.reload();
  await open(visit, "Two snacks");
  await page.getByRole("tab", { name: "Snack" }).last().click();
  await page.getByRole("button", { name: "Mango", exact: true }).waitFor();
  await platform.control.clearFaults();
  await until(
    async () =>
      foodsOn(await templateCalled(visit, "Two snacks"), "monday").at(-1) === "Snack food-almonds food-mango",
    "The food never arrived",
  );
});

journey(
  "without a connection no template can be deleted, but another one can still be edited",
  async (visit) => {
    const { page, openAs } = visit;
    await openAs("sara", "/coach/nutrition");
    const template = page.getByRole("button", { name: /Two snacks/ });
    await template.waitFor();
    await page.context().setOffline(true);
    await openMenuOf(template);
    await page.getByRole("menuitem", { name: "Delete" }).click();
    await says(page, "Delete template?");
    await press(page, "Delete");
    await saysOnTop(page, "You're offline. Try again when you're connected.");
    await press(page, "Cancel");
    await open(visit, "Balanced week");
    await press(page, "More");
    await page.getByRole("menuitem", { name: "Rename" }).click();
    await page.getByLabel("Template name").fill("Light week");
    await press(page, "Save");
    await page.getByRole("button", { name: "Try again" }).waitFor();
    await addElsewhere(visit, "Balanced week", "avocado");
    await page.context().setOffline(false);
    await until(async () => Boolean(await templateCalled(visit, "Light week")), "The name never arrived");
    const [breakfast] = foodsOn(await templateCalled(visit, "Light week"), "monday");
    assert.match(breakfast ?? "", /food-avocado$/);
  },
);

journey("a new template can be edited, even beyond the first page of the list", async (visit) => {
  const { page, platform, openAs } = visit;
  const [template] = (await platform.control.records("planTemplates")) as (NutritionPlan & { id: string })[];
  for (let number = 1; number <= 200; number++)
    await platform.control.putRecord({
      table: "planTemplates",
      row: { ...template, id: `template-${number}`, name: `Week ${number}`, meals: [] } as { id: string },
    });
  await openAs("sara", "/coach/nutrition");
  await press(page, "New template");
  await page.getByLabel("Template name").fill("Spring");
  await press(page, "Create template");
  await add(visit, "Banana");
  await until(
    async () => foodsOn(await templateCalled(visit, "Spring"), "monday")[0] === "Breakfast food-banana",
    "The food never arrived",
  );
});
