import assert from "node:assert/strict";
import { readDrinksFromNotes } from "@/domain/day/drinks";
import type { NutritionPlan } from "@/domain/nutrition/records";
import type { StoredDay } from "../dev-platform/days";
import type { StoredRoutine } from "../dev-platform/training";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { press, saysOnTop } from "./on-page";
import { openPlan, programsCopied } from "./training-tab";
import { until } from "./until";

/** How many apples and drinks of hers the server has, where every other phone reads them. */
async function onServer({ platform }: Visit): Promise<[apples: number, drinks: number]> {
  const days = (await platform.control.records("days")) as StoredDay[];
  const own = days.filter(({ userId }) => userId === "user-mia");
  const foods = own.flatMap(({ mealLogs }) => mealLogs.flatMap(({ foods }) => foods ?? []));
  const drinks = own.flatMap(({ lifestyleMetrics }) => readDrinksFromNotes(lifestyleMetrics?.notes));
  return [foods.filter(({ foodId }) => foodId === "food-apple").length, drinks.length];
}

/** Logs an apple and a glass of water on a line that has just changed, and signs out at once. */
async function logAndLeave(visit: Visit, changeLine: () => Promise<unknown>): Promise<void> {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByPlaceholder("Search foods, brands…").fill("apple");
  const apple = page.getByRole("button", { name: /^Add Apple, 94/ });
  await apple.waitFor();
  await changeLine();
  await apple.click();
  await press(page, "Close");
  await press(page, "Add 250 ml of water");
  await logOut(visit);
}

async function openProfile({ page }: Visit): Promise<void> {
  await press(page, /^Profile & settings/);
  await page.getByRole("menuitem", { name: "Profile & settings" }).click();
}

async function logOut(visit: Visit): Promise<void> {
  await openProfile(visit);
  await press(visit.page, "Log out");
}

async function bothCome(visit: Visit, [apples, drinks]: [number, number]): Promise<void> {
  const wanted = `${[apples + 1, drinks + 1]}`;
  let there = "";
  const haveCome = async () => {
    there = `${await onServer(visit)}`;
    return there === wanted;
  };
  await until(haveCome, "They haven't arrived once").catch(({ message }) =>
    assert.fail(`${message}: ${there} in place of ${wanted}`),
  );
}

journey("changes made right before signing out are sent first, also on a slow connection", async (visit) => {
  const { page, platform } = visit;
  const before = await onServer(visit);
  await logAndLeave(visit, () => platform.control.fault({ path: "/*", delay: 1000 }));
  await page.getByTestId("sign-in").waitFor();
  await bothCome(visit, before);
});

