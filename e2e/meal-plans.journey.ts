import assert from "node:assert/strict";
import type { NutritionPlan, PlanMeal } from "@/domain/nutrition/records";
import { journey, type Visit } from "./app";
import { loseResponse } from "./lost-response";
import { button, press, saysOnTop } from "./on-page";
import { atMost } from "./timeouts";

async function plansOf({ platform }: Visit, client: string): Promise<NutritionPlan[]> {
  const all = (await platform.control.records("plans")) as NutritionPlan[];
  return all.filter(({ clientId }) => clientId === client);
}

const on = (meals: readonly PlanMeal[], day: string) =>
  meals
    .filter(({ dayType }) => dayType === day)
    .map(({ name, foods }) => [name, ...(foods ?? []).map(({ foodId }) => foodId)].join(" "));

/** In the open plan: the card behind it may have the same meal today. */
const mealTab = ({ page }: Visit, name: string) =>
  page.getByRole("dialog").getByRole("tab", { name, exact: true });

/** A press on the meal that is shown already opens its menu. */
const pressMeal = (visit: Visit, name: string) => mealTab(visit, name).click();

async function addFood(visit: Visit, food: string) {
  await press(visit.page, "Add food");
  await visit.page.getByRole("button", { name: new RegExp(`^Add ${food}`) }).click();
  await saysOnTop(visit.page, "Added to");
  await press(visit.page, "Close");
  await visit.page.getByRole("button", { name: food, exact: true }).waitFor();
}

async function fromMenu(visit: Visit, meal: string, item: string) {
  await pressMeal(visit, meal);
  await visit.page.getByRole("menuitem", { name: item }).click();
}

journey("a client without a coach creates a meal plan once, although responses get lost", async (visit) => {
  const { page, platform, openAs } = visit;
  const { fault, clearFaults } = platform.control;
  await openAs("mia", "/nutrition");
  await page.getByText("Start", { exact: true }).click();
  await press(page, "Create meal plan");

  // The plan is created, but the response is lost; the retry finds it.
  await loseResponse(page, "/plans/active");
  const silence = await fault({ method: "GET", path: "/plans/active", drop: "request" });
  await press(page, "Create plan");
  await saysOnTop(page, "Couldn't create your meal plan. Try again.");
  await clearFaults(silence);
  const slowness = await fault({ method: "GET", path: "/plans/active", delay: 1500 });
  await press(page, "Create plan");
  await saysOnTop(page, "Meal plan created");
  await button(page, "Create meal plan").waitFor({ state: "detached", timeout: atMost(1) });
  await clearFaults(slowness);

  // It begins with today.
  const today = new Date().toLocaleDateString("en-US", { weekday: "short" });
  await page.getByRole("tab", { name: today, exact: true, selected: true }).waitFor();
  await page.getByRole("tab", { name: "Mon", exact: true }).click();
  await addFood(visit, "Banana");
  await loseResponse(page, "/plans/meal-assign");
  await pressMeal(visit, "Lunch");
  await addFood(visit, "Mango");

  await fromMenu(visit, "Lunch", "Copy Day");
  const slowReading = await fault({ method: "GET", path: "/plans/active", delay: 1500 });
  await press(page, "Copy Day");
  await saysOnTop(page, "Day copied");
  await button(page, "Banana").waitFor({ timeout: atMost(1) });
  await clearFaults(slowReading);

  const lunches = (await plansOf(visit, "user-mia"))
    .flatMap(({ meals }) => meals ?? [])
    .filter(({ name }) => name === "Lunch");
  await fault({ path: `/plans/meals/${lunches[3]?.id}`, drop: "request" });
  await pressMeal(visit, "Lunch");
  await fromMenu(visit, "Lunch", "Rename meal");
  await page.getByLabel("Meal name").fill("Iftar");
  await press(page, "Save");
  await saysOnTop(page, "You're offline. Try again when you're connected.");
  await clearFaults();
  await fault({ method: "GET", path: "/plans/active", delay: 1500 });
  await press(page, "Save");
  await saysOnTop(page, "Renamed to Iftar");
  await mealTab(visit, "Iftar").waitFor({ timeout: atMost(1) });

  const [plan, ...others] = await plansOf(visit, "user-mia");
  assert.equal(others.length, 0);
  const meals = plan?.meals ?? [];
  for (const day of ["monday", "tuesday"])
    assert.deepEqual(on(meals, day), ["Breakfast food-banana", "Iftar food-mango", "Dinner", "Snack"]);
  assert.deepEqual(on(meals, "sunday"), ["Breakfast", "Iftar", "Dinner", "Snack"]);
});

journey("a coach assigns a plan and creates another one, and a refused deletion says why", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", "/workbench/client-plans?bare=1&case=client");
  await press(page, "Assign template");
  await page
    .getByText(/3 meals/)
    .first()
    .click();
  await saysOnTop(page, "Nutrition plan assigned");
  await press(page, "Create plan");
  await page.getByLabel("Template name").fill("Cut");
  await press(page, "Create plan");
  await saysOnTop(page, "Nutrition plan created");
  await page.getByText("Cut", { exact: true }).waitFor();

  await page.getByRole("button", { name: "Edit plan" }).first().click();
  await press(page, "Add food");
  await page.getByRole("button", { name: /^Add Banana/ }).click();
  await press(page, "Undo");
  await saysOnTop(page, "Removed");
  await press(page, "Close");
  await saysOnTop(page, "No foods in this meal yet.");
  await press(page, "Close");

  const refusal = { status: 403, body: { error: "Only the head coach may do that" }, times: 1 };
  await platform.control.fault({ method: "DELETE", path: "/plans/active/:id", ...refusal });
  await page.getByRole("button", { name: "Delete plan" }).first().click();
  await press(page, "Delete");
  await saysOnTop(page, refusal.body.error);
  await press(page, "Delete");
  await saysOnTop(page, "Nutrition plan deleted");
  const names = (await plansOf(visit, "user-jonas")).map(({ name }) => name);
  assert.deepEqual(names, ["Balanced week", "Balanced week"]);
});
