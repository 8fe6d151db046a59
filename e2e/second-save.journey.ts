import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { localizedName } from "../src/domain/replies";
import { journey } from "./app";
import { button, field } from "./on-page";
import { atMost } from "./timeouts";

const EACH_WAY = 1300;
const BREAK = 4000;

/** A slow connection, which fails for some seconds just after the first POST to a path has arrived. */
async function breakAfterPost(page: Page, path: string): Promise<void> {
  let brokenUntil = 0;
  let hasBroken = false;
  await page.route("**/api/**", async (route) => {
    const request = route.request();
    const isBroken = () => Date.now() < brokenUntil;
    await page.waitForTimeout(EACH_WAY);
    if (isBroken()) return route.abort("connectionreset");
    const response = await route.fetch();
    if (!hasBroken && request.method() === "POST" && new URL(request.url()).pathname === `/api${path}`) {
      hasBroken = true;
      brokenUntil = Date.now() + BREAK;
    }
    await page.waitForTimeout(EACH_WAY);
    if (isBroken()) return route.abort("connectionreset");
    await route.fulfill({ response });
  });
}

/** Presses "Save" again as long as the form asks for it. */
async function saveUntil(
  page: Page,
  isDone: () => Promise<void>,
  name: string | RegExp = "Save",
): Promise<void> {
  const done = isDone().then(() => true);
  const notice = page.getByText(/You're offline/).first();
  for (;;) {
    await button(page, name).click();
    if (await Promise.race([done, notice.waitFor().then(() => false)])) break;
    // People who have read that try again once the connection is back.
    await notice.waitFor({ state: "detached" });
    await page.waitForTimeout(BREAK);
  }
  await page.unrouteAll({ behavior: "ignoreErrors" });
}

const isClosed = (page: Page) => () =>
  button(page, "Cancel").waitFor({ state: "detached", timeout: atMost(60) });

journey("a company is created once although the connection breaks", async ({ page, platform, openAs }) => {
  await openAs("alex", "/superadmin/companies");
  await button(page, "New Company").click();
  await field(page, "Company").fill("Lindt & Sons");
  await breakAfterPost(page, "/superadmin/companies");
  await saveUntil(page, isClosed(page));
  const companies = (await platform.control.records("companies")) as { name?: string }[];
  assert.equal(companies.filter(({ name }) => name === "Lindt & Sons").length, 1);
});

journey("a coach is created once although the connection breaks", async ({ page, openAs }) => {
  await openAs("daniel", "/company/coaches");
  await page.getByText("8 coaches in your company").waitFor();
  await button(page, "Add coach").click();
  await field(page, "Coach").fill("Nora Lind");
  await field(page, "Email").fill("nora@example.com");
  await field(page, "Password").fill(DEMO_PASSWORD);
  await breakAfterPost(page, "/company/coaches");
  await saveUntil(page, isClosed(page));
  await page.getByText("9 coaches in your company").waitFor();
  assert.equal(await page.getByText(/belongs to an account already/).count(), 0);
});

journey("a food is created once although the connection breaks", async ({ page, platform, openAs }) => {
  await openAs("mia", "/day");
  await button(page, "Log").click();
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByPlaceholder("Search foods, brands…").fill("Grandma's cookies");
  await page.getByText("Create food").click();
  await page.getByLabel("Calories", { exact: true }).fill("210");
  await breakAfterPost(page, "/foods");
  const isLogged = () => page.getByText("Grandma's cookies · 210 kcal").waitFor({ timeout: atMost(60) });
  await saveUntil(page, isLogged, /^Save and add to /);
  const foods = (await platform.control.records("foods")) as { name?: string }[];
  assert.equal(foods.filter(({ name }) => localizedName(name, "en") === "Grandma's cookies").length, 1);
});
