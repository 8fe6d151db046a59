import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { NutritionProfile } from "@/domain/nutrition/records";
import type { Decision } from "../dev-platform/resources/consent";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { until } from "./until";

const SETTINGS = "/more?view=settings";
const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last().click();
const recordOf = async <Row>({ platform }: Visit, table: string, id: string): Promise<Row | undefined> =>
  (await platform.control.records(table)).find((row) => row.id === id) as Row | undefined;

/** Changes one detail in the profile that is open. */
async function enter(page: Page, field: string, value: string): Promise<void> {
  await press(page, new RegExp(`^${field}`));
  await page.getByRole("textbox", { name: field, exact: true }).fill(value);
  await press(page, "Save");
}

journey(
  "name, picture, units, colours and language change everywhere at once, and survive a restart",
  async (visit) => {
    const { page, openAs } = visit;
    await openAs("mia", SETTINGS);
    await press(page, /^Mia Berger/);
    await enter(page, "Name", " ");
    await page.getByText("Name can’t be empty.").waitFor();
    await page.getByRole("textbox", { name: "Name", exact: true }).fill("Mia Sommer");
    await press(page, "Save");
    await page.getByText("Name saved").waitFor();
    await press(page, "Add photo");
    const chosen = page.waitForEvent("filechooser");
    await page.getByRole("menuitem", { name: "Upload" }).click();
    await (await chosen).setFiles("assets/images/exercise-filter/dumbel.png");
    await page.getByText("Photo updated").waitFor();
    await press(page, "Close");
    const profile = page.getByRole("button", { name: /^Mia Sommer/ });
    await profile.locator("img").waitFor();

    await press(page, /^Units/);
    await page.getByRole("radio", { name: /Imperial/ }).click();
    await press(page, /^Appearance/);
    await page.getByRole("radio", { name: /Dark/ }).click();
    await page.getByRole("button", { name: /^Appearance.*Dark/ }).waitFor();
    await press(page, /^Language/);
    await page.getByRole("radio", { name: /Deutsch/ }).click();
    await page.getByRole("button", { name: /^Sprache.*Deutsch/ }).waitFor();
    await page.reload();
    await page.getByRole("button", { name: /^Maßeinheiten.*lb, Zoll/ }).waitFor();
    await page.getByRole("button", { name: /^Darstellung.*Dunkel/ }).waitFor();
    await profile.locator("img").waitFor();
  },
);

journey("a tap on the selected tab leads back from the settings", async ({ page, openAs }) => {
  await openAs("mia", SETTINGS);
  await page.getByRole("button", { name: /^Units/ }).waitFor();
  await page.getByRole("tab", { name: "Fitness" }).click();
  await page.getByRole("tab", { name: "Photos" }).waitFor();
});

journey("a coach's long name leaves room for the title of its row", async ({ page, platform, openAs }) => {
  const coach = createVisitor(platform);
  await coach.signIn("sara");
  await coach.patch("/users/me", { name: "Maximiliane-Alexandra Katharina von Hohenstein-Wittelsbach" });
  await openAs("jonas", SETTINGS);
  const title = await page.getByText("Leave my coach", { exact: true }).boundingBox();
  assert.ok(title && title.width > 60 && title.height < 60, JSON.stringify(title));
});

journey("a wrong current password shows an error, and keeps the input", async ({ page, openAs }) => {
  await openAs("mia", SETTINGS);
  await press(page, /^Mia Berger/);
  await press(page, /^Change password/);
  const fields = page.locator("input");
  for (const [index, text] of ["not mine", "much better", "much better"].entries())
    await fields.nth(index).fill(text);
  await press(page, "Update password");
  await page.getByText("Invalid username/email or password.").waitFor();
  assert.equal(await fields.nth(1).inputValue(), "much better");
  await fields.nth(0).fill("korvane-demo");
  await press(page, "Update password");
  await page.getByText("Password updated").waitFor();
  await page.getByText("mia@example.com").first().waitFor();
});

