import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { button, tryAgain } from "./on-page";
import { until } from "./until";

const CALENDAR = "/coach/appointments";

/** A time of a day so many days from today. */
function momentIn(days: number, hour: number, minute = 0): string {
  const moment = new Date();
  moment.setDate(moment.getDate() + days);
  moment.setHours(hour, minute, 0, 0);
  return moment.toISOString();
}

const put = ({ platform }: Visit, id: string, scheduledAt: string, fields: object = {}) =>
  platform.control.putRecord({
    table: "appointments",
    row: {
      id,
      coachId: "user-sara",
      clientId: "user-jonas",
      scheduledAt,
      duration: 60,
      sessionType: "online",
      status: "scheduled",
      ...fields,
    } as never,
  });

async function chooseTime(page: Page, time: string) {
  await button(page, "Time").click();
  await page.locator("input[type=time]").fill(time);
}

async function choose(page: Page, appointment: string, action: string) {
  await button(page, appointment).click();
  await page.getByRole("menuitem", { name: action }).click();
}

journey("a coach books, moves and cancels an appointment; the client is notified", async (visit) => {
  const { page, platform, openAs } = visit;
  await put(visit, "taken", momentIn(7, 5), { clientId: "client-petra" });
  const jonas = createVisitor(platform);
  await jonas.signIn("jonas");
  const hears = (type: string) =>
    until(
      async () => (await jonas.get("/notifications")).body.some((one: { type: string }) => one.type === type),
      `The client hears nothing of ${type}`,
    );
  await jonas.del("/notifications", {});

  await openAs("sara", CALENDAR);
  await button(page, "Next period").click();
  await button(page, "New appointment").click();
  const save = button(page, "Save appointment");
  assert.ok(await save.isDisabled());
  await page.getByRole("combobox", { name: "Client" }).click();
  await page.getByRole("menuitem", { name: "Jonas Keller" }).waitFor();
  // Ruben has left, and Zeynep hasn't been accepted yet.
  for (const name of ["Ruben Haas", "Zeynep Kaya"])
    assert.equal(await page.getByRole("menuitem", { name }).count(), 0, name);
  await page.getByRole("menuitem", { name: "Jonas Keller" }).click();
  await page.getByText("Follow-up", { exact: true }).last().click();
  await chooseTime(page, "05:30");
  await save.click();
  await page.getByText("That time is already booked. Pick another time.").waitFor();
  await page.getByText("05:30 AM").waitFor();
  await page.getByRole("combobox", { name: "Client" }).getByText("Jonas Keller").waitFor();

  // The platform books it, but the response is lost.
  for (const method of ["POST", "GET"])
    await platform.control.fault({ method, path: "/sessions", drop: "response" });
  await chooseTime(page, "06:15");
  await save.click();
  await page.getByText("You're offline. Try again when you're connected.").waitFor();
  await platform.control.clearFaults();
  await save.click();
  await button(page, "06:15 Jonas Keller").waitFor();
  await hears("appointment_scheduled");

  await choose(page, "06:15 Jonas Keller", "Edit");
  await chooseTime(page, "07:00");
  await save.click();
  await button(page, "07:00 Jonas Keller").waitFor();
  await hears("appointment_rescheduled");
  const [edit] = await platform.control.requests({ method: "PUT", path: "/sessions/*" });
  assert.deepEqual(edit?.body, {
    scheduledAt: momentIn(7, 7),
    sessionType: "follow_up",
    status: "scheduled",
  });

  await choose(page, "07:00 Jonas Keller", "Cancel session");
  await page.getByText("Cancel appointment?").waitFor();
  await button(page, "Cancel session").click();
  await page.getByText("Cancel appointment?").waitFor({ state: "hidden" });
  await button(page, "07:00 Jonas Keller").getByText("Cancelled").waitFor();
  await hears("appointment_cancelled");
  const own = (await jonas.get("/sessions")).body.data.filter(
    (one: { scheduledAt: string }) => one.scheduledAt === momentIn(7, 7),
  );
  assert.deepEqual(
    own.map(({ status }: { status: string }) => status),
    ["cancelled"],
  );
});

