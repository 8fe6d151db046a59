// People tap again out of habit, or because nothing seems to happen. By then something else may lie under the finger.
import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { button, field, openMenuOf, press, pullAside, says, saysOnTop, touch } from "./on-page";
import { finishWorkout, openPlan } from "./training-tab";
import { until } from "./until";

/** The longest delay of a second tap out of habit. After that, people have seen what has changed. */
const LATEST = 400;
const PAUSES = [250, LATEST];

const placeOf = async (what: Locator) => {
  const box = (await what.boundingBox()) ?? assert.fail("It isn't there");
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
};

interface Finger {
  x: number;
  y: number;
}

/** Sends a touch with the given timestamp, so that a busy machine doesn't change the time between two touches. */
async function touchAt(page: Page, finger: Finger, time: number) {
  const browser = await page.context().newCDPSession(page);
  const timestamp = time / 1000;
  // Sent together: the browser doesn't report the end of a touch if its target has gone meanwhile.
  await Promise.all([
    browser.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints: [finger], timestamp }),
    browser.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [], timestamp }),
  ]);
}

/** Touches a place twice, whatever is there by the second touch, and waits for the effect of that. */
async function touchTwice(page: Page, finger: Finger, pause: number, rest = 800) {
  const start = performance.timeOrigin + performance.now();
  for (const after of [0, pause]) {
    await page.waitForTimeout(after);
    await touchAt(page, finger, start + after);
  }
  await page.waitForTimeout(rest);
}

async function tapTwice(page: Page, what: Locator, pause = LATEST, rest?: number) {
  await what.click({ trial: true });
  // It has been in view for a moment.
  await page.waitForTimeout(300);
  await touchTwice(page, await placeOf(what), pause, rest);
}

const sent = async ({ platform }: Visit, method: string, path: string) =>
  (await platform.control.requests({ method, path })).length;

journey("a double tap on Delete in a menu doesn't confirm the question that follows", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/payments");
  await page.getByRole("tab", { name: "Bills" }).click();
  for (const pause of PAUSES) {
    await openMenuOf(page.getByText("Extra session in the gym", { exact: true }));
    await tapTwice(page, page.getByRole("menuitem", { name: "Delete" }), pause);
    await says(page, "Delete bill?");
    assert.equal(await sent(visit, "DELETE", "/bills/*"), 0);
    await press(page, "Cancel");
    await page.getByText("Delete bill?").waitFor({ state: "detached" });
  }
});

journey("a double tap on the menu entry that opens a report doesn't send it", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByPlaceholder("Search foods, brands…").fill("walnuts");
  await page.getByText("Walnuts", { exact: true }).first().click();
  await press(page, "More");
  // A late second tap: "Send" has appeared where the menu was.
  await tapTwice(page, page.getByRole("menuitem", { name: "Report wrong data" }), 1000);
  await button(page, "Send report").waitFor();
  assert.equal(await sent(visit, "POST", "/foods/*/review"), 0);
});

journey("a double tap on Edit doesn't book a cancelled appointment again", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/appointments");
  await press(page, "12:00 Luis Ortega");
  // "Save" has appeared where the menu was, and would book the appointment again.
  await tapTwice(page, page.getByRole("menuitem", { name: "Edit" }), 900);
  await button(page, "Save appointment").waitFor();
  assert.equal(await sent(visit, "PUT", "/sessions/*"), 0);
});

journey("a double tap that opens a client's permissions doesn't change any", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/clients?client=user-jonas&tab=settings");
  await tapTwice(page, page.getByRole("button", { name: /^What they can edit/ }), 700);
  await says(page, "Player permissions");
  assert.equal(await sent(visit, "PUT", "/coach/clients/*/permissions"), 0);
});

