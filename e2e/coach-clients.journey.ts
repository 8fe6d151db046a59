import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { bringIntoView, tryAgain } from "./on-page";
import { until } from "./until";

const client = (page: Page, name: string): Locator => page.getByRole("button", { name, exact: true });

/** Chooses a filter and compares what its chip says with how many clients it shows. */
async function choose(page: Page, filter: string) {
  const chip = page.getByRole("tab", { name: new RegExp(`^${filter}`) });
  await chip.click();
  const count = Number((await chip.textContent())?.replace(filter, ""));
  await page.getByText(new RegExp(`^${count} of \\d+ clients$`)).waitFor();
  assert.equal(await page.getByRole("button", { name: "View details" }).count(), count);
}

journey("a client is found by a part of the name or email address", async ({ page, openAs }) => {
  await openAs("sara", "/coach/clients");
  await client(page, "Amelie Fontaine").waitFor();
  for (const filter of ["Needs attention", "Paused", "Waiting", "Left", "All"]) await choose(page, filter);

  const search = page.getByPlaceholder("Search name or email");
  await search.fill("HOHEN");
  await page.getByText("1 of 12 clients").waitFor();
  await client(page, "Petra Wagner-Hohenstein von der Au").waitFor();
  await search.fill("nobody at all");
  await page.getByText("No clients match this view.").waitFor();
  await search.fill("karim@");
  const gap = await page.getByText("كريم منصور").evaluate((line) => {
    const name = document.createRange();
    name.selectNodeContents(line);
    return name.getBoundingClientRect().left - line.getBoundingClientRect().left;
  });
  assert(gap < 4, "an Arabic name doesn't stand beside its picture");
  await page.getByRole("button", { name: "Message" }).click();
  await page.waitForURL(/\/coach\/messages\?.*client=client-karim/);
});

journey("the list keeps its scroll position while a client is open", async ({ page, platform, openAs }) => {
  for (let index = 100; index < 160; index++)
    await platform.control.addUser({
      name: `Member ${index}`,
      email: `member${index}@example.com`,
      password: DEMO_PASSWORD,
      person: { coachId: "user-sara", onboardingCompleted: true },
    });
  await openAs("sara", "/coach/clients");
  const back = page.getByRole("button", { name: /back/i }).first();
  const topOf = async (name: string) => (await client(page, name).boundingBox())?.y;
  await bringIntoView(client(page, "Member 105"));
  const top = await topOf("Member 105");
  for (let visits = 0; visits < 2; visits++) {
    await client(page, "Member 105").click();
    await page.getByText("Client settings").waitFor();
    await back.click();
    await until(async () => (await topOf("Member 105")) === top, "The list stands elsewhere");
  }

  // Without its last client the list is too short for the scroll position at which it was left.
  await client(page, "Member 159").waitFor();
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 20_000);
  await client(page, "Member 159").click();
  await page.getByText("Client settings").click();
  await page.getByText("Leave my client").click();
  await page.getByRole("button", { name: "Stop coaching" }).click();
  await client(page, "Member 158").waitFor();
  await page.mouse.wheel(0, -20_000);
  const search = page.getByPlaceholder("Search name or email");
  await until(async () => ((await search.boundingBox())?.y ?? -1) > 0, "The list doesn't go up");
  await search.pressSequentially("member 1");
  await page.getByText("60 of 72 clients").waitFor();
  assert.ok(((await search.boundingBox())?.y ?? -1) > 0, "The list has gone off under the typing");

  await client(page, "Member 101").click();
  await page.getByText("Client settings").waitFor();
  await back.click();
  await page.getByText("60 of 72 clients").waitFor();
  assert.equal(await search.inputValue(), "member 1");
});

journey("a client is created once although the response was lost", async ({ page, platform, openAs }) => {
  await openAs("sara", "/coach/clients");
  await page.getByRole("button", { name: "Add client" }).click();
  const save = page.getByRole("button", { name: "Save", exact: true });
  await page.getByLabel("Full name").fill("Nina Aalto");
  await page.getByLabel("Email", { exact: true }).fill("mia@example.com");
  await page.getByLabel("Password", { exact: true }).fill(DEMO_PASSWORD);
  await page.getByLabel("Weight kg").fill("70kg");
  assert.ok(await save.isDisabled());
  await page.getByLabel("Weight kg").fill("70,5");
  await save.click();
  await page.getByText("mia@example.com belongs to an account already").first().waitFor();
  assert.equal(await page.getByLabel("Full name").inputValue(), "Nina Aalto");

  // The server creates the account and drops the connection. The browser retries by itself, and is refused.
  await platform.control.fault({ method: "POST", path: "/clients", drop: "response", times: 1 });
  await page.getByLabel("Email", { exact: true }).fill("nina@example.com");
  await save.click();
  await save.waitFor({ state: "detached" });
  await client(page, "Nina Aalto").waitFor();
  const tries = await platform.control.requests({ method: "POST", path: "/clients" });
  assert.deepEqual(
    tries.map(({ status }) => status),
    [409, null, 409],
  );
  const nina = createVisitor(platform);
  assert.equal((await nina.signIn("nina@example.com")).status, 200);
  assert.equal((await nina.get("/users/me")).body.coach.name, "Sara Lindt");
});

journey("clients that can't be loaded show an error, not none", async ({ page, platform, openAs }) => {
  await platform.control.fault({ path: "/coach/clients-overview", status: 503 });
  await openAs("sara", "/coach/clients");
  await page.getByText("Could not load clients").waitFor();
  assert.equal(await page.getByText("No clients yet").count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await client(page, "Amelie Fontaine").waitFor();
});

journey(
  "a link to a client shows no pages before the client is known",
  async ({ page, platform, openAs }) => {
    await platform.control.fault({ path: "/coach/clients-overview", status: 503 });
    // Ruben has left, so the server refuses the data of all his pages but the settings.
    await openAs("sara", "/coach/clients?client=client-ruben");
    const again = page.getByRole("button", { name: "Try again" });
    await again.waitFor();
    assert.equal(await page.getByText("Training").count(), 0);
    await platform.control.clearFaults();
    await again.click();
    await page.getByRole("heading", { name: "Ruben Haas" }).first().waitFor();
    await page.getByText("Inactive").waitFor();
  },
);

journey("a link to a client whose account was deleted says so", async ({ page, platform, openAs }) => {
  await openAs("sara", "/coach/clients?client=user-jonas");
  await page.getByText("Client settings").waitFor();
  const jonas = createVisitor(platform);
  await jonas.signIn("jonas");
  await jonas.del("/users/me");
  await page.reload();
  await page.getByText("This person isn't among your clients.").waitFor();
  assert.equal(await page.getByText("Client settings").count(), 0);
  await page.getByRole("button", { name: "Back to clients" }).click();
  await client(page, "Amelie Fontaine").waitFor();
  assert.equal(await client(page, "Jonas Keller").count(), 0);
});
