import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import type { RunningPlatform } from "../dev-platform/server";
import type { Row } from "../dev-platform/store";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { button, says, tryAgain } from "./on-page";
import { until } from "./until";

const row = (page: Page, name: string) => page.getByRole("button", { name: new RegExp(`^${name}`) });

async function visitorAs(platform: RunningPlatform, name: string) {
  const visitor = createVisitor(platform);
  assert.equal((await visitor.signIn(name)).status, 200);
  return visitor;
}

const coach = (page: Page) => page.getByRole("combobox", { name: "Assign coach" });

async function chooseCoach(page: Page, name: string) {
  await coach(page).click();
  await page.getByRole("menuitem", { name }).click();
}

journey("a client is created once although the response was lost", async ({ page, platform, openAs }) => {
  await openAs("daniel", "/company/clients");
  await row(page, "Jonas Keller").waitFor();
  await button(page, "Add client").click();
  await page.getByLabel("Full name").fill("Nina Aalto");
  await page.getByLabel("Email", { exact: true }).fill("mia@example.com");
  await page.getByLabel("Password", { exact: true }).fill(DEMO_PASSWORD);
  await chooseCoach(page, "Elena Petrova");
  await button(page, "Save").click();
  await says(page, "mia@example.com belongs to an account already");
  assert.equal(await page.getByLabel("Full name").inputValue(), "Nina Aalto");
  await platform.control.fault({ method: "POST", path: "/clients", drop: "response" });
  await page.getByLabel("Email", { exact: true }).fill("nina@example.com");
  await button(page, "Save").click();
  await row(page, "Nina Aalto").getByText("Elena Petrova").waitFor();
  const nina = await visitorAs(platform, "nina@example.com");
  assert.equal((await nina.get("/users/me")).body.coach.name, "Elena Petrova");
});

journey(
  "a retry of a half-failed save doesn't reassign a client twice",
  async ({ page, platform, openAs }) => {
    await platform.control.fault({ path: "/company/coaches", status: 503 });
    await openAs("daniel", "/company/clients?client=user-jonas&tab=settings");
    await page.getByText("Edit details").click();
    await says(page, "Couldn't load the coaches.");
    await coach(page).getByText("Sara Lindt").waitFor();
    await platform.control.clearFaults();
    await tryAgain(page);
    await page.getByText("Couldn't load the coaches.").waitFor({ state: "detached" });

    await platform.control.fault({ method: "PUT", path: "/clients/user-jonas", status: 503 });
    await chooseCoach(page, "Elena Petrova");
    await page.getByLabel("Phone").fill("+49 151 5550199");
    await button(page, "Save").click();
    await says(page, "Refused by the test");
    await platform.control.clearFaults();
    await button(page, "Save").click();
    await button(page, "Save").waitFor({ state: "detached" });
    const moves = await platform.control.requests({
      method: "POST",
      path: "/coach/clients/user-jonas/reassign",
    });
    assert.equal(moves.length, 1);

    const statusFor = async (name: string) =>
      (await (await visitorAs(platform, name)).get("/coach/clients-overview")).body.data.find(
        ({ id }: { id: string }) => id === "user-jonas",
      )?.assignmentStatus;
    assert.equal(await statusFor("coach-elena@example.com"), "active");
    assert.equal(await statusFor("sara"), "inactive");
  },
);

journey("the list shows a client's new coach although the response was lost", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("daniel", "/company/clients?client=user-jonas&tab=settings");
  await page.getByText("Edit details").click();
  await chooseCoach(page, "Elena Petrova");
  await platform.control.fault({ method: "POST", path: "/coach/clients/*/reassign", drop: "response" });
  await button(page, "Save").click();
  await says(page, /offline/);
  await button(page, "Cancel").click();
  for (let pages = 0; pages < 2; pages++) await page.getByRole("button", { name: /back/i }).first().click();
  await row(page, "Jonas Keller").getByText("Elena Petrova").waitFor();
});