journey("a double tap that opens the cookie settings doesn't accept any", async (visit) => {
  const { page, openAs } = visit;
  await openAs("jonas", "/more?view=settings");
  const cookies = page.getByRole("button", { name: /^Cookie settings/ });
  await cookies.click();
  await button(page, "Accept all").click({ trial: true });
  const all = await placeOf(button(page, "Accept all"));
  await press(page, "Close");
  await button(page, "Accept all").waitFor({ state: "detached" });
  // Scrolls the link to the place where that button will appear.
  await page.mouse.move(all.x, 300);
  await page.mouse.wheel(0, (await placeOf(cookies)).y - all.y);
  await page.waitForTimeout(300);
  await touchTwice(page, all, 700);
  await button(page, "Accept all").waitFor();
  assert.equal(await sent(visit, "POST", "/consent"), 0);
});

journey("a double tap on Delete deletes one notification, not the next one too", async (visit) => {
  const { page, openAs } = visit;
  await openAs("jonas", "/more?view=settings");
  await page.getByText("Notifications").click();
  const bins = page.getByLabel("Delete notification");
  await bins.first().waitFor();
  const before = await bins.count();
  await tapTwice(page, bins.first());
  assert.equal(await bins.count(), before - 1);
});

journey("a double tap on a coach's details or on Like doesn't request the coach", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/more?view=settings");
  await press(page, "Find a coach");
  await tapTwice(page, button(page, "Details"));
  assert.equal(await sent(visit, "POST", "/coaches/*/like"), 0);
  // "Request & chat" appears where the card was tapped near its lower edge.
  const request = button(page, "Request & chat");
  const { x, y } = await placeOf(request);
  await press(page, "Back");
  await request.waitFor({ state: "detached" });
  await page.waitForTimeout(LATEST);
  await touchTwice(page, { x, y: y - 18 }, 700);
  await request.waitFor();
  assert.equal(await sent(visit, "POST", "/coaches/*/request"), 0);
  await tapTwice(page, button(page, "Like").last());
  assert.equal(await sent(visit, "POST", "/coaches/*/request"), 0);
  // The second tap doesn't like the next coach, either.
  await press(page, "Back");
  await tapTwice(page, button(page, "Like").last());
  assert.equal(await sent(visit, "POST", "/coaches/*/like"), 2);
});

journey("a double tap on Continue doesn't answer the question where the data are stored", async (visit) => {
  const { page, platform, openAs } = visit;
  await platform.control.addUser({
    username: "nina",
    name: "Nina",
    email: "nina@example.com",
    password: DEMO_PASSWORD,
    person: { role: "client", onboardingCompleted: false, onboardingStep: "training" },
  });
  await openAs("nina", "/day");
  await tapTwice(page, button(page, "Continue"), 700);
  await says(page, "Where do we keep your data?");
  assert.equal(await sent(visit, "PATCH", "/onboarding"), 3);
});

journey("a double tap on Back closes one page, not two", async ({ page, openAs }) => {
  await openAs("sara", "/coach/clients?client=user-jonas");
  for (const pause of PAUSES) {
    await page.getByRole("button", { name: /^Overview/ }).click();
    await says(page, "Recent workouts");
    await tapTwice(page, button(page, "Back"), pause);
    await says(page, "Client settings");
  }
});

journey("a double tap on Back in a conversation leads to the list", async ({ page, openAs }) => {
  await openAs("jonas", "/messages");
  for (const pause of PAUSES) {
    await page.getByRole("button", { name: /Sara Lindt/ }).click();
    await field(page, "Message Sara Lindt…").waitFor();
    await tapTwice(page, button(page, "Back"), pause);
    await page.getByRole("button", { name: /Northlight Training/ }).waitFor();
  }
});

journey("a double tap on Add adds a supplement, and doesn't remove it again", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/clients?client=user-jonas");
  await page.getByRole("button", { name: /^Supplements, / }).click();
  await press(page, "Add from library");
  for (const pause of PAUSES) await tapTwice(page, button(page, "Add").first(), pause);
  assert.equal(await sent(visit, "POST", "/plan-supplements"), 2);
  assert.equal(await sent(visit, "DELETE", "/plan-supplements"), 0);
});

journey("a double tap on Next doesn't skip the photos of a check-in", async ({ page, openAs }) => {
  await openAs("sara", "/coach/clients?client=user-jonas");
  await page.getByRole("button", { name: /^Progress, / }).click();
  for (const pause of PAUSES) {
    await press(page, "Log Entry");
    await field(page, "Weight (kg)").last().fill("81");
    await tapTwice(page, button(page, "Next: Photos"), pause);
    await press(page, "Skip photos");
  }
});

