import assert from "node:assert/strict";
import type { PlanSupplement, Supplement } from "@/domain/nutrition/records";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { loseResponse } from "./lost-response";
import { press, saysOnTop } from "./on-page";
import { until } from "./until";

interface StoredTemplate {
  id: string;
  name: string;
  supplements: { supplementId: string }[];
}

const PLAN_OF_JONAS = "/coach/clients?client=user-jonas&tab=supplements";

journey(
  "a supplement template is created once, assigned to a client, and ticked off",
  async ({ page, platform, open, openAs }) => {
    await openAs("sara", "/coach/supplements");
    await press(page, "New supplement template");
    await page.getByLabel("Template name").fill("Hard weeks");
    // The back key closes only the search.
    await press(page, "Add supplement");
    await page.getByPlaceholder("Search supplements").fill("beta");
    await page.keyboard.press("Escape");
    await page.getByPlaceholder("Search supplements").waitFor({ state: "detached" });
    for (const [search, name] of [
      ["beta", "Beta-alanine, powder"],
      ["roth", "Amino drink"],
    ] as const) {
      await press(page, "Add supplement");
      await page.getByPlaceholder("Search supplements").fill(search);
      await press(page, name);
    }
    await page.getByLabel("Dose").fill("2 scoops");
    await press(page, "Before bed");
    await loseResponse(page, "/supplement-templates");
    await press(page, "Save");
    await saysOnTop(page, "Template saved");
    await page.getByRole("button", { name: /^Hard weeks/ }).waitFor();
    assert.equal((await platform.control.records("supplementTemplates")).length, 4);

    // Opened again at once, the template shows what was saved, even if the list is refetched slowly.
    const slow = await platform.control.fault({ method: "GET", path: "/supplement-templates", delay: 1500 });
    const openTemplate = () => page.getByRole("button", { name: /^Hard weeks/ }).click();
    await openTemplate();
    await press(page, "Add supplement");
    await press(page, "Creatine monohydrate");
    await press(page, "Save");
    await page.getByLabel("Template name").waitFor({ state: "detached" });

    // A supplement added in another window while the template is open has to stay.
    await openTemplate();
    const templates = (await platform.control.records("supplementTemplates")) as StoredTemplate[];
    const [template] = templates.filter(({ name }) => name === "Hard weeks");
    assert(template);
    const row = {
      ...template,
      supplements: [...template.supplements, { supplementId: "supplement-zinc" }],
    };
    await platform.control.putRecord({ table: "supplementTemplates", row });
    await press(page, "Amino drink");
    await press(page, "Remove");
    await press(page, "Add supplement");
    await press(page, "Amino drink");
    await page.getByLabel("Dose").fill("2 scoops");
    await press(page, "Before bed");
    await press(page, "Save");
    await page.getByLabel("Template name").waitFor({ state: "detached" });
    await platform.control.clearFaults(slow);

    // The template can be opened offline.
    await page.context().setOffline(true);
    await openTemplate();
    await page.getByLabel("Template name").waitFor();
    await page.context().setOffline(false);

    await openAs("sara", PLAN_OF_JONAS);
    await press(page, "Apply a template");
    await page.getByRole("menuitem", { name: "Hard weeks · 4" }).click();
    await saysOnTop(page, "Template applied to this client");
    await page.getByText("Amino drink").waitFor();

    await openAs("jonas");
    await page.getByRole("tab", { name: "Nutrition" }).click();
    await page.getByRole("button", { name: /^Amino drink\. 2 scoops · Before bed/ }).click();
    const logs = async () => (await platform.control.records("supplementLogs")).length;
    await until(async () => (await logs()) === 6, "what was taken never arrived");
    // After a change of account, the app redirects to the home page first.
    await openAs("sara");
    await page.getByText("Client progress").waitFor();
    await open(PLAN_OF_JONAS);
    await page.getByText("Amino drink").nth(1).waitFor();
  },
);

journey(
  "a coach adds an own supplement to a client's plan, and corrects it",
  async ({ page, platform, openAs }) => {
    const entries = async () =>
      (
        (await platform.control.records("planSupplements")) as (PlanSupplement & { clientId: string })[]
      ).filter(({ clientId }) => clientId === "user-jonas");
    const silence = await platform.control.fault({ method: "GET", path: "/plan-supplements", status: 503 });
    await openAs("sara", PLAN_OF_JONAS);
    await saysOnTop(page, "Could not load supplements");
    await platform.control.clearFaults(silence);
    await press(page, "Try again");
    await press(page, "Add from library");
    await page.getByPlaceholder("Search supplements").fill("5 g");
    await page.getByText("Creatine monohydrate").last().waitFor();
    await page.getByText("My supplements").click();
    await press(page, "New supplement");
    await page.getByLabel("Name").fill("Bone broth");
    await page.getByLabel("Brand").fill("Northlight");
    await page.getByLabel("Protein").fill("12,5");
    await loseResponse(page, "/supplements");
    await press(page, "Save");
    await saysOnTop(page, "Supplement created");
    await page.getByPlaceholder("Search supplements").fill("broth");
    await page.getByText("Green blend").waitFor({ state: "detached" });
    await press(page, "Supplement details");
    await page.getByText("12.5 g").waitFor();
    await press(page, "Add");
    await saysOnTop(page, "Added Bone broth");
    // The list hasn't changed, and marks what was added.
    await press(page, "Added");
    await page.getByRole("button", { name: "Add", exact: true }).waitFor();
    assert.equal((await entries()).length, 3);
    // An entry that has arrived although its response was lost is recognised.
    await loseResponse(page, "/plan-supplements");
    await press(page, "Add");
    await saysOnTop(page, "Could not add supplement");
    await page.getByRole("button", { name: "Added", exact: true }).waitFor();
    const [made, ...others] = ((await platform.control.records("supplements")) as Supplement[]).filter(
      ({ brand, protein }) => brand === "Northlight" && protein === 12.5,
    );
    assert.equal(others.length, 0);
    assert.equal((await entries()).at(-1)?.supplementId, made?.id);

    await openAs("sara", "/coach/supplements");
    await page.getByText("Supplement list").click();
    await page.getByText("Night minerals").click();
    await page.getByText("Bone broth").click();
    await page.getByLabel("Brand").fill("");
    await press(page, "Save");
    await page.getByLabel("Brand").waitFor({ state: "detached" });
    const after = (await platform.control.records("supplements")) as Supplement[];
    assert.equal(after.find(({ id }) => id === made?.id)?.brand, null);
  },
);

journey(
  "a coach in New Zealand sees an intake on the day for which it was logged",
  async ({ page, platform, openAs }) => {
    const jonas = createVisitor(platform);
    await jonas.signIn("jonas");
    await jonas.post("/supplement-logs", {
      supplementId: "supplement-creatine",
      takenAt: "2026-03-04T12:00:00.000Z",
    });
    await openAs("sara", PLAN_OF_JONAS);
    await page.getByText("3/4/2026", { exact: true }).waitFor();
  },
  { browser: { timezoneId: "Pacific/Auckland" }, language: "en" },
);
