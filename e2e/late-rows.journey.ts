import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { journey, type Visit } from "./app";
import { button, press, says } from "./on-page";

interface LateAnswer {
  path: string;
  /** What is held back until the page is seen. */
  answer: string;
  /** Where on the page that is, when it needs a tap. */
  tab?: string;
  control: (page: Page) => Locator;
  /** Can be read once the answer is there. */
  shows: string | RegExp;
}

const topOf = async (what: Locator): Promise<number> => {
  const box = await what.boundingBox();
  assert.ok(box, `${what} isn't in view`);
  return Math.round(box.y);
};

/** Compares where somebody first saw a control with where it is when everything has come. */
async function staysInPlace({ page, platform, openAs }: Visit, who: string, late: LateAnswer) {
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

journey("what the superadmin sees stays in its place when the lists come", async (visit) => {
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

journey("what a coach sees stays in its place, and so does a name that is typed early", async (visit) => {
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
});

journey("the next appointment finds its place kept on a first start", async (visit) => {
  const edit = (page: Page) => button(page, "Edit Today");
  await staysInPlace(visit, "jonas", {
    path: "/day",
    answer: "/sessions",
    control: edit,
    shows: /^Online · 60 min/,
  });
});

journey(
  "where there is no appointment, its place says so, and goes when somebody comes back",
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

journey("nobody agrees to offers by a tap that was meant for what stood there", async (visit) => {
  const { page, platform, openAs } = visit;
  const held = await platform.control.fault({ path: "/users/me/company-offers", hold: true });
  await openAs("jonas", "/more?view=settings");
  await button(page, "Help & support").waitFor();
  const hasComeUnheard = page.evaluate(async () => {
    for (;;) {
      const consent = document.querySelector('[role="switch"][aria-label^="Offers from"]');
      if (consent) {
        const { x, y, width, height } = consent.getBoundingClientRect();
        const hearing = document.elementFromPoint(x + width / 2, y + height / 2);
        return hearing !== null && !consent.contains(hearing);
      }
      await new Promise(requestAnimationFrame);
    }
  });
  await platform.control.clearFaults(held);
  assert.ok(await hasComeUnheard, "The switch hears a tap as soon as it is there");
  await page.getByRole("switch", { name: /^Offers from/ }).click();
  await page.getByRole("switch", { name: /^Offers from/, checked: true }).waitFor();
  await press(page, "Help & support");
});
