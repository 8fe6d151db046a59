import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { Message } from "../dev-platform/messages";
import type { RunningPlatform } from "../dev-platform/server";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { tryAgain } from "./on-page";
import { atMost } from "./timeouts";
import { until } from "./until";

/** The coach's side of the chat, through the API. */
async function coachOf(platform: RunningPlatform, name = "sara", clientId = "user-jonas") {
  const coach = createVisitor(platform);
  await coach.signIn(name);
  const thread = async () =>
    (await coach.post("/messages", { recipientId: clientId })).body.data.id as string;
  return {
    thread,
    write: async (content: string) => void (await coach.post(`/messages/${await thread()}`, { content })),
    receive: async () => (await coach.get(`/messages/${await thread()}`)).body.data as Message[],
    read: async () => void (await coach.put(`/messages/${await thread()}`)),
    clear: async () => void (await coach.del(`/messages/${await thread()}`)),
  };
}

const field = (page: Page, name = "Sara Lindt") => page.getByRole("textbox", { name: `Message ${name}…` });

async function say(page: Page, text: string, to?: string) {
  await field(page, to).fill(text);
  await page.getByRole("button", { name: "Send" }).click();
}

/** Types with touch and keys at the field's position: `fill` would wait until the field is editable. */
async function typeAtOnce(page: Page, text: string, to?: string) {
  await field(page, to).waitFor();
  const { x, y } = (await field(page, to).boundingBox()) ?? assert.fail("The field has gone");
  await page.touchscreen.tap(x + 30, y + 15);
  await page.keyboard.type(text, { delay: 100 });
}

const bubble = (page: Page, text: string) => page.getByText(text, { exact: true });

journey("client and coach exchange messages with read receipts", async ({ page, platform, openAs }) => {
  const sara = await coachOf(platform);
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  await say(page, "The last set was hard");
  assert.equal(await field(page).inputValue(), "");
  assert.ok(
    await field(page).evaluate((own) => own === document.activeElement),
    "One can't write on at once",
  );
  const tick = (name: string) => page.getByRole("img", { name }).last();
  await tick("Sent").waitFor();
  assert.equal((await sara.receive()).at(-1)?.content, "The last set was hard");
  await tick("Delivered").waitFor();
  await sara.read();
  await tick("Delivered").waitFor({ state: "detached" });

  await field(page).pressSequentially("And the ne");
  await sara.write("Take five kilos off");
  await bubble(page, "Take five kilos off").waitFor();
  await page.keyboard.type("xt?");
  assert.equal(await field(page).inputValue(), "And the next?", "A new message takes the focus");
  await field(page).fill("");
  const isRead = async () => Boolean((await sara.receive()).at(-1)?.readAt);
  await until(isRead, "What the client has seen is not marked as read");

  // Elsewhere in the app a new message isn't marked as read, and a card announces it, above an open sheet too.
  await page.getByLabel("Back").click();
  await page.getByLabel("Back").click();
  await page.waitForURL("**/day");
  await page.getByText("Edit", { exact: true }).click();
  const sheet = page.getByText("Edit today");
  await sheet.waitFor();
  await sara.write("And sleep well");
  const card = page.getByLabel("Open the chat with Sara Lindt");
  await card.waitFor({ timeout: atMost(20) });
  assert.equal(await isRead(), false);
  await card.click();
  await bubble(page, "And sleep well").click();
  await sheet.waitFor({ state: "detached" });
  await until(isRead, "What the card led to is not marked as read");
});

/**
 * Intercepts the next message that the app sends: whether it arrives, and whether the request then fails or hangs. Done
 * in the browser, which would retry a connection that the platform drops.
 */
async function nextMessage(page: Page, arrives: boolean, then: "fails" | "waits"): Promise<void> {
  let isOver = false;
  await page.route("**/api/messages/*", async (route) => {
    if (isOver || route.request().method() !== "POST") return route.fallback();
    isOver = true;
    if (arrives) await route.fetch();
    if (then === "waits") return;
    // Time enough to go on typing.
    await new Promise((resolve) => setTimeout(resolve, 500));
    await route.abort();
  });
}