journey("a removed client can be viewed, and is sent an offer once", async ({ page, platform, openAs }) => {
  const jonas = await visitorAs(platform, "jonas");
  await jonas.put("/users/me/company-offers", { accepted: true, source: "settings" });
  await openAs("daniel", "/company/clients?client=user-jonas&tab=settings");
  await page.getByText("Remove from company").click();
  await button(page, "Remove from company").last().click();
  await says(page, "Client removed from your company");
  await row(page, "Jonas Keller").getByText("Former client").waitFor();
  assert.equal((await jonas.get("/plans/active")).body.data[0].coachId, "user-jonas");

  await row(page, "Jonas Keller").click();
  await says(page, /^Former client\. Left on/);
  assert.equal(await page.getByText("Client settings").count(), 0);
  await button(page, "Send offer").click();
  await says(page, "Jonas Keller agreed to get offers from you.");
  await page.getByLabel("Title").fill("Come back");
  await page.getByLabel("Message").fill("The first month is free");
  // The offer is sent, but the response is lost.
  await platform.control.fault({ method: "POST", path: "/company/offers", drop: "response" });
  await button(page, "Send to 1").click();
  await says(page, /^Jonas Keller can't get an offer/);
  assert.ok(await button(page, "Send to 0").isDisabled());
  const offers = (await jonas.get("/notifications")).body.filter(
    ({ title }: { title: string }) => title === "Come back",
  );
  assert.equal(offers.length, 1);
});

journey("an owner and a client can write in the company's chat", async ({ page, platform, openAs }) => {
  const clara = await visitorAs(platform, "clara@example.com");
  const thread = async () => (await clara.get("/messages")).body.data[0];
  const heard = async () => {
    const { id } = (await thread()) ?? {};
    return id ? (await clara.get(`/messages/${id}`)).body.data.at(-1)?.content : undefined;
  };
  const say = async (text: string) => {
    await page.getByPlaceholder("Message Clara Nyström…").fill(text);
    await button(page, "Send").click();
    await until(async () => (await heard()) === text, `"${text}" has not arrived`);
  };
  await openAs("daniel", "/company/clients?client=client-clara&tab=messages");
  await says(page, "No messages with Clara Nyström yet.");
  await say("Welcome to Northlight");

  await clara.post(`/messages/${(await thread()).id}`, { content: "Thank you!" });
  await page.goto(`${platform.origin}/company/dashboard`);
  await page
    .getByRole("button", { name: /Daniel Roth|Profile/ })
    .first()
    .click();
  await page.getByText("Notifications").first().click();
  await page.getByText("Thank you!").click();
  await page.waitForURL(/\/company\/clients\?.*client=client-clara/);
  await page.getByPlaceholder("Message Clara Nyström…").waitFor();
  await says(page, "Thank you!");

  const { id } = await thread();
  // Held back, since refetching the chat would tell him before he writes.
  await platform.control.fault({ method: "GET", path: "/messages/*", hold: true });
  await clara.del(`/messages/${id}`);
  // Writing into the deleted chat tells him, and returns the text to the field.
  const field = page.getByPlaceholder("Message Clara Nyström…");
  await field.fill("Still there?");
  const refused = page.waitForResponse((reply) => reply.request().method() === "POST" && !reply.ok());
  await button(page, "Send").click();
  await refused;
  await platform.control.clearFaults();
  await says(page, "No messages with Clara Nyström yet.");
  await until(async () => (await field.inputValue()) === "Still there?", "The text is gone");
  await say("Still there?");
});

journey("a draft to a client who was given another coach moves to the company's chat", async (visit) => {
  const { page, platform, openAs } = visit;
  const rosa = await visitorAs(platform, "rosa");
  await openAs("daniel", "/company/clients?client=user-rosa&tab=messages");
  await says(page, "This is the same chat Rosa Marin has with you as their coach.");
  await says(page, "No messages with Rosa Marin yet.");
  const daniel = await visitorAs(platform, "daniel");
  await daniel.post("/coach/clients/user-rosa/reassign", { coachId: "coach-elena" });
  const field = page.getByPlaceholder("Message Rosa Marin…");
  await field.fill("Elena looks after you now");
  await button(page, "Send").click();
  await says(page, "This coaching has ended");

  // The text waits in the chat that the company has with her.
  await page.getByRole("button", { name: /back/i }).first().click();
  await page.getByText("Messages", { exact: true }).click();
  await says(page, /^Rosa Marin sees these messages from Northlight Training/);
  assert.equal(await field.inputValue(), "Elena looks after you now");
  await button(page, "Send").click();
  const heard = async () =>
    (await rosa.get("/messages")).body.data.map((chat: object) => Object(chat).latestMessage?.content);
  await until(async () => (await heard()).includes("Elena looks after you now"), "Rosa has heard nothing");
});

journey("a client's page waits until it is known whether they left", async ({ page, platform, openAs }) => {
  await platform.control.fault({ path: "/company/billing", status: 503 });
  await openAs("daniel", "/company/clients?client=client-pavel");
  await says(page, "Couldn't load this client's data.");
  await page.getByRole("button", { name: /back/i }).first().click();
  await says(page, "Could not load clients");
  await platform.control.clearFaults();
  await tryAgain(page);

  const search = page.getByPlaceholder("Search clients…");
  await search.fill("pavel");
  await row(page, "Pavel Dvořák").click();
  await says(page, /^Former client\. Left on/);
  await page.getByRole("button", { name: /back/i }).first().click();
  assert.equal(await search.inputValue(), "pavel");
});

journey("a chat or an offer that can't be opened can be retried", async ({ page, platform, openAs }) => {
  await platform.control.fault({ method: "POST", path: "/messages", status: 503, body: {} });
  await openAs("daniel", "/company/clients?client=client-clara&tab=messages");
  await says(page, "Could not open the chat.");
  await platform.control.clearFaults();
  await tryAgain(page);
  await says(page, "No messages with Clara Nyström yet.");

  await platform.control.fault({ path: "/company/offers", status: 503, body: {} });
  await page.goto(`${platform.origin}/company/clients`);
  await button(page, "Send offer").click();
  await says(page, "Couldn't load who can get this offer.");
  assert.equal(await page.getByText(/of 0 former clients/).count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await says(page, /^Can get this offer: 1 of 4/);
});

journey("a former client beyond the first page can't be edited", async ({ page, platform, openAs }) => {
  const people = await platform.control.records("people");
  const joins = (row: Row) => platform.control.putRecord({ table: "people", row });
  const jonas = people.find(({ id }) => id === "user-jonas") ?? assert.fail("There is no Jonas");
  for (let number = 0; number < 200; number++) await joins({ ...jonas, id: `client-${number}` });
  // The same day in every zone in which journeys run.
  const left = {
    coachId: null,
    companyId: "company-northlight",
    companyLeftAt: "2026-01-31T11:30:00.000Z",
  };
  await joins({ ...jonas, ...left, id: "client-last" });
  await openAs("daniel", "/company/clients?client=client-last");
  await says(page, /^Former client\. Left on Jan 31/);
  assert.equal(await page.getByText("Client settings").count(), 0);
});
