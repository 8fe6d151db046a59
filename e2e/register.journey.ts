import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import type { Person } from "../dev-platform/people";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { waitForFocus } from "./focus";
import { loseResponse } from "./lost-response";

const press = (page: Page, label: string) => page.getByText(label, { exact: true }).last().click();
const asks = (page: Page, question: string | RegExp) => page.getByText(question).last().waitFor();

async function fillIn(page: Page, email: string) {
  await page.getByLabel("Full name").fill("Nina Sommer");
  await page.getByLabel("Email", { exact: true }).fill(email);
  await page.getByLabel("Password", { exact: true }).fill("a good password");
}

journey(
  "a new client answers the questions, resumes them after a restart, and registers",
  async ({ page, platform, open }) => {
    const { control } = platform;
    await open();
    await press(page, "Get started");
    await press(page, "Female");
    await press(page, "Continue");
    await page.getByRole("slider").focus();
    await page.keyboard.press("ArrowUp");
    await press(page, "Continue");
    await press(page, "Continue");
    await asks(page, "What do you weigh?");

    // The app is closed in between.
    await open();
    await press(page, "Get started");
    await asks(page, "What do you weigh?");
    await press(page, "Continue");
    await press(page, "Gain muscle");
    await press(page, "Continue");
    await press(page, "Continue");
    await press(page, "This device only");
    await press(page, "Continue");

    await press(page, "Create account");
    await asks(page, /^Please accept the privacy policy/);
    const policy = page.waitForEvent("popup");
    await page.getByText("privacy policy", { exact: true }).click();
    await (await policy).waitForURL(/\/privacy\?lang=en&source=app$/);
    await press(page, "Create account");
    await asks(page, /^Please accept the privacy policy/);
    await page.getByTestId("accept-privacy").click({ position: { x: 12, y: 22 } });
    await fillIn(page, "mia@example.com");
    await press(page, "Create account");
    await asks(page, /already/);
    await page.getByLabel("Email", { exact: true }).fill("nina@example.com");

    // The account is created, but the user can't be loaded: the next press continues from there.
    const unread = await control.fault({ path: "/users/me", status: 500, body: "" });
    await press(page, "Create account");
    await asks(page, /^Could not reach the server/);
    await control.clearFaults(unread);
    await press(page, "Create account");

    await press(page, "Not now");
    await press(page, "Connect to Health Connect");
    const notice = await page.getByTestId("notice").boundingBox();
    // Not between the header's buttons, where a line has room for a few letters.
    assert.ok(notice && notice.width > 320, `The notice is only ${notice?.width} px wide`);
    await press(page, "Finish");
    await asks(page, "Welcome, Nina Sommer!");
    await page.getByText("nina", { exact: true }).waitFor();
    await press(page, "Let's go");
    await page.waitForURL(`${platform.origin}/day`);
    await waitForFocus(page, "heading Hey, Nina");

    const [saved] = await control.records("onboardingAnswers");
    const { gender, ageYears, goal, dataStorageMode } = Object(saved).answers;
    assert.deepEqual([gender, ageYears, goal, dataStorageMode], ["female", 26, "muscleGain", "local"]);
    const consents = await control.requests({ path: "/users/me/privacy-policy" });
    assert.ok(consents.length > 0 && consents.every(({ status }) => status === 200));
    const steps = await control.requests({ method: "PATCH", path: "/onboarding" });
    const names = steps.map(({ body }) => (body as { step: string }).step);
    assert.deepEqual(names, [...new Set(names)]);
  },
);

/** A guest who has answered the questions creates an account, and the response to the first try is lost. */
async function registerInVain({ page, open }: Visit, email: string, password: string) {
  await page.addInitScript(() => {
    const draft = { answers: { weightKg: 200, goal: "muscleGain" }, pageIndex: 0 };
    localStorage.setItem("korvane-onboarding-draft", JSON.stringify(draft));
  });
  await open();
  await press(page, "I have an account");
  await press(page, "Register");
  await fillIn(page, email);
  await page.getByLabel("Password", { exact: true }).fill(password);
  await page.getByTestId("accept-privacy").click({ position: { x: 12, y: 22 } });
  await loseResponse(page, "/auth/sign-up/email");
  await press(page, "Create account");
  await asks(page, /^Could not reach the server/);
  await press(page, "Create account");
}

