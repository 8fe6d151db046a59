import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { barcodeOf } from "../dev-platform/demo/barcode";
import { journey, type Visit } from "./app";
import { barcodeFilm } from "./barcode-film";
import { FAKE_SPEECH } from "./fake-speech";
import { button } from "./on-page";
import { atMost } from "./timeouts";
import { until } from "./until";

const PLATE = { film: barcodeFilm(barcodeOf(200_000_000_004)) };
const LONGEST_ROAD = { timeout: atMost(30) };

const row = (page: Page, name: string) =>
  page.getByRole("button", { name: new RegExp(`^${name}, \\d+ g, `) });

async function openTool({ page, openAs }: Visit, tool: string) {
  await openAs("mia", "/day");
  await button(page, "Log").click();
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await button(page, tool).click();
}

interface LoggedMeal {
  mealName: string;
  mealTiming: string;
  weight: number;
  calories: number;
}

/** The meals that the platform took, in their order. */
async function loggedMeals({ platform }: Visit): Promise<LoggedMeal[]> {
  const sent = await platform.control.requests({ method: "POST", path: "/nutrition-logs" });
  return sent
    .filter(({ status }) => status !== null && status < 300)
    .map(({ body }) => (body as { payload: LoggedMeal }).payload);
}

const scansOf = ({ platform }: Visit) => platform.control.requests({ method: "POST", path: "/ai/food-scan" });

journey(
  "a scanned meal can be corrected, and a retry logs only the foods that were refused",
  async (visit) => {
    const { page, platform } = visit;
    await openTool(visit, "Meal scan");
    // The browser's test camera begins with black pictures, and the platform sees another meal on those.
    await button(page, "Take photo").waitFor();
    await page.waitForTimeout(1000);
    await button(page, "Take photo").click();
    await page.getByLabel("Add details (optional)").fill("fried in 1 tbsp olive oil");

    // A cancelled scan changes nothing.
    const slow = await platform.control.fault({ path: "/ai/food-scan", hold: true });
    await button(page, "Analyze meal").click();
    await page.getByText("Scanning meal…").waitFor();
    await button(page, "Cancel").click();
    assert.equal(await page.getByLabel("Add details (optional)").inputValue(), "fried in 1 tbsp olive oil");
    await platform.control.clearFaults(slow);
    await button(page, "Analyze meal").click();

    await page.getByRole("combobox", { name: "Log to meal" }).click();
    await page.getByText("Lunch", { exact: true }).last().click();
    await row(page, "Chicken breast").click(LONGEST_ROAD);
    const amount = page.getByLabel("Amount (g)");
    await amount.fill("1.2.3");
    assert.equal(await button(page, "Log 3 foods").isDisabled(), true);
    await amount.fill("200");

    // Going one step back loses nothing.
    await page.keyboard.press("Escape");
    await button(page, "Keep editing").click();
    await button(page, "Keep editing").waitFor({ state: "detached" });
    assert.equal(await amount.inputValue(), "200");

    await row(page, "White rice, cooked").click();
    await button(page, "Change food").click();
    await page.getByPlaceholder("Search foods…").fill("couscous");
    await page
      .getByRole("button", { name: /Couscous, cooked/ })
      .first()
      .click();
    await row(page, "Couscous, cooked").waitFor();

    // The row above is still opening.
    await row(page, "Olive oil").hover();
    const oil = await row(page, "Olive oil").boundingBox();
    assert.ok(oil);
    await page.mouse.move(oil.x + 300, oil.y + 30);
    await page.mouse.down();
    await page.mouse.move(oil.x + 200, oil.y + 30, { steps: 5 });
    await page.mouse.move(oil.x + 60, oil.y + 30, { steps: 5 });
    await page.mouse.up();
    await button(page, "Add back, Olive oil").waitFor();

    // The sauce is new to the library, which doesn't take it at first.
    await platform.control.fault({
      method: "POST",
      path: "/foods",
      status: 500,
      body: { error: "The library is closed" },
      times: 1,
    });
    await button(page, "Log 3 foods").click();
    await page.getByText("The library is closed").waitFor(LONGEST_ROAD);
    await button(page, "Log 1 food").click();
    await page.getByText("1 food added").waitFor();
    await button(page, "Log 1 food").waitFor({ state: "detached" });

    await until(async () => (await loggedMeals(visit)).length === 3, "All three foods arrive");
    assert.deepEqual(
      (await loggedMeals(visit)).map(({ mealName, mealTiming, weight }) => [mealName, mealTiming, weight]),
      [
        ["Chicken breast", "lunch", 200],
        ["Couscous, cooked", "lunch", 150],
        ["Herb yoghurt sauce", "lunch", 45],
      ],
    );
  },
  PLATE,
);