journey("a question can be answered as soon as it has faded in", async ({ page, openAs }) => {
  await openAs("sara", "/coach/messages");
  await press(page, /Jonas Keller/);
  const hasFadedIn = page.evaluate(
    () =>
      new Promise<number>((done) => {
        document.addEventListener("animationend", ({ target }) => {
          const isQuestion = (target as Element).textContent?.includes("Clear chat history?");
          if (isQuestion) done(performance.timeOrigin + performance.now());
        });
      }),
  );
  await press(page, "Clear chat");
  const question = page.getByText("Clear chat history?");
  await question.waitFor();
  await touchAt(page, await placeOf(button(page, "Cancel").last()), (await hasFadedIn) + 50);
  await question.waitFor({ state: "detached" });
});

journey("a double tap on a menu's button leaves the menu open", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/nutrition");
  await page.getByRole("button", { name: /Two snacks/ }).click();
  for (const pause of PAUSES) {
    await tapTwice(page, button(page, "More"), pause);
    await page.getByRole("menuitem", { name: "Copy Day" }).waitFor();
    await page.keyboard.press("Escape");
    await page.getByRole("menuitem").first().waitFor({ state: "detached" });
  }
});

journey(
  "with a menu open, the first tap on a tab closes the menu, and the second opens the tab",
  async (visit) => {
    const { page, openAs } = visit;
    await openAs("mia", "/day");
    await press(page, "Log");
    const food = page.getByRole("menuitem", { name: "Log food", exact: true });
    await food.click({ trial: true });
    const train = page.getByRole("tab", { name: "Train" });
    const { x, y } = await placeOf(train);
    await page.touchscreen.tap(x, y);
    await food.waitFor({ state: "detached" });
    await touch(train);
    await page.waitForURL("**/train");
  },
);

journey("the + that appears under the finger after a tap on Water reacts to the next tap", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  await press(page, "Log");
  await touch(page.getByRole("menuitem", { name: "Water", exact: true }));
  const more = button(page, "Increase");
  await more.click({ trial: true });
  await touch(more);
  await button(page, "Amount (ml)").getByText("500").waitFor();
});

journey(
  "the “Clear all” that appears under the finger after a tap on Notifications reacts to the next tap",
  async (visit) => {
    const { page, openAs } = visit;
    await openAs("sara", "/coach");
    await press(page, /^Profile & settings — /);
    const notifications = page.getByText("Notifications", { exact: true });
    await notifications.click({ trial: true });
    await page.waitForTimeout(300);
    const { x, y } = await placeOf(notifications);
    await page.touchscreen.tap(x, y + 12);
    await button(page, "Clear all").click({ trial: true });
    await page.waitForTimeout(500);
    await page.touchscreen.tap(x, y + 12);
    await says(page, "Clear all notifications?");
  },
);

journey("a double tap leaves a food ticked and the log menu open", async ({ page, openAs }) => {
  await openAs("jonas", "/day");
  // Unticking on purpose takes longer than a second tap out of habit.
  for (const [index, pause] of [LATEST, 700].entries()) {
    const food = page.getByRole("checkbox").nth(index);
    await tapTwice(page, food, pause);
    assert.equal(await food.isChecked(), true);
  }
  await tapTwice(page, button(page, "Log"));
  await page.getByRole("menuitem", { name: "Log food", exact: true }).waitFor();
});

journey("a double tap leaves a set ticked", async ({ page, openAs }) => {
  await openAs("jonas", "/train");
  await press(page, "Start workout");
  const set = page.getByRole("checkbox", { name: "Mark set 1 as done" });
  await tapTwice(page, set, 700);
  assert.equal(await set.isChecked(), true);
});

journey("a double tap on Send leaves the focus in the message field", async ({ page, openAs }) => {
  await openAs("jonas", "/messages");
  await page.getByText("Sara Lindt").click();
  const message = page.getByRole("textbox", { name: "Message Sara Lindt…" });
  await message.fill("See you at six");
  await tapTwice(page, button(page, "Send"));
  await page.keyboard.type("I bring water");
  assert.equal(await message.inputValue(), "I bring water");
});