journey("a coach's edit doesn't restore an appointment that the client has cancelled", async (visit) => {
  const { page, openAs } = visit;
  await put(visit, "begun", momentIn(0, 0), { clientId: "client-luis" });
  await put(visit, "asked", momentIn(0, 23, 58), { status: "pending" });
  await put(visit, "dropped", momentIn(0, 23, 59), { status: "pending" });
  await put(visit, "left", momentIn(0, 5), { clientId: "client-ruben" });
  await openAs("sara", CALENDAR);
  // Ruben has left since, and isn't offered for new appointments.
  await choose(page, "05:00 Ruben Haas", "Edit");
  const client = page.getByRole("combobox", { name: "Client" });
  assert.equal(await client.textContent(), "Ruben Haas");
  await chooseTime(page, "05:15");
  await button(page, "Save appointment").click();
  await button(page, "05:15 Ruben Haas").waitFor();

  await choose(page, "00:00 Luis Ortega", "Mark as completed");
  await page.getByText("Session marked as completed").waitFor();
  await button(page, "00:00 Luis Ortega").getByText("Completed").waitFor();

  await button(page, "23:58 Jonas Keller").click();
  assert.equal(await page.getByRole("menuitem", { name: "Mark as completed" }).count(), 0);
  await page.getByRole("menuitem", { name: "Confirm" }).click();
  await button(page, "23:58 Jonas Keller").getByText("Confirmed").waitFor();

  await put(visit, "dropped", momentIn(0, 23, 59), { status: "cancelled" });
  await choose(page, "23:59 Jonas Keller", "Confirm");
  await button(page, "23:59 Jonas Keller").getByText("Cancelled").waitFor();

  await choose(page, "23:58 Jonas Keller", "Edit");
  await put(visit, "asked", momentIn(0, 23, 58), { status: "cancelled" });
  await page.getByText("In person", { exact: true }).last().click();
  await button(page, "Save appointment").click();
  await button(page, "23:58 Jonas Keller").getByText("Cancelled").waitFor();
  await button(page, "23:58 Jonas Keller")
    .getByText(/^In person/)
    .waitFor();
});

journey("a coach's hours are the same in the calendar and in the settings", async ({ page, openAs }) => {
  await openAs("sara", CALENDAR);
  await button(page, "Edit hours").click();
  await page.getByText("Open 5 of 7 days").waitFor();
  await page.getByText("Monday to Friday").click();
  await page.getByText("Saturday and Sunday").click();
  await page.getByRole("combobox", { name: "Saturday and Sunday end" }).click();
  await page.getByRole("menuitem", { name: "08:00" }).click();
  await page.getByText("End time must be after start time").waitFor();
  assert.ok(await button(page, "Save").isDisabled());
  await page.getByRole("combobox", { name: "Saturday and Sunday end" }).click();
  await page.getByRole("menuitem", { name: "14:00" }).click();
  await button(page, "Save").click();
  await page.getByText("Weekly availability").waitFor({ state: "hidden" });

  await openAs("sara", "/coach/settings");
  await page.getByText("Availability", { exact: true }).click();
  await page.getByText("Open 2 of 7 days").waitFor();
  await page.getByText("14:00", { exact: true }).waitFor();
  await page.getByText("Saturday and Sunday").click();
  await button(page, "Save").click();
  await page.getByText("Settings saved").waitFor();
  await openAs("sara", CALENDAR);
  await page.getByText("Set your working hours").waitFor();
  await button(page, "New appointment").click();
  await page.getByText("Closed this day · set hours").click();
  await page.getByText("Open 0 of 7 days").waitFor();
});

journey("a calendar that can't be loaded shows errors, and no hours can be saved", async (visit) => {
  const { page, platform, openAs } = visit;
  for (const path of ["/sessions", "/coach/availability"])
    await platform.control.fault({ method: "GET", path, status: 503 });
  await openAs("sara", CALENDAR);
  await page.getByText("Couldn't load your appointments.").waitFor();
  for (const claim of [/appointments?$/, "No appointments this day", "Set your working hours"])
    assert.equal(await page.getByText(claim).count(), 0, String(claim));
  await button(page, "Edit hours").click();
  await page.getByText("Could not load your working hours").waitFor();
  assert.ok(await button(page, "Save").isDisabled());
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("Open 5 of 7 days").waitFor();
  await button(page, "Close").last().click();
  // A retry refetches all failed queries in view, so the appointments are back, too.
  await page.getByText(/\d+ appointments/).waitFor();
});

for (const [language, next] of [
  ["en", -80],
  ["ar", 80],
] as const)
  journey(
    `a swipe turns the calendar's pages (${language})`,
    async ({ page, openAs }) => {
      await openAs("sara", CALENDAR);
      const dayIn = (days: number) => String(new Date(momentIn(days, 12)).getDate());
      const selected = page.locator("[aria-selected=true]").getByText(/^\d+$/);
      const swipe = async (by: number) => {
        const box = await selected.boundingBox();
        assert.ok(box);
        await page.mouse.move(206, box.y);
        await page.mouse.down();
        await page.mouse.move(206 + by, box.y, { steps: 8 });
        await page.mouse.up();
      };
      const shows = (days: number) =>
        until(async () => (await selected.textContent()) === dayIn(days), `Day ${days} isn't selected`);
      await shows(0);
      await swipe(next);
      await shows(7);
      await swipe(next / 2);
      await swipe(-next);
      await shows(0);
    },
    { language },
  );