journey(
  "a message whose response was lost is in the thread once, and one that wasn't sent returns to its field",
  async ({ page, platform, openAs }) => {
    const sara = await coachOf(platform);
    const arrived = async (text: string) =>
      (await sara.receive()).filter(({ content }) => content === text).length;
    const sending = page.getByRole("img", { name: "Sending" });
    await openAs("jonas", "/messages");
    await page.getByText("Sara Lindt").click();
    await bubble(page, "How was today's workout?").waitFor();

    await nextMessage(page, true, "fails");
    await say(page, "Lost answer");
    await field(page).fill("typed since");
    await sending.waitFor();
    await sending.waitFor({ state: "detached" });
    assert.deepEqual(
      [
        await arrived("Lost answer"),
        await bubble(page, "Lost answer").count(),
        await field(page).inputValue(),
      ],
      [1, 1, "typed since"],
    );

    await nextMessage(page, false, "fails");
    await say(page, "Lost message");
    await field(page).fill("and more");
    await until(
      async () => (await field(page).inputValue()) === "Lost message\nand more",
      "No text came back",
    );
    assert.equal(await bubble(page, "Lost message").count(), 0);

    // Each conversation has its own draft.
    await page.getByLabel("Back").click();
    await page.getByText("Northlight Training").click();
    assert.equal(await field(page, "Northlight Training").inputValue(), "");
    await page.getByLabel("Back").click();
    await page.getByText("Sara Lindt").click();
    assert.equal(await field(page).inputValue(), "Lost message\nand more");

    // The app is closed while a message is in flight.
    for (const arrives of [true, false]) {
      const text = arrives ? "Closed after it arrived" : "Closed before it arrived";
      await nextMessage(page, arrives, "waits");
      await say(page, text);
      if (arrives) await until(async () => (await arrived(text)) === 1, "The message has not arrived");
      await sending.waitFor();
      await page.reload();
      await page.getByText("Sara Lindt").click();
      await sending.waitFor({ state: "detached" });
      if (arrives) await bubble(page, text).waitFor();
      await until(
        async () => (await field(page).inputValue()) === (arrives ? "" : text),
        `"${text}" is not where it belongs`,
      );
      assert.equal(await arrived(text), arrives ? 1 : 0);
    }
  },
);

journey("a message typed while a slow first start loads the chats goes to the coach", async (visit) => {
  const { page, platform, openAs } = visit;
  const sara = await coachOf(platform);
  await platform.control.fault({ path: "/*", delay: 1500 });
  await openAs("jonas", "/messages");
  await typeAtOnce(page, "Can we move Thursday to Friday?");
  // The client also has a chat with the gym, which must not get the draft.
  await page.getByLabel("Conversation actions").waitFor();
  assert.equal(await field(page).inputValue(), "Can we move Thursday to Friday?");
  await page.getByRole("button", { name: "Send" }).click();
  await until(
    async () => (await sara.receive()).at(-1)?.content === "Can we move Thursday to Friday?",
    "The coach has no message",
  );
});

journey("an owner can type a message to a client before their chat has been created", async (visit) => {
  const { page, platform, openAs } = visit;
  await platform.control.fault({ method: "POST", path: "/messages", delay: 3000 });
  await openAs("daniel", "/company/clients?client=client-clara&tab=messages");
  await typeAtOnce(page, "Welcome to the club", "Clara Nyström");
  await page.getByText("No messages with Clara Nyström yet.").waitFor();
  assert.equal(await field(page, "Clara Nyström").inputValue(), "Welcome to the club");
});

journey("a first start from a link to the gym's chat shows no other chat's field", async (visit) => {
  const { page, platform, openAs } = visit;
  const daniel = createVisitor(platform);
  await daniel.signIn("daniel");
  const { body } = await daniel.post("/messages", { recipientId: "user-jonas", scope: "company" });
  await platform.control.fault({ path: "/*", delay: 1500 });
  await openAs("jonas", `/messages?id=${body.data.id}`);
  await page.getByText("Loading", { exact: true }).waitFor();
  assert.equal(await page.getByRole("textbox").count(), 0);
  await field(page, "Northlight Training").waitFor();
});

journey("new messages don't change the thread's scroll position", async ({ page, platform, openAs }) => {
  const daniel = await coachOf(platform, "daniel", "user-tom");
  await openAs("tom", "/messages");
  await page.getByText("No rush.").last().waitFor();
  const older = page.getByText("Morning! Slept seven hours").nth(2);
  await older.scrollIntoViewIfNeeded();
  const place = async () => Math.round((await older.boundingBox())?.y ?? -1);
  const before = await place();
  await daniel.write("Something new");
  await bubble(page, "Something new").waitFor({ state: "attached" });
  assert.equal(await place(), before);
  await say(page, "My answer", "Daniel Roth");
  await until(() => bubble(page, "My answer").isVisible(), "One's own message is out of view");
  await until(async () => (await place()) < 0, "The thread doesn't follow one's own message");
});