journey("a double tap that adds an ingredient doesn't save the recipe", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  await press(page, "Log");
  await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
  await page.getByText("My Recipes").click();
  await page.getByRole("button", { name: /^Open Grandma/ }).click();
  await press(page, "Add ingredient");
  await page.getByPlaceholder("Search our food database…").fill("walnuts");
  await page.getByText("Walnuts", { exact: true }).first().click();
  await tapTwice(page, page.getByRole("button", { name: /^Add \d+ Grams$/i }));
  await says(page, "Edit recipe");
  assert.equal(await sent(visit, "PUT", "/recipes/*"), 0);
});

journey("a double tap that replaces the last exercise doesn't finish the workout", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/train");
  await openPlan(page);
  await page.getByLabel("Start routine").first().click();
  const next = button(page, "Next exercise");
  const finish = button(page, "Finish workout");
  await next.waitFor();
  while (await next.isVisible()) await next.click();
  await finish.waitFor();
  for (const pause of PAUSES) {
    await press(page, "Change exercise");
    await page.getByRole("radio").first().click();
    await tapTwice(page, button(page, "Replace"), pause);
    assert.equal(await finish.isVisible(), true);
    assert.equal(await sent(visit, "POST", "/workout-logs"), 0);
  }
  await finishWorkout(page);
});

/** Where a tap deletes, sends, charges or ends something. */
interface Place {
  /** By default the page on which the previous place has ended. */
  path?: string;
  /** What has to be opened or filled in first. */
  open?: (page: Page) => Promise<unknown>;
  /** A button, or an entry of the open menu. */
  press?: string | RegExp;
  choose?: string;
  /** The question that follows, and the answer to it. */
  asks?: string | RegExp;
  answer?: string;
  /** The only requests that may be sent. */
  sends: string[];
  /** A control that can be pressed afterwards: nothing covers it, and the page is still open. */
  stands: string | RegExp;
}

const OWN_AFFAIRS = /^\/(client-logs|observability)/;

/** The requests since the last `clearRequests` that change something. */
async function changes({ platform }: Visit): Promise<string[]> {
  const requests = await platform.control.requests();
  return requests
    .filter(({ method, path }) => method !== "GET" && !OWN_AFFAIRS.test(path))
    .map(({ method, path }) => `${method} ${path.replace(/[\da-f-]{36}/, ":id")}`);
}

/** Presses twice at each place, and checks that only the visible action was carried out, and only once. */
async function pressTwice(visit: Visit, places: readonly Place[]) {
  const { page, platform, open } = visit;
  for (const [index, place] of places.entries()) {
    if (place.path) await open(place.path);
    await place.open?.(page);
    const pressed = place.choose
      ? page.getByRole("menuitem", { name: place.choose })
      : button(page, place.press ?? "").first();
    await pressed.waitFor();
    await platform.control.clearRequests();
    // An immediate action is tapped again as late as possible, when something else shows already. A question needs no
    // extra wait: the second tap takes effect before the answer.
    if (place.asks) await tapTwice(page, pressed, PAUSES[index % 2] ?? 0, 0);
    else await tapTwice(page, pressed);
    if (place.asks && place.answer) {
      await saysOnTop(page, place.asks);
      assert.deepEqual(await changes(visit), [], `${place.asks} was answered`);
      await tapTwice(page, button(page, place.answer).last(), PAUSES[(index + 1) % 2] ?? 0);
    }
    await until(
      async () => (await changes(visit)).length >= place.sends.length,
      `${place.sends} wasn't sent`,
    );
    assert.deepEqual(await changes(visit), place.sends);
    await button(page, place.stands).first().click({ trial: true });
  }
}

const hold = (row: string) => (page: Page) => openMenuOf(page.getByText(row, { exact: true }).first());
const tapOn = (name: string | RegExp) => (page: Page) => press(page, name);