journey("a height edited offline doesn't overwrite the coach's new targets", async (visit) => {
  const { page, platform, openAs } = visit;
  const profile = () => recordOf<NutritionProfile & { id: string }>(visit, "nutritionProfiles", "user-jonas");
  await openAs("jonas", SETTINGS);
  await press(page, /^Jonas Keller/);
  await page.getByRole("button", { name: /^Height.*183 cm/ }).waitFor();
  await page.context().setOffline(true);
  await enter(page, "Height", "184,4");
  await page.getByRole("button", { name: /^Height.*184 cm/ }).waitFor();

  const before = await profile();
  assert(before);
  await platform.control.putRecord({
    table: "nutritionProfiles",
    row: { ...before, targetCalories: 3100 } as typeof before,
  });
  await page.context().setOffline(false);
  await until(async () => Number((await profile())?.heightCm) === 184, "The height never arrived");
  assert.equal(Number((await profile())?.targetCalories), 3100);
});

journey("a consent withdrawn offline reaches the server once the connection is back", async (visit) => {
  const { page, platform, openAs } = visit;
  const latest = async () =>
    (await platform.control.records("consentDecisions")).at(-1) as unknown as Decision | undefined;
  await openAs("mia", SETTINGS);
  await press(page, /^Cookie settings/);
  await press(page, "Accept all");
  await page.getByText("3 of 3 optional purposes allowed").waitFor();
  await until(async () => (await latest())?.choices.marketing === true, "The consent never arrived");

  await page.context().setOffline(true);
  await press(page, /^Cookie settings/);
  await press(page, "Reject all");
  await page.getByText("0 of 3 optional purposes allowed").waitFor();
  await page.context().setOffline(false);
  await until(async () => (await latest())?.choices.marketing === false, "The refusal never arrived");
});

journey(
  "a client opens an unpaid bill from the list, and sees none while payments are switched off",
  async ({ page, platform, openAs }) => {
    const { control } = platform;
    const switchPayments = (paymentsLive: boolean) =>
      control.putRecord({
        table: "platformFlags",
        row: { id: "platform", paymentsLive } as { id: string },
      });
    await switchPayments(false);
    await openAs("jonas", SETTINGS);
    await page.getByRole("button", { name: /^Leave my coach/ }).waitFor();
    await page.waitForLoadState("networkidle");
    assert.deepEqual(await control.requests({ path: "/bills/mine" }), []);
    assert.equal(await page.getByRole("button", { name: /^Payments/ }).count(), 0);

    await switchPayments(true);
    await page.reload();
    await press(page, /^Payments.*2 open/);
    await press(page, "Extra session in the gym");
    await page.getByText("DE02 1203 0000 0000 2020 51").waitFor();

    await switchPayments(false);
    await openAs("jonas", SETTINGS);
    await page.getByRole("button", { name: /^Leave my coach/ }).waitFor();
    await until(
      async () => (await page.getByRole("button", { name: /^Payments/ }).count()) === 0,
      "The bills still show",
    );
  },
);

journey(
  "deleting an account removes all its data from server and phone, and a failed deletion shows an error",
  async (visit) => {
    const { page, platform, openAs, signIn } = visit;
    await page.addInitScript(MOVABLE_CLOCK);
    await openAs("mia", SETTINGS);
    await press(page, "Delete account");
    await page.getByText("Wait 30s").waitFor();
    await page.evaluate("sleepFor(31_000)");
    await platform.control.fault({ method: "DELETE", path: "/users/me", status: 500, times: 1 });
    await press(page, "Yes, delete");
    await page.getByText("Couldn't delete your account. Try again.").waitFor();
    await press(page, "Yes, delete");
    await page.getByTestId("sign-in").waitFor();

    const left = async () => {
      const tables = [
        "people",
        "days",
        "nutritionProfiles",
        "measurements",
        "workouts",
        "programs",
        "routines",
        "recipes",
        "healthDays",
        "favoriteExercises",
        "consentDecisions",
        "supplementLogs",
        "conversations",
        "notifications",
        "adherence",
        "plans",
      ];
      const rows = (await Promise.all(tables.map((table) => platform.control.records(table)))).flat();
      return rows.filter((row) => JSON.stringify(row).includes("user-mia"));
    };
    assert.deepEqual(await left(), []);
    const kept = await page.evaluate(() => JSON.stringify({ ...localStorage }));
    assert.doesNotMatch(kept, /user-mia|mia@example|Mia Berger/);
    await signIn("jonas");
    await page.getByText("Hey, Jonas").waitFor();
  },
);
