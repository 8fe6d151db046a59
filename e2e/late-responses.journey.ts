import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { journey } from "./app";
import { openPlan } from "./training-tab";

const THREE_SECONDS = 3000;

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).last().click();

journey(
  "a late response closes neither the search nor the recipe that was opened since",
  async ({ page, platform, openAs }) => {
    await openAs("mia", "/day");
    await page.getByRole("button", { name: "Log", exact: true }).click();
    await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
    const search = page.getByPlaceholder("Search foods, brands…");
    await platform.control.fault({ method: "POST", path: "/foods", delay: THREE_SECONDS });
    await search.fill("Grandma's cookies");
    await page.getByText("Create food").click();
    await page.getByLabel("Calories", { exact: true }).fill("210");
    await page.getByText(/^Save and add to /).click();
    await press(page, "Back");
    await search.fill("ban");
    await page.getByText("Grandma's cookies · 210 kcal").waitFor();
    await page.waitForTimeout(500);
    assert.equal(await search.inputValue(), "ban");

    await search.fill("");
    await page.getByText("My Recipes").click();
    const recipe = page.getByRole("button", { name: "Open Grandma's apple cake" });
    await platform.control.fault({ path: "/recipes/*", delay: THREE_SECONDS });
    await recipe.click();
    await page.getByLabel("Servings").fill("6");
    await press(page, "Save");
    await press(page, "Cancel");
    await page.getByText("Edit recipe").waitFor({ state: "detached" });
    await recipe.click();
    await page.getByLabel("Servings").fill("7");
    await page.waitForTimeout(THREE_SECONDS + 1000);
    assert.equal(await page.getByLabel("Servings").inputValue(), "7");
  },
);

journey(
  "a new food is logged to the meal that was chosen while it was saved",
  async ({ page, platform, openAs }) => {
    await openAs("mia", "/day");
    await press(page, "Log");
    await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
    await platform.control.fault({ method: "POST", path: "/foods", delay: THREE_SECONDS });
    await page.getByPlaceholder("Search foods, brands…").fill("Grandma's cookies");
    await page.getByText("Create food").click();
    await page.getByLabel("Calories", { exact: true }).fill("210");
    const logged = page.waitForRequest(
      (request) => request.method() === "POST" && request.url().endsWith("/nutrition-logs"),
    );
    await page.getByText(/^Save and add to /).click();
    await page.getByRole("combobox", { name: "Log to meal" }).click();
    await page.getByText("Breakfast", { exact: true }).last().click();
    assert.equal((await logged).postDataJSON().payload.mealTiming, "breakfast");
  },
);

journey(
  "a late response to a new cover or a copied day leaves the open form and the selected day",
  async ({ page, platform, openAs }) => {
    await openAs("mia", "/train");
    await openPlan(page);
    await page.getByText(/exercises, \d+ sets/).waitFor();
    const changed = page.waitForResponse(
      (answer) => answer.request().method() !== "GET" && answer.url().includes("/programs/"),
    );
    await platform.control.fault({ path: "/programs/*", delay: THREE_SECONDS });
    await press(page, "Change cover");
    await page.getByRole("radio").nth(3).click();
    await press(page, "Close");
    await press(page, "Add day");
    await page.getByLabel("Day name").fill("Legs");
    await changed;
    await page.waitForTimeout(500);
    assert.equal(await page.getByLabel("Day name").inputValue(), "Legs");
    await press(page, "Close");
    await press(page, "Discard");

    await platform.control.fault({ path: "/routines/*", delay: THREE_SECONDS });
    await press(page, /^Actions for /);
    await page.getByRole("menuitem", { name: "Duplicate" }).click();
    await page.getByRole("tab", { name: "Day 2", exact: true }).click();
    await page.getByText("Day duplicated").waitFor();
    await page.waitForTimeout(500);
    assert.equal(
      await page.getByRole("tab", { name: "Day 2", exact: true }).getAttribute("aria-selected"),
      "true",
    );

    await press(page, "Actions for Day 2");
    await page.getByRole("menuitem", { name: "Duplicate" }).click();
    await press(page, "Actions for Day 2");
    await page.getByText("Day 2 copy", { exact: true }).first().waitFor({ state: "attached" });
    await page.waitForTimeout(500);
    await page.getByRole("dialog", { name: "Day 2", exact: true }).waitFor();
  },
);

journey(
  "a late response to a saved target doesn't close the form for the next one",
  async ({ page, platform, openAs }) => {
    await openAs("mia", "/nutrition");
    const gauge = page.getByRole("button", { name: /^kcal .* \/ / });
    const target = page.getByLabel("Calories (kcal)", { exact: true });
    await gauge.click();
    await target.fill("1900");
    await platform.control.fault({ path: "/*", delay: THREE_SECONDS });
    await page.getByRole("button", { name: /^Save target/ }).click();
    await press(page, "Close");
    await gauge.click();
    await target.fill("1800");
    await page.getByText("Saved!").waitFor();
    await page.waitForTimeout(THREE_SECONDS);
    assert.equal(await target.inputValue(), "1800");
  },
);