journey(
  "registering again after a lost response continues with the account already created",
  async (visit) => {
    const { page, platform } = visit;
    const people = async () => (await platform.control.records("people")) as Person[];
    const before = (await people()).length;
    await registerInVain(visit, "nina@example.com", "a good password");
    await asks(page, "Hi, Nina");
    const made = (await people()).slice(before);
    assert.deepEqual(
      made.map(({ privacyPolicyAcceptedAt }) => Boolean(privacyPolicyAcceptedAt)),
      [true],
    );
  },
);

journey("registering with an existing address needs its password, and changes nothing", async (visit) => {
  const { page, platform } = visit;
  const { control } = platform;
  const answers = async () => {
    const tables = ["nutritionProfiles", "onboardingAnswers", "measurements"];
    return Promise.all(tables.map((table) => control.records(table)));
  };
  const before = await answers();
  await registerInVain(visit, "mia@example.com", "not her password");
  await asks(page, /already/);
  await page.getByLabel("Password", { exact: true }).fill(DEMO_PASSWORD);
  await page.unrouteAll();
  await loseResponse(page, "/auth/sign-up/email");
  await press(page, "Create account");
  await asks(page, /^Could not reach the server/);
  await press(page, "Create account");
  await page.waitForURL(`${platform.origin}/day`);
  await page.getByText("Hey, Mia").waitFor();
  await page.waitForTimeout(1500);
  assert.deepEqual(await answers(), before);
  assert.equal(await page.evaluate(() => localStorage.getItem("korvane-onboarding-draft")), null);
});

journey("a guest's answers on the phone don't overwrite what the coach has entered", async (visit) => {
  const { page, platform, open, signIn } = visit;
  const [coach, rita] = [createVisitor(platform), createVisitor(platform)];
  await coach.signIn("sara");
  const account = { name: "Rita Blum", email: "rita@example.com", password: "a good password" };
  const body = { gender: "female", ageYears: 67, heightCm: 158, weightKg: 55.2, goal: "muscleGain" };
  await coach.post("/clients", { ...account, ...body, activityLevel: "advanced" });
  await rita.signIn(account.email, account.password);
  const profile = async () => (await rita.get("/nutrition-profile")).body.data;
  const before = await profile();

  await open();
  await press(page, "Get started");
  await press(page, "Male");
  for (let question = 0; question < 7; question++) await press(page, "Continue");
  await asks(page, "Save your plan");
  await open();
  await signIn(account.email, account.password);
  await asks(page, "Hi, Rita");
  for (const question of ["gender", "old", "tall", "weigh", "goal", "experienced"]) {
    await press(page, "Continue");
    await asks(page, new RegExp(`^(What|How) .*${question}.*\\?$`));
  }
  await press(page, "Continue");
  await page.getByText("Hey, Rita").waitFor();
  const { mealsPerDay: _, ...after } = await profile();
  assert.deepEqual(after, before);
});

journey("a client whose coaching ends during the onboarding has to choose a storage", async (visit) => {
  const { page, platform, open, signIn } = visit;
  const coach = createVisitor(platform);
  await coach.signIn("sara");
  const account = { name: "Lara Voss", email: "lara@example.com", password: "a good password" };
  const { id } = (await coach.post("/clients", { ...account, gender: "female" })).body.data;
  await open();
  await signIn(account.email, account.password);
  for (let question = 0; question < 2; question++) await press(page, "Continue");
  await asks(page, "How old are you?");
  await coach.del(`/coach/user-sara/clients/${id}?plans=keep`);
  for (let question = 0; question < 5; question++) await press(page, "Continue");
  await press(page, "Allow all");
  await press(page, "Not now");
  await press(page, "Finish");
  await asks(page, "Where do we keep your data?");
  await press(page, "Continue");
  await page.getByText("Hey, Lara").waitFor();
});