journey("a chat can be continued after either side has cleared it", async ({ page, platform, openAs }) => {
  const sara = await coachOf(platform);
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  await page.getByLabel("Conversation actions").click();
  await page.getByText("Clear chat").click();
  await page.getByRole("button", { name: "Clear chat" }).click();
  await page.getByText("No messages yet. Say hi to your coach.").waitFor();
  await say(page, "Begun anew");
  await until(async () => (await sara.receive()).at(-1)?.content === "Begun anew", "The coach got nothing");

  await field(page).fill("For my coach");
  await sara.clear();
  await bubble(page, "Begun anew").waitFor({ state: "detached", timeout: atMost(20) });
  await page.getByText("No messages yet. Say hi to your coach.").waitFor();
  await page.getByRole("button", { name: "Send" }).click();
  await until(async () => (await sara.receive()).at(-1)?.content === "For my coach", "The coach got nothing");
});

journey("the gym's chat can be continued, too, after it was cleared", async ({ page, platform, openAs }) => {
  const gym = createVisitor(platform);
  await gym.signIn("daniel");
  const clear = async () => {
    const { id } = (await gym.post("/messages", { recipientId: "user-jonas", scope: "company" })).body.data;
    await gym.del(`/messages/${id}`);
  };
  const arrived = async (text: string) =>
    (await platform.control.records("messages")).some((row) => "content" in row && row.content === text);
  await openAs("jonas", "/messages");
  await page.getByText("Northlight Training").click();
  await page.getByLabel("Conversation actions").click();
  await page.getByText("Clear chat").click();
  await page.getByRole("button", { name: "Clear chat" }).click();
  await page.getByText("No messages yet.", { exact: false }).waitFor();
  await say(page, "Is the sauna open?", "Northlight Training");
  await until(() => arrived("Is the sauna open?"), "The gym got nothing");

  await clear();
  await bubble(page, "Is the sauna open?").waitFor({ state: "detached", timeout: atMost(20) });
  await page.getByText("No messages yet.", { exact: false }).waitFor();
  await say(page, "And the pool?", "Northlight Training");
  await until(() => arrived("And the pool?"), "The gym got nothing");
});

journey("the gym's chat can be opened while the coach's can't be created again", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  await platform.control.fault({ method: "POST", path: "/messages", status: 503, body: {} });
  await page.getByLabel("Conversation actions").click();
  await page.getByText("Clear chat").click();
  await page.getByRole("button", { name: "Clear chat" }).click();
  await page.getByText("No coach conversation yet.", { exact: false }).waitFor();
  await page.getByLabel("Back").click();
  await say(page, "Are you open tomorrow?", "Northlight Training");
  await bubble(page, "Are you open tomorrow?").waitFor();

  await platform.control.clearFaults();
  await page.reload();
  await page.getByText("Sara Lindt").click();
  await say(page, "Begun anew");
  await bubble(page, "Begun anew").waitFor();
});

journey("a client learns in the chat that the coach has ended the coaching", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  await bubble(page, "How was today's workout?").waitFor();
  const sara = createVisitor(platform);
  await sara.signIn("sara");
  await sara.del("/coach/user-sara/clients/user-jonas");
  await page.waitForURL("**/day");
  await page.getByText("Coaching with Sara Lindt has ended").waitFor();

  // An old message of hers must not lead to a field in which the client would answer the gym.
  await page.goto(`${platform.origin}/more?view=settings`);
  await page.getByText("Notifications").click();
  await platform.control.fault({ path: "/messages", delay: 700 });
  await page.getByText("How was today's workout?").click();
  await page.getByText("Loading", { exact: true }).waitFor();
  await page.getByText("Northlight Training", { exact: true }).waitFor();
  await page.getByText("Messages", { exact: true }).waitFor();
  assert.equal(await page.getByRole("textbox").count(), 0);
  await page.getByText("Northlight Training", { exact: true }).click();
  await field(page, "Northlight Training").waitFor();
});

journey("a client given another coach sees the new chat at once", async ({ page, platform, openAs }) => {
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  await bubble(page, "How was today's workout?").waitFor();
  const daniel = createVisitor(platform);
  await daniel.signIn("daniel");
  await daniel.post("/coach/clients/user-jonas/reassign", { coachId: "coach-elena" });
  await page.getByText("Elena Petrova").waitFor({ timeout: atMost(20) });
  assert.equal(await page.getByText("Sara Lindt").count(), 0);
});

