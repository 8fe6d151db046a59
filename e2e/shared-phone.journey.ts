import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import type { Food, NutritionPlan } from "@/domain/nutrition/records";
import { journey, type Visit } from "./app";
import { button, press } from "./on-page";
import { isStored } from "./storage";
import { until } from "./until";

const arrive = async ({ page, signIn }: Visit, name: string) => {
  await signIn(name);
  await page.waitForURL("**/day");
};

const leave = async ({ page, open }: Visit) => {
  await open("/more?view=settings");
  await page.getByText("Log out", { exact: true }).click();
  await page.getByTestId("sign-in").waitFor();
};

/** One search finds all of these foods. */
const TEA = "Qwzx tea";
const SYRUP = "Qwzx syrup";
const BARS = "Qwzx bars";
const STEW = "qwzx stew";

async function putFood({ platform }: Visit, name: string, origin: Partial<Food>): Promise<void> {
  const [food] = await platform.control.records("foods");
  const row = { ...(food as Food), id: name, name: { en: name }, isVerified: false, ...origin };
  await platform.control.putRecord({ table: "foods", row });
}

/** Puts a food into the plan that the coach has made for Jonas. */
async function plan({ platform }: Visit, foodId: string): Promise<void> {
  const plans = (await platform.control.records("plans")) as (NutritionPlan & { id: string })[];
  const row = plans.find(({ clientId }) => clientId === "user-jonas");
  const planned = row?.meals?.[0]?.foods?.[0];
  assert.ok(row && planned);
  planned.foodId = foodId;
  await platform.control.putRecord({ table: "plans", row });
}

async function tellMeal({ page }: Visit, sentence: string) {
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await press(page, "Voice log");
  await page.getByLabel("Or say or type what you ate").fill(sentence);
  await press(page, "Find foods");
  await press(page, /^Log \d food/);
  await page.getByText("1 food added").waitFor();
}

async function openSearch({ page, open }: Visit): Promise<Locator> {
  await open("/day");
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  return page.getByPlaceholder("Search foods, brands…");
}

/** The open search finds these foods and no other. */
async function finds(page: Page, ...names: string[]) {
  const rows = page.getByRole("button", { name: /^Open qwzx/i });
  await until(async () => (await rows.count()) >= names.length, `${names} are not all found`);
  // The server's foods join those of the phone.
  await page.waitForTimeout(1500);
  const found = await rows.evaluateAll((all) => all.map((row) => row.getAttribute("aria-label")));
  assert.deepEqual(found.sort(), names.map((name) => `Open ${name}`).sort());
}

const showsFloors = async ({ page }: Visit, change = false): Promise<boolean> => {
  await press(page, "Edit Today");
  const floors = page.getByRole("switch", { name: "Show Floors" });
  if (change) await floors.click();
  const isShown = await floors.isChecked();
  await press(page, "Save");
  await floors.waitFor({ state: "detached" });
  return isShown;
};

journey("of two people who share a phone, each finds their own foods and settings", async (visit) => {
  const { page, platform, open } = visit;
  await putFood(visit, TEA, { status: "approved" });
  await putFood(visit, SYRUP, { status: "private", createdById: "user-jonas" });
  await putFood(visit, BARS, { status: "private", createdById: "user-sara" });
  await plan(visit, BARS);
  const people = await platform.control.records("people");
  const mia = { ...Object(people.find(({ id }) => id === "user-mia")), dataStorageMode: "local" };
  await platform.control.putRecord({ table: "people", row: mia });

  await open();
  await arrive(visit, "mia");
  assert.equal(await showsFloors(visit, true), false);
  await leave(visit);

  await arrive(visit, "jonas");
  assert.equal(await showsFloors(visit), true);
  await tellMeal(visit, `100 g ${STEW}`);
  await (await openSearch(visit)).fill("qwz");
  await button(page, `Open ${SYRUP}`).waitFor();
  await isStored(page, `food:${SYRUP}`, `food:${BARS}`);
  const search = await openSearch(visit);
  await page.context().setOffline(true);
  await search.fill("qwzx");
  await finds(page, TEA, SYRUP, BARS, STEW);
  await page.context().setOffline(false);
  await leave(visit);

  await arrive(visit, "mia");
  assert.equal(await showsFloors(visit), false);
  for (const isOffline of [true, false]) {
    const search = await openSearch(visit);
    await page.context().setOffline(isOffline);
    await search.fill("qwzx");
    await finds(page, TEA);
    await page.context().setOffline(false);
  }
});