journey("speech doesn't overwrite typed text, and a failed lookup can be retried", async (visit) => {
  const { page, platform } = visit;
  await page.addInitScript(FAKE_SPEECH);
  await openTool(visit, "Voice log");
  const field = page.getByLabel("Or say or type what you ate");
  await page.getByText("Listening… speak now").waitFor();
  await page.evaluate(() => window.say("two eggs"));
  await field.fill("2 eggs and 100 g couscous");
  await page.evaluate(() => window.say("two eggs and ham", true));
  await page.getByText("Tap and say what you ate").waitFor();
  assert.equal(await field.inputValue(), "2 eggs and 100 g couscous");

  await platform.control.fault({ path: "/ai/food-scan", status: 500, times: 1 });
  await button(page, "Find foods").click();
  await page.getByText("Couldn't look up this meal. Try again.").waitFor();
  await button(page, "Find foods").click();
  await button(page, "Log 2 foods").click();
  await page.getByText("2 foods added").waitFor();
  await until(async () => (await loggedMeals(visit)).length === 2, "Both foods arrive");
  const [eggs, couscous] = await loggedMeals(visit);
  assert.deepEqual([eggs?.weight, eggs?.calories, couscous?.weight], [110, 170.6, 100]);
});

journey("without a camera a photo can be uploaded, and other files are refused", async (visit) => {
  const { page, platform } = visit;
  await openTool(visit, "Meal scan");
  await page.getByText("Allow camera access to photograph your meal.").waitFor();
  const choose = async (name: string, mimeType: string, buffer: Buffer) => {
    const chooser = page.waitForEvent("filechooser");
    await button(page, "Photos").click();
    await (await chooser).setFiles({ name, mimeType, buffer });
  };
  await choose("menu.txt", "text/plain", Buffer.from("soup"));
  await page.getByText("Please choose an image file.").waitFor();
  const picture = await page.screenshot();
  await choose("plate.png", "image/png", picture);
  await page.locator('img[src^="data:image/png"]').waitFor();
  await button(page, "Analyze meal").waitFor();

  await page.context().setOffline(true);
  await button(page, "Analyze meal").click();
  await page.getByText("Scanning needs a connection.").waitFor();
  await page.context().setOffline(false);
  const message = "All photo scans are used (25 per day)";
  const body = { error: message, code: "AI_SCAN_DAILY_LIMIT" };
  await platform.control.fault({ path: "/ai/food-scan", status: 429, body, times: 1 });
  await button(page, "Analyze meal").click();
  await page.getByText("You've used all 25 AI photo scans for today.").waitFor();
  await button(page, "Analyze meal").click();
  await page.getByText("19 of 20 photo scans left today").waitFor(LONGEST_ROAD);
  assert.equal((await scansOf(visit)).length, 2);
});

journey("a sheet that is opened while a meal is still being logged stays open", async (visit) => {
  const { page, platform } = visit;
  await openTool(visit, "Voice log");
  await page.getByLabel("Or say or type what you ate").fill("100 g qwzx");
  await button(page, "Find foods").click();
  // The platform takes its time with a food that is new to it.
  const held = await platform.control.fault({ method: "POST", path: "/foods", hold: true });
  await button(page, "Log 1 food").click();
  await button(page, "Close").last().click();
  await button(page, "Log").click();
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await button(page, "Voice log").waitFor();
  await platform.control.clearFaults(held);
  await page.getByText("1 food added").waitFor();
  await page.waitForTimeout(500);
  assert.equal(await button(page, "Voice log").isVisible(), true);
  await until(async () => (await loggedMeals(visit)).length > 0, "The food arrives");
  assert.deepEqual(
    (await loggedMeals(visit)).map(({ weight }) => weight),
    [100],
  );
});