journey(
  "signing out while the server doesn't respond warns of pending changes, which arrive after the next sign-in",
  async (visit) => {
    const { page, signIn } = visit;
    await page.addInitScript(MOVABLE_CLOCK);
    const before = await onServer(visit);
    const toServer = "**/api/**";
    await logAndLeave(visit, () => page.route(toServer, () => undefined));
    await saysOnTop(page, /^2 entries haven't arrived yet/);
    await press(page, "Cancel");
    await press(page, "Log out");
    await saysOnTop(page, /^2 entries haven't arrived yet/);
    await press(page, "Log out");
    await page.getByTestId("sign-in").waitFor();
    await page.unroute(toServer);
    // An unanswered request may still arrive, so it is retried only after a minute.
    await page.evaluate("sleepFor(70_000)");
    await signIn("mia");
    await page.waitForURL("**/day");
    await bothCome(visit, before);
  },
);

/** What the first meal of the template holds on the server. */
async function foodsInTemplate({ platform }: Visit): Promise<unknown[]> {
  const all = (await platform.control.records("planTemplates")) as NutritionPlan[];
  const snacks = all.find(({ id }) => id === "template-snacks");
  return snacks?.meals?.[0]?.foods?.map(({ foodId }) => foodId) ?? [];
}

/** Adds three foods to a meal template whose saves aren't answered, and signs out. */
async function fillAndLeave({ page, platform, openAs }: Visit): Promise<void> {
  await openAs("sara", "/coach/nutrition");
  await page.getByRole("button", { name: /Two snacks/ }).click();
  await platform.control.fault({ method: "PUT", path: "/plans/templates/template-snacks", hold: true });
  await press(page, "Add food");
  for (const food of ["Banana", "Mango", "Tofu"]) {
    await page.getByRole("button", { name: new RegExp(`^Add ${food}`) }).click();
    await page.getByTestId("notice").filter({ hasText: food }).waitFor();
  }
  await press(page, "Close");
  await press(page, "Back");
  await press(page, "Open navigation");
  await press(page, "Settings");
  await press(page, "Sign out");
}

const allFoodsCome = (visit: Visit) =>
  until(
    async () => `${(await foodsInTemplate(visit)).slice(-3)}` === "food-banana,food-mango,food-tofu",
    "A food never arrived",
  );

journey("signing out sends the pending edits of a meal template first", async (visit) => {
  const { page, platform } = visit;
  await fillAndLeave(visit);
  await page.waitForTimeout(1000);
  await platform.control.clearFaults();
  await page.getByTestId("sign-in").waitFor();
  await allFoodsCome(visit);
});

journey("template edits pending at sign-out are sent after the next sign-in", async (visit) => {
  const { page, platform, signIn } = visit;
  await fillAndLeave(visit);
  await saysOnTop(page, /^1 entry hasn't arrived yet/);
  await press(page, "Log out");
  await page.getByTestId("sign-in").waitFor();
  await platform.control.clearFaults();
  await signIn("sara");
  await press(page, "Open navigation");
  await press(page, "Meal plans");
  await allFoodsCome(visit);
});

async function openPlanOffline({ page, openAs }: Visit) {
  await openAs("mia", "/train");
  await openPlan(page);
  await page.getByText("5 exercises, 15 sets").waitFor();
  await programsCopied(page);
  await page.context().setOffline(true);
}

journey("one save in a program counts as one pending entry everywhere", async (visit) => {
  const { page, platform } = visit;
  await openPlanOffline(visit);
  await press(page, "Edit");
  await page
    .getByRole("button", { name: /, Edit sets$/ })
    .first()
    .click();
  await press(page, "Increase Sets");
  await press(page, "Decrease Reps");
  await press(page, /^Save · 4 × /);
  await page.getByText("5 exercises, 16 sets").waitFor();
  await press(page, "Close");
  const fault = await platform.control.fault({ path: "/routines/*", drop: "request" });
  await page.context().setOffline(false);
  await openProfile(visit);
  await press(page, /^Offline data/);
  await page.getByText("1 change(s) waiting").waitFor();
  await press(page, "Close");
  await press(page, "Log out");
  await saysOnTop(page, /^1 entry hasn't arrived yet/);
  await press(page, "Cancel");
  await platform.control.clearFaults(fault);
  await press(page, /^Offline data/);
  await press(page, "Sync now");
  await page.getByText("Everything is synced").waitFor();
});

journey("signing out uploads a program edited offline first", async (visit) => {
  const { page, platform } = visit;
  await openPlanOffline(visit);
  await press(page, "Actions for Day 1");
  await page.getByText("Duplicate", { exact: true }).click();
  await page.getByRole("tab", { name: "Day 1 copy", selected: true }).waitFor();
  await press(page, "Close");
  await platform.control.fault({ path: "/*", delay: 1500 });
  await page.context().setOffline(false);
  await logOut(visit);
  await page.getByTestId("sign-in").waitFor();
  const days = (await platform.control.records("routines")) as StoredRoutine[];
  const copy = days.find(({ name }) => name === "Day 1 copy");
  assert.equal(copy?.exercises.length, 5);
});
