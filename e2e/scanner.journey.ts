import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { barcodeOf } from "../dev-platform/demo/barcode";
import { journey } from "./app";
import { barcodeFilm } from "./barcode-film";
import { until } from "./until";

const LABAN = barcodeOf(200_000_000_004);
const UNKNOWN = barcodeOf(590_000_000_000);

async function openScanner(page: Page) {
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByRole("button", { name: "Scan barcode" }).click();
}

journey(
  "a scanned product is added to the library, and can be logged",
  async ({ page, platform, openAs }) => {
    await openAs("mia", "/day");
    await openScanner(page);
    await page.getByText("Product added").waitFor();
    await page.getByRole("heading", { name: "Laban" }).waitFor();
    await page
      .getByRole("button", { name: /^Add to / })
      .last()
      .click();
    await page.getByText("Logged", { exact: true }).waitFor();
    const logged = () => platform.control.requests({ method: "POST", path: "/nutrition-logs" });
    await until(async () => (await logged()).length > 0, "What was eaten never arrived");
    const [{ body } = {}] = await logged();
    const [food] = (await platform.control.records("foods")).slice(-1);
    const { payload } = body as { payload: Record<string, unknown> };
    assert.deepEqual([payload.foodId, payload.calories, payload.weight], [food?.id, 58, 100]);
  },
  { film: barcodeFilm(LABAN) },
);

journey(
  "an unknown barcode leads to the form, but not while the product database is down",
  async ({ page, platform, openAs }) => {
    await platform.control.fault({
      path: "/foods/barcode/:id",
      status: 503,
      body: { code: "BARCODE_SOURCE_UNAVAILABLE" },
      times: 1,
    });
    await openAs("mia", "/day");
    await openScanner(page);
    await page.getByText("The product database is not reachable right now").waitFor();
    assert.equal(await page.getByRole("button", { name: "Add by hand" }).count(), 0);
    await page.getByRole("button", { name: "Scan again" }).click();
    await page.getByText("No product found for this barcode").waitFor();
    await page.getByRole("button", { name: "Add by hand" }).click();
    await page.getByLabel("Serving size").waitFor();

    // From then on the barcode finds this food, but only for its creator.
    await page.getByLabel("Name", { exact: true }).fill("Date syrup");
    await page.getByLabel("Calories", { exact: true }).fill("290");
    await page.getByText(/^Save and add to /).click();
    await page.getByText("Date syrup · 290 kcal").waitFor();
    await openScanner(page);
    await page.getByRole("heading", { name: "Date syrup" }).waitFor();
    await page.context().clearCookies();
    await openAs("noah", "/day");
    await page.getByText("Hey, Noah").waitFor();
    await openScanner(page);
    await page.getByText("No product found for this barcode").waitFor();
  },
  { film: barcodeFilm(UNKNOWN) },
);

journey("without camera permission the scanner says why it shows nothing", async ({ page, openAs }) => {
  await openAs("mia", "/day");
  await openScanner(page);
  await page.getByText("Allow camera access to scan product barcodes.").waitFor();
  await page.getByRole("button", { name: "Allow camera" }).waitFor();
  await page.getByRole("button", { name: "Close", exact: true }).last().click();
  await page.getByRole("button", { name: "Scan barcode" }).waitFor();
});
