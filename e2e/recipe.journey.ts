import assert from "node:assert/strict";
import type { Recipe } from "@/domain/nutrition/records";
import { journey } from "./app";
import { atMost } from "./timeouts";

journey(
  "editing a recipe's servings changes its calories, and keeps its steps",
  async ({ page, platform, openAs }) => {
    const recipe = async () =>
      (await platform.control.records("recipes")).find(({ id }) => id === "recipe-user-mia") as Recipe;
    const before = await recipe();
    await openAs("mia", "/day");
    await page.getByRole("button", { name: "Log", exact: true }).click();
    await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
    await page.getByText("My Recipes").click();
    await page.getByRole("button", { name: `Open ${before.title}` }).click();
    await page.getByLabel("Servings").fill("6");
    const slowness = await platform.control.fault({ method: "GET", path: "/recipes", delay: 1500 });
    await page.getByRole("button", { name: "Save", exact: true }).click();
    await page.getByText("Edit recipe").waitFor({ state: "detached" });
    await page.getByRole("button", { name: /, 530 kcal/ }).waitFor({ timeout: atMost(1) });
    await platform.control.clearFaults(slowness);

    const after = await recipe();
    assert.deepEqual([after.servings, after.calories, after.protein], [6, 530, 8.4]);
    assert.deepEqual(after, { ...before, servings: 6, calories: 530, protein: 8.4, carbs: 76, fat: 21 });

    // Another ingredient, from the library this time, while another phone gives the recipe a new name.
    await page.getByRole("button", { name: `Open ${before.title}` }).click();
    await platform.control.putRecord({ table: "recipes", row: { ...after, title: "Sunday cake" } as never });
    await page.getByRole("button", { name: "Add ingredient" }).click();
    const search = page.getByPlaceholder("Search our food database…");
    await search.fill("walnuts");
    await page.getByText("Walnuts", { exact: true }).first().click();
    // The back key returns to the search.
    await page.getByRole("button", { name: "Cups" }).waitFor();
    await page.keyboard.press("Escape");
    await page.getByRole("button", { name: "Cups" }).waitFor({ state: "detached" });
    assert.equal(await search.inputValue(), "walnuts");
    await page.getByText("Walnuts", { exact: true }).first().click();
    await page.getByRole("button", { name: "Cups" }).click();
    await page.getByRole("button", { name: "1 Cups" }).click();
    await page.getByRole("button", { name: "Add 1 Cups" }).click();
    await page.getByText("1 cup", { exact: true }).waitFor();
    await page.getByRole("button", { name: "Save", exact: true }).click();
    await page.getByText("Edit recipe").waitFor({ state: "detached" });
    const { title, calories, ingredients } = await recipe();
    // 240 g of walnuts with 654 kcal in 100 g, for six.
    assert.deepEqual([title, calories, ingredients?.length], ["Sunday cake", 530 + 261.6, 6]);
  },
);

journey("a serving of a recipe is logged with its weight, which can be corrected", async (visit) => {
  const { page, platform, openAs } = visit;
  const ingredient = (name: string, quantity: number, calories: number) => ({
    ...{ foodId: `food-${name}`, name, quantity, unit: "g", servingSize: 100 },
    ...{ calories, protein: 0, carbs: 0, fat: 0 },
  });
  const ingredients = [ingredient("oats", 200, 300), ingredient("milk", 100, 60)];
  const [recipe] = await platform.control.records("recipes");
  const porridge = {
    ...recipe,
    id: "porridge",
    createdById: "user-mia",
    title: "Porridge",
    servings: 2,
    calories: 330,
    ingredients,
  };
  await platform.control.putRecord({ table: "recipes", row: porridge });

  await openAs("mia", "/day");
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByText("My Recipes").click();
  await page.getByRole("button", { name: /^Add Porridge,/ }).click();
  await page.getByText("Porridge").nth(1).waitFor();
  await page.getByRole("button", { name: "Close", exact: true }).click();
  await page.getByText("My Recipes").waitFor({ state: "detached" });
  // From its meal on the Day tab.
  await page.getByText("Porridge", { exact: true }).first().click();
  await page.getByRole("button", { name: "Add food" }).waitFor();
  await page
    .getByRole("button", { name: /^Porridge/ })
    .last()
    .click();
  const amount = page.getByRole("textbox").last();
  assert.equal(await amount.inputValue(), "150");
  await amount.fill("300");
  await page.getByRole("button", { name: "Update" }).click();
  await page.getByText("Saved", { exact: true }).waitFor();
  await page
    .getByText(/660 kcal/)
    .first()
    .waitFor();
});