journey("a client given another coach has only the new chat", async ({ page, platform, openAs }) => {
  await openAs("tom", "/messages");
  await field(page, "Daniel Roth").waitFor();
  const daniel = createVisitor(platform);
  await daniel.signIn("daniel");
  await daniel.post("/coach/clients/user-tom/reassign", { coachId: "coach-elena" });
  await page.getByText("Elena Petrova").waitFor({ timeout: atMost(20) });
  const tom = createVisitor(platform);
  await tom.signIn("tom");
  const partners = async () =>
    ((await tom.get("/messages")).body.data as { otherUser: { name: string } }[]).map(
      ({ otherUser }) => otherUser.name,
    );
  await until(async () => `${await partners()}` === "Elena Petrova", "There is another chat, or none");
});

journey("a former gym's notification opens no field that writes to the coach", async (visit) => {
  const { page, platform, openAs } = visit;
  const daniel = createVisitor(platform);
  await daniel.signIn("daniel");
  const gym = await daniel.post("/messages", { recipientId: "user-jonas", scope: "company" });
  await daniel.post(`/messages/${gym.body.data.id}`, { content: "Are you happy with Sara?" });
  await daniel.del("/company/coaches/user-sara");
  await openAs("jonas", "/more?view=settings");
  await page.getByText("Notifications").click();
  await page.getByText("Are you happy with Sara?").click();
  await page.getByText("Messages", { exact: true }).waitFor();
  await page.getByText("Sara Lindt", { exact: true }).last().waitFor();
  assert.equal(await page.getByRole("textbox").count(), 0);
});

journey("a link to a cleared chat opens the new one, and keeps what is typed", async (visit) => {
  const { page, platform, openAs } = visit;
  const daniel = await coachOf(platform, "daniel", "user-tom");
  const cleared = await daniel.thread();
  await daniel.clear();
  await platform.control.fault({ path: "/messages", method: "POST", delay: 700 });
  await openAs("tom", `/messages?id=${cleared}`);
  await field(page, "Daniel Roth").fill("On my way");
  await page.getByText("Loading", { exact: true }).waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Send" }).click();
  await until(
    async () => (await daniel.receive()).at(-1)?.content === "On my way",
    "The field was gone, or wrote to nobody",
  );
});

journey("a client without a coach can read the owner's message, and answer it", async (visit) => {
  const { page, platform, open, signIn } = visit;
  const daniel = createVisitor(platform);
  await daniel.signIn("daniel");
  const thread = async () =>
    (await daniel.post("/messages", { recipientId: "client-clara", scope: "company" })).body.data.id;
  await daniel.post(`/messages/${await thread()}`, { content: "Welcome to the club" });
  await open();
  await signIn("clara@example.com");
  await page.waitForURL("**/day");
  await open("/more?view=settings");
  await page.getByText("Notifications").click();
  // Until their chat has loaded, there is no field that could send the text to somebody else.
  const slow = await platform.control.fault({ path: "/*", delay: 700 });
  await page.getByText("Welcome to the club").click();
  await page.getByText("Messages", { exact: true }).waitFor();
  await page.getByText("Loading", { exact: true }).waitFor();
  assert.equal(await page.getByText("Your coach").count(), 0);
  assert.equal(await page.getByRole("textbox").count(), 0);
  await platform.control.clearFaults(slow);
  await say(page, "Thank you", "Northlight Training");
  const received = async () => (await daniel.get(`/messages/${await thread()}`)).body.data as Message[];
  await until(async () => (await received()).at(-1)?.content === "Thank you", "The owner got no answer");

  // A cleared chat is missing from the list for a moment, which must not close its page.
  await platform.control.fault({ path: "/messages", delay: 700 });
  await page.getByLabel("Conversation actions").click();
  await page.getByText("Clear chat").click();
  await page.getByRole("button", { name: "Clear chat" }).click();
  await page.getByText("Chat cleared").waitFor();
  await say(page, "Begun anew", "Northlight Training");
  await until(async () => (await received()).at(-1)?.content === "Begun anew", "The owner got no answer");
  await page.getByLabel("Back").click();
  await page.waitForURL("**/day");
});