journey("a coach's double taps delete, send and charge once", async (visit) => {
  await visit.openAs("sara");
  const inBills = (row: string) => async (page: Page) => {
    await page.getByRole("tab", { name: "Bills" }).click();
    await hold(row)(page);
  };
  await pressTwice(visit, [
    {
      path: "/coach/payments",
      open: hold("First steps"),
      choose: "Delete",
      asks: "Delete “First steps”?",
      answer: "Delete",
      sends: ["DELETE /coach/packages/package-1"],
      stands: "New package",
    },
    {
      path: "/coach/payments",
      open: inBills("Extra session in the gym"),
      choose: "Mark paid",
      sends: ["POST /bills/bill-overdue"],
      stands: "New bill",
    },
    {
      open: hold("Extra session in the gym"),
      choose: "Refund to client",
      asks: /gets .+€60.+ back for/,
      answer: "Refund",
      sends: ["POST /bills/bill-overdue"],
      stands: "New bill",
    },
    {
      path: "/coach/clients?client=user-jonas&tab=bills",
      open: async (page) => {
        await press(page, "New bill");
        await page.getByLabel("Title").fill("Massage");
        await page.getByLabel("Amount").fill("40");
      },
      press: "Save",
      sends: ["POST /bills"],
      stands: "New bill",
    },
    {
      path: "/coach/appointments",
      open: tapOn("20:15 Theo Brandt"),
      choose: "Cancel session",
      asks: "Cancel appointment?",
      answer: "Cancel session",
      sends: ["PUT /sessions/appointment-client-4"],
      stands: "New appointment",
    },
    {
      path: "/coach/leads",
      open: tapOn(/^Zeynep Kaya/),
      choose: "Accept",
      sends: ["PATCH /coach/matches/match-client-zeynep"],
      stands: "Sort by",
    },
  ]);
});

journey("a coach's double taps assign, clear and remove one record only", async (visit) => {
  await visit.openAs("sara");
  await pressTwice(visit, [
    {
      path: "/coach/clients?client=user-jonas&tab=supplements",
      press: "Delete",
      sends: ["DELETE /plan-supplements"],
      stands: "Delete",
    },
    {
      path: "/coach/settings?settingsPage=profile",
      press: "Remove photo",
      asks: "Remove this photo?",
      answer: "Remove photo",
      sends: ["DELETE /coaches/gallery"],
      stands: "Remove photo",
    },
    {
      path: "/coach/plans",
      open: async (page) => {
        await hold("Strong start")(page);
        await page.getByRole("menuitem", { name: "Assign program" }).click();
        await page.getByRole("radio", { name: "Luis Ortega" }).click();
      },
      press: "Assign program",
      sends: ["POST /programs/program-sara-start/assign"],
      stands: "New workout",
    },
    {
      path: "/coach/messages",
      open: tapOn(/Jonas Keller/),
      press: "Clear chat",
      asks: "Clear chat history?",
      answer: "Clear chat",
      sends: ["DELETE /messages/:id"],
      stands: /Amelie Fontaine/,
    },
    {
      path: "/coach/clients?client=user-jonas&tab=settings",
      press: "Leave my client",
      asks: /You will stop coaching Jonas Keller/,
      answer: "Stop coaching",
      sends: ["DELETE /coach/user-sara/clients/user-jonas"],
      stands: "Add client",
    },
  ]);
});

journey("an owner's double taps send one offer and remove one coach", async (visit) => {
  await visit.openAs("daniel");
  await pressTwice(visit, [
    {
      path: "/company/clients",
      open: async (page) => {
        await press(page, "Send offer");
        await page.getByLabel("Title").fill("Come back");
        await page.getByLabel("Message").fill("Two weeks are free.");
      },
      press: /^Send to/,
      sends: ["POST /company/offers"],
      stands: "Send offer",
    },
    {
      path: "/company/coaches",
      open: (page) => pullAside(button(page, /Kwame Mensah/)),
      press: "Delete",
      asks: "Remove Kwame Mensah from your company?",
      answer: "Delete",
      sends: ["DELETE /company/coaches/coach-kwame"],
      stands: "Add coach",
    },
  ]);
});

