import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { RunningPlatform } from "../dev-platform/server";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { bringIntoView, tryAgain } from "./on-page";
import { atMost } from "./timeouts";
import { until } from "./until";

/** The client's side of the chat, through the API. */
async function clientOf(platform: RunningPlatform, name = "jonas") {
  const client = createVisitor(platform);
  await client.signIn(name);
  const thread = async () =>
    (await client.post("/messages", { recipientId: "user-sara" })).body.data.id as string;
  return {
    write: async (content: string) => void (await client.post(`/messages/${await thread()}`, { content })),
    received: async () =>
      ((await client.get(`/messages/${await thread()}`)).body.data as { content: string }[]).map(
        ({ content }) => content,
      ),
    clear: async () => void (await client.del(`/messages/${await thread()}`)),
  };
}

const field = (page: Page) => page.getByRole("textbox", { name: "Type a message..." });
const row = (page: Page, name: string) => page.getByRole("button", { name }).first();
const back = (page: Page) => page.getByLabel("Back to clients").click();

async function open(page: Page, name: string) {
  await row(page, name).click();
  await page.getByRole("heading", { name }).waitFor();
}

async function say(page: Page, text: string) {
  await field(page).fill(text);
  await page.getByRole("button", { name: "Send" }).click();
}

/** What each conversation holds, by the name of its client. */
async function threads(platform: RunningPlatform) {
  const sara = createVisitor(platform);
  await sara.signIn("sara");
  const all = (await sara.get("/messages")).body.data as { id: string; otherUser: { name: string } }[];
  const read = async ({ id, otherUser }: (typeof all)[number]) => {
    const thread = (await sara.get(`/messages/${id}`)).body.data as { content: string }[];
    return [otherUser.name, thread.map(({ content }) => content)] as const;
  };
  return Object.fromEntries(await Promise.all(all.map(read)));
}

journey(
  "on a slow network each message arrives once, and at the client whose chat was open",
  async ({ page, platform, openAs }) => {
    await openAs("sara", "/coach/messages");
    await row(page, "Amelie Fontaine").waitFor();
    await platform.control.fault({ path: "/messages", delay: 1500 });
    await platform.control.fault({ path: "/messages/:id", delay: 700 });

    // Nobody has written to either of them yet: their conversations begin while the coach goes back and forth.
    await open(page, "Amelie Fontaine");
    await field(page).fill("for Amelie");
    await back(page);
    await open(page, "Luis Ortega");
    assert.equal(await field(page).inputValue(), "");
    await page.getByText("No messages yet").waitFor();
    await say(page, "for Luis");
    await back(page);
    await open(page, "Jonas Keller");
    await say(page, "for Jonas");
    await back(page);
    await open(page, "Amelie Fontaine");
    assert.equal(await field(page).inputValue(), "for Amelie");
    await page.getByText("No messages yet").waitFor();
    await page.getByRole("button", { name: "Send" }).click();
    await page.getByRole("img", { name: /^(Sent|Delivered)$/ }).waitFor();

    await platform.control.clearFaults();
    const all = await threads(platform);
    assert.deepEqual([all["Amelie Fontaine"], all["Luis Ortega"]], [["for Amelie"], ["for Luis"]]);
    assert.equal(all["Jonas Keller"]?.filter((text) => text.startsWith("for ")).join(), "for Jonas");
  },
);

journey(
  "a chat that can't be opened closes, but not the one opened since",
  async ({ page, platform, openAs }) => {
    await openAs("sara", "/coach/messages");
    await row(page, "Amelie Fontaine").waitFor();
    const refuse = {
      method: "POST",
      path: "/messages",
      status: 500,
      body: { error: "Not now" },
      delay: 1000,
    };
    await platform.control.fault(refuse);
    await open(page, "Amelie Fontaine");
    await back(page);
    await open(page, "Jonas Keller");
    await page.waitForTimeout(1500);
    await page.getByRole("heading", { name: "Jonas Keller" }).waitFor();
    assert.equal(await page.getByText("Not now").count(), 0);
    await say(page, "You're in the list already");
    await page
      .getByRole("img", { name: /^(Sent|Delivered)$/ })
      .last()
      .waitFor();

    await back(page);
    await open(page, "Amelie Fontaine");
    await page.getByText("Not now").waitFor();
    await row(page, "Luis Ortega").waitFor();
  },
);

journey("the list of chats keeps its place while one is open", async ({ page, openAs }) => {
  await openAs("sara", "/coach/messages");
  const top = await row(page, "Jonas Keller").boundingBox();
  const last = row(page, "Oskar Nowak");
  await bringIntoView(last);
  const place = await last.boundingBox();
  await open(page, "Mara Iversen");
  await back(page);
  await until(async () => (await last.boundingBox())?.y === place?.y, "The list has moved");

  // A shorter list scrolls by itself, which must not take the focus from the search.
  const search = page.getByPlaceholder("Search clients…");
  await search.pressSequentially("Mara", { delay: 100 });
  assert.equal(await search.inputValue(), "Mara");
  await search.fill("");
  await bringIntoView(last);
  await search.fill("nobody");
  await page.getByText("No clients found").waitFor();
  await search.fill("");
  await open(page, "Jonas Keller");
  await back(page);
  assert.deepEqual(await row(page, "Jonas Keller").boundingBox(), top);
});