journey("a refused report keeps what was entered", async ({ page, platform, openAs }) => {
  await openAs("jonas", "/messages");
  await page.getByText("Northlight Training").click();
  await page.getByLabel("Conversation actions").click();
  assert.equal(await page.getByText("Block coach").count(), 0);
  await page.getByText("Report", { exact: true }).click();
  await page.getByText("Spam or scam").click();
  await page.getByLabel("Add details (optional)").fill("Sells pills");
  await platform.control.fault({ method: "POST", path: "/feedback", status: 500, body: {}, times: 1 });
  await page.getByText("Send report").click();
  await page.getByText("Couldn't send the report. Try again.").waitFor();
  await page.getByText("Send report").click();
  await page.getByText("Report sent.", { exact: false }).waitFor();
  const [, sent] = await platform.control.requests({ method: "POST", path: "/feedback" });
  assert.match(
    Object(sent?.body).message,
    /^\[Message report] spam\nReported: Northlight Training \(company\)\nConversation: \S+\nDetails: Sells pills$/,
  );
});

journey("a client leaves the coach with a note, and is told what happens to the plans", async (visit) => {
  const { page, platform, openAs } = visit;
  const { control } = platform;
  const sara = await coachOf(platform);
  const conversationId = await sara.thread();
  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  await page.getByLabel("Conversation actions").click();
  await page.getByText("Block coach").click();
  await page.getByText("Wait 30s").waitFor();
  await page.getByLabel("Note to your coach (optional)").fill("Thank you for everything");
  await page.evaluate("sleepFor(30_000)");
  await control.fault({ method: "DELETE", path: "/users/me/coach", status: 500, body: {}, times: 1 });
  await page.getByRole("button", { name: "Leave coach" }).click();
  await page.getByText("Could not leave your coach").waitFor();
  await page.getByRole("button", { name: "Leave coach" }).click();
  await page.getByText("You're self-guided now").waitFor();
  await page.waitForURL("**/day");
  assert.ok(await page.getByText("Your plans are yours now.", { exact: false }).isVisible());
  await page.getByRole("button", { name: "Close" }).last().click();
  await page.getByText("You're self-guided now").waitFor({ state: "detached" });

  const notes = (await control.records("messages")).filter(
    (row) => "content" in row && row.content === "Thank you for everything",
  );
  assert.deepEqual(
    notes.map((row) => "conversationId" in row && row.conversationId),
    [conversationId],
  );
  const offers = await control.requests({ method: "PUT", path: "/users/me/company-offers" });
  assert.deepEqual(offers.at(-1)?.body, { accepted: false, source: "leave" });
});

journey(
  "a client given another coach while confirming to leave is asked again, with the new name",
  async (visit) => {
    const { page, platform, openAs } = visit;
    const { control } = platform;
    const daniel = createVisitor(platform);
    await daniel.signIn("daniel");
    await page.addInitScript(MOVABLE_CLOCK);
    await openAs("jonas", "/more?view=settings");
    await page.getByRole("button", { name: /^Leave my coach/ }).click();
    await page.getByText("Leave Sara Lindt?").waitFor();
    await page.getByLabel("Note to your coach (optional)").fill("Thank you, Sara");
    await page.getByText("Wait 30s").waitFor();
    await page.evaluate("sleepFor(30_000)");
    const leave = page.getByRole("button", { name: "Leave coach" });
    await leave.waitFor();
    await daniel.post("/coach/clients/user-jonas/reassign", { coachId: "coach-elena" });

    await control.fault({ method: "GET", path: "/users/me", status: 500, body: {}, times: 2 });
    await leave.click();
    await page.getByText("Could not leave your coach").waitFor();
    await control.clearFaults();
    await leave.click();
    await page.getByText("Leave Elena Petrova?").waitFor();
    // A second tap out of habit doesn't confirm it.
    await page.getByText(/^Wait \d+s/).waitFor();
    assert.deepEqual(await control.requests({ method: "DELETE", path: "/users/me/coach" }), []);
    assert.deepEqual(await control.requests({ method: "PUT", path: "/users/me/company-offers" }), []);
    await page.evaluate("sleepFor(30_000)");
    await leave.click();
    await page.getByText("You're self-guided now").waitFor();
  },
);

journey("messages that can't be loaded show an error, and a retry loads them", async (visit) => {
  const { page, platform, openAs } = visit;
  const down = await platform.control.fault({ method: "GET", path: "/messages", status: 503, body: {} });
  await openAs("jonas", "/messages");
  await page.getByText("Couldn't load messages.").waitFor();
  await platform.control.clearFaults(down);
  await tryAgain(page);
  await platform.control.fault({ method: "GET", path: "/messages/:id", status: 503, body: {} });
  await page.getByText("Sara Lindt").click();
  await page.getByText("Couldn't load messages.").waitFor();
  await platform.control.clearFaults();
  await tryAgain(page);
  await bubble(page, "How was today's workout?").waitFor();
});