journey("a superadmin's double taps decide on one entry, not on the next one too", async (visit) => {
  await visit.openAs("alex");
  await pressTwice(visit, [
    {
      path: "/superadmin/foods?pending=1",
      press: "Reject",
      sends: ["PATCH /foods/food-waiting-datschi"],
      stands: "Reject",
    },
    {
      path: "/superadmin/errors",
      open: async (page) => {
        await page.getByRole("checkbox", { name: "Show resolved" }).click();
        await press(page, /TypeError/);
      },
      press: "Mark resolved",
      sends: ["PATCH /superadmin/errors"],
      stands: "Reopen",
    },
    {
      path: "/superadmin/feedback",
      open: tapOn(/The ring for water/),
      press: "Mark done",
      asks: /^Done deletes this report/,
      answer: "Delete report",
      sends: ["DELETE /feedback"],
      stands: /Could the calendar/,
    },
  ]);
});

journey("a client's double taps report a payment, send feedback and leave the coach once", async (visit) => {
  const { page, openAs } = visit;
  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("jonas");
  await pressTwice(visit, [
    {
      path: "/more?view=settings",
      open: async (page) => {
        await press(page, /^Payments/);
        await press(page, "Extra session in the gym");
      },
      press: "I've paid",
      sends: ["POST /bills/bill-overdue/report-paid"],
      stands: "Done",
    },
    {
      path: "/more?view=settings",
      open: async (page) => {
        await press(page, "Help & support");
        await page.getByLabel("What happened?").fill("It broke");
      },
      press: "Send report",
      sends: ["POST /feedback"],
      stands: "Help & support",
    },
    {
      path: "/more?view=settings",
      open: tapOn(/^Notifications/),
      press: "Clear all",
      asks: "Clear all notifications?",
      answer: "Clear all",
      sends: ["DELETE /notifications"],
      stands: "Close",
    },
    {
      path: "/more?view=settings",
      open: async (page) => {
        await press(page, /^Leave my coach/);
        await says(page, "Wait 30s");
        await page.evaluate("sleepFor(30_000)");
      },
      press: "Leave coach",
      sends: ["PUT /users/me/company-offers", "DELETE /users/me/coach"],
      stands: "Close",
    },
  ]);
});

journey("a client's double taps delete one record only", async (visit) => {
  await visit.openAs("mia");
  await pressTwice(visit, [
    {
      path: "/day",
      open: (page) => page.getByText("0.95 / 2.5 L").click(),
      press: /^Delete Coffee/,
      asks: "Remove this drink?",
      answer: "Delete",
      sends: ["POST /daily-logs"],
      stands: "Log hydration",
    },
    {
      path: "/progress?section=photos",
      open: (page) =>
        button(page, /^\w{3} \d+$/)
          .first()
          .click(),
      press: "Delete photo",
      asks: "Delete this progress photo?",
      answer: "Delete",
      sends: ["DELETE /photos"],
      stands: "Log",
    },
    {
      path: "/train",
      open: async (page) => {
        await openPlan(page);
        await press(page, "Edit");
        await button(page, "More").nth(1).click();
      },
      choose: "Remove exercise",
      asks: "Remove exercise?",
      answer: "Yes",
      sends: ["DELETE /routine-exercises/:id"],
      stands: "Done",
    },
    {
      path: "/train",
      open: async (page) => {
        await openPlan(page);
        await press(page, "More");
      },
      choose: "Delete program",
      asks: /^Delete "Strong at home"/,
      answer: "Yes, delete",
      sends: ["DELETE /programs/program-mia"],
      stands: "Log",
    },
    {
      path: "/more",
      open: (page) => page.getByText("Workout Templates").first().click(),
      press: "Delete",
      asks: "Delete workout?",
      answer: "Delete",
      sends: ["DELETE /routines/program-mia-day-1"],
      stands: "Close",
    },
    {
      path: "/nutrition",
      open: async (page) => {
        await page.getByText("Start", { exact: true }).click();
        await press(page, "Create meal plan");
      },
      press: "Create plan",
      sends: ["POST /plans/active"],
      stands: "Add food",
    },
  ]);
});
