import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { journey, type Visit } from "./app";
import { bringIntoView, button, says } from "./on-page";

interface LateResponse {
  path: string;
  /** The path of the response that is held back until the page is visible. */
  answer: string;
  /** The tab that has to be opened first. */
  tab?: string;
  control: (page: Page) => Locator;
  /** Appears with the response. */
  shows: string | RegExp;
}

const topOf = async (what: Locator): Promise<number> => {
  const box = await what.boundingBox();
  assert.ok(box, `${what} isn't in view`);
  return Math.round(box.y);
};

/** Compares the position at which a control first appears with its position once everything has loaded. */
async function staysInPlace({ page, platform, openAs }: Visit, who: string, late: LateResponse) {
  const { path, answer, tab, control, shows } = late;
  const held = await platform.control.fault({ method: "GET", path: answer, hold: true });
  await openAs(who, path);
  if (tab) await page.getByRole("tab", { name: tab }).click();
  const what = control(page);
  await what.waitFor();
  const seenAt = await topOf(what);
  await platform.control.clearFaults(held);
  await says(page, shows);
  assert.equal(await topOf(what), seenAt, `On ${path}, ${what} has moved`);
}

const search = (page: Page) => page.getByPlaceholder(/^Search/);

journey("the superadmin's controls don't move when the lists have loaded", async (visit) => {
  await staysInPlace(visit, "alex", {
    path: "/superadmin/errors",
    answer: "/superadmin/errors",
    control: (page) => button(page, "Clear resolved"),
    shows: /^\d+ unresolved/,
  });
  await staysInPlace(visit, "alex", {
    path: "/superadmin/users",
    answer: "/superadmin/users",
    control: search,
    shows: /^\d+ users across all roles/,
  });
});

journey("a coach's controls don't move when the lists have loaded", async (visit) => {
  await staysInPlace(visit, "sara", {
    path: "/coach/clients",
    answer: "/coach/clients-overview",
    control: search,
    shows: "Jonas Keller",
  });
  await staysInPlace(visit, "sara", {
    path: "/coach/payments",
    answer: "/coach/bank-details",
    tab: "Bills",
    control: (page) => button(page, "New bill"),
    shows: "Edit bank details",
  });
  await staysInPlace(visit, "sara", {
    path: "/coach/clients?client=user-jonas",
    answer: "/coach/clients/*/today",
    control: (page) => button(page, "Training"),
    shows: /^Client for/,
  });
  const { id } = await visit.platform.control.addUser({
    name: "Nina Aalto",
    email: "nina@example.com",
    password: DEMO_PASSWORD,
    person: { coachId: "user-sara", onboardingCompleted: true },
  });
  await staysInPlace(visit, "sara", {
    path: `/coach/clients?client=${id}`,
    answer: "/coach/clients/*/today",
    control: (page) => button(page, "Training"),
    shows: "No follow-up booked",
  });
});

journey("on a first start, the space of the next appointment is reserved", async (visit) => {
  const edit = (page: Page) => button(page, "Edit Today");
  await staysInPlace(visit, "jonas", {
    path: "/day",
    answer: "/sessions",
    control: edit,
    shows: /^Online · 60 min/,
  });
});

journey(
  "without an appointment, the reserved space says so, and is gone when the tab is opened again",
  async (visit) => {
    const { page } = visit;
    await staysInPlace(visit, "tom", {
      path: "/day",
      answer: "/sessions",
      control: (one) => button(one, "Edit Today"),
      shows: "No upcoming appointments",
    });
    await page.getByRole("tab", { name: "Train" }).click();
    await page.getByRole("tab", { name: "Day" }).click();
    await page.getByText("No upcoming appointments").waitFor({ state: "detached" });
  },
);

journey("the space is also reserved for an appointment in two weeks", async (visit) => {
  const scheduledAt = new Date(Date.now() + 14 * 24 * 3_600_000).toISOString();
  const fields = { clientId: "user-tom", coachId: "user-sara", duration: 60, sessionType: "online" };
  await visit.platform.control.putRecord({
    table: "appointments",
    row: { id: "late", scheduledAt, status: "scheduled", ...fields } as never,
  });
  await staysInPlace(visit, "tom", {
    path: "/day",
    answer: "/sessions",
    control: (page) => button(page, "Edit Today"),
    shows: /^Online · 60 min/,
  });
});

/**
 * Releases a response that was held back, and returns whether a touch already in progress would hit what appears with
 * it. Checked when that is inserted into the page: a busy browser may paint it so late that touches count by then.
 */
async function acceptsTouchAtOnce(
  { page, platform }: Visit,
  held: string,
  selector: string,
): Promise<boolean> {
  const watch = await page.evaluateHandle(
    (wanted) => ({
      isHeard: new Promise<boolean>((done) => {
        new MutationObserver((_, observer) => {
          const come = document.querySelector(wanted);
          if (!come) return;
          observer.disconnect();
          const { x, y, width, height } = come.getBoundingClientRect();
          const touched = document.elementFromPoint(x + width / 2, y + height / 2);
          done(touched === null || come.contains(touched));
        }).observe(document, { childList: true, subtree: true });
      }),
    }),
    selector,
  );
  await platform.control.clearFaults(held);
  return watch.evaluate(({ isHeard }) => isHeard);
}

journey("a tap meant for the water doesn't tick a food that has just appeared there", async (visit) => {
  const { page, platform, openAs } = visit;
  const held = await platform.control.fault({ path: "/plans/*", hold: true });
  await openAs("rosa", "/day");
  await bringIntoView(button(page, "Add 250 ml of water"));
  assert.equal(await acceptsTouchAtOnce(visit, held, '[role="checkbox"]'), false);
  await page.getByRole("checkbox").first().click();
  await page.getByRole("checkbox", { checked: true }).first().waitFor();
});

journey("planned foods keep reacting to taps when a response causes no layout shift", async (visit) => {
  const { page, platform, openAs } = visit;
  const held = await platform.control.fault({ path: "/day-metrics/preferences", hold: true });
  await openAs("rosa", "/day");
  const food = page.getByRole("checkbox").first();
  await food.click({ trial: true });
  const watch = await food.evaluateHandle((row) => ({
    wasBlocked: new Promise<boolean>((done) => {
      const end = performance.now() + 4000;
      const timer = setInterval(() => {
        const isBlocked = getComputedStyle(row).pointerEvents === "none";
        if (!isBlocked && performance.now() < end) return;
        clearInterval(timer);
        done(isBlocked);
      }, 20);
    }),
  }));
  const answer = page.waitForResponse(/\/day-metrics\/preferences$/);
  await platform.control.clearFaults(held);
  await answer;
  assert.equal(await watch.evaluate(({ wasBlocked }) => wasBlocked), false);
});

journey("a tap doesn't accept offers by a switch that has just appeared there", async (visit) => {
  const { page, platform, openAs } = visit;
  const held = await platform.control.fault({ path: "/users/me/company-offers", hold: true });
  await openAs("jonas", "/more?view=settings");
  await button(page, "Help & support").waitFor();
  assert.equal(await acceptsTouchAtOnce(visit, held, '[role="switch"][aria-label^="Offers from"]'), false);
  await page.getByRole("switch", { name: /^Offers from/ }).click();
  await page.getByRole("switch", { name: /^Offers from/, checked: true }).waitFor();
});