journey(
  "a chat cleared by the client is created again, with the draft",
  async ({ page, platform, openAs }) => {
    const jonas = await clientOf(platform);
    await openAs("sara", "/coach/messages");
    await open(page, "Jonas Keller");
    await page.getByText("How was today's workout?").waitFor();
    await field(page).fill("Half a thought");
    await jonas.clear();
    await page.getByText("No messages yet").waitFor();
    assert.equal(await field(page).inputValue(), "Half a thought");
    await page.getByRole("button", { name: "Send" }).click();
    await until(
      async () => (await jonas.received()).join() === "Half a thought",
      "The message has not arrived",
    );

    // The coach can clear it too.
    await page.getByLabel("Clear chat").click();
    await page.getByRole("button", { name: "Clear chat" }).last().click();
    await page.getByText("Chat cleared").waitFor();
    await row(page, "Jonas Keller").waitFor();
    assert.deepEqual(await jonas.received(), []);
  },
);

journey(
  "a notification opens its chat each time, and a suggested greeting is appended to the draft",
  async ({ page, platform, openAs }) => {
    // As if the list had been fetched before Jonas became a client.
    await platform.control.fault({
      path: "/coach/clients-overview",
      status: 200,
      body: { data: [] },
      times: 1,
    });
    await openAs("sara", "/coach/messages");
    await page.getByText(/^No clients yet/).waitFor();
    const fromInbox = async () => {
      await page.getByRole("button", { name: /^Profile & settings/ }).click();
      await page.getByRole("menuitem", { name: /^Notifications/ }).click();
      await page
        .getByText(/^Can we move Thursday's session/)
        .first()
        .click();
      await page.getByRole("heading", { name: "Jonas Keller" }).waitFor();
    };
    await fromInbox();
    await back(page);
    await fromInbox();
    await field(page).fill("Typed before");
    await back(page);
    await page.waitForURL(`${platform.origin}/coach/messages`);

    await page.goto(`${platform.origin}/coach/messages?client=user-jonas&checkIn=1`);
    await until(
      async () => /^Typed before\nHi Jonas, I noticed/.test(await field(page).inputValue()),
      "The greeting doesn't stand below the draft",
    );
    const greeted = await field(page).inputValue();
    await page.waitForURL((url) => !url.search.includes("checkIn"));
    await page.goto(`${platform.origin}/coach/messages?client=user-jonas&checkIn=1`);
    await page.waitForURL((url) => !url.search.includes("checkIn"));
    assert.equal(await field(page).inputValue(), greeted);
  },
);

journey("the chat with a former client is read-only", async ({ page, platform, openAs }) => {
  const jonas = createVisitor(platform);
  await jonas.signIn("jonas");
  await jonas.del("/users/me/coach?plans=keep");
  await openAs("sara", "/coach/messages");
  await open(page, "Jonas Keller");
  await page.getByText("How was today's workout?").waitFor();
  await page.getByText("Coaching with Jonas Keller has ended").waitFor();
  assert.equal(await field(page).count(), 0);

  // A client who isn't accepted yet isn't offered, and a link to their chat explains why it doesn't open.
  await back(page);
  assert.equal(await page.getByText("Zeynep Kaya").count(), 0);
  await page.goto(`${platform.origin}/coach/messages?client=client-zeynep`);
  await page.getByText("You can only write to your own coach or clients").waitFor();
  await row(page, "Jonas Keller").waitFor();
});

journey(
  "an open chat becomes read-only once a message to a client who has left is refused",
  async ({ page, platform, openAs }) => {
    const jonas = createVisitor(platform);
    await jonas.signIn("jonas");
    await openAs("sara", "/coach/messages");
    await open(page, "Jonas Keller");
    await page.getByText("How was today's workout?").waitFor();
    await jonas.del("/users/me/coach?plans=keep");
    await say(page, "Are you coming?");
    await page.getByText("This coaching has ended").waitFor();
    await field(page).waitFor({ state: "detached" });
    await page.getByText("How was today's workout?").waitFor();
  },
);

journey("the chat of a client who deletes their account closes", async ({ page, platform, openAs }) => {
  const jonas = createVisitor(platform);
  await jonas.signIn("jonas");
  await openAs("sara", "/coach/messages");
  await open(page, "Jonas Keller");
  await page.getByText("How was today's workout?").waitFor();
  await jonas.del("/users/me");
  await row(page, "Amelie Fontaine").waitFor({ timeout: atMost(20) });
  await page.getByText("Jonas Keller").waitFor({ state: "detached" });
});

journey("chats that can't be loaded show an error, not an empty list", async ({ page, platform, openAs }) => {
  await platform.control.fault({ path: "/messages", status: 503 });
  await openAs("sara", "/coach/messages");
  await page.getByText("Try again").waitFor();
  assert.equal(await page.getByText("No messages yet").count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await row(page, "Jonas Keller").waitFor();
});
