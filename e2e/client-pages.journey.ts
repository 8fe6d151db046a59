import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { button, tryAgain } from "./on-page";
import { isStored } from "./storage";
import { PATIENT } from "./timeouts";
import { until } from "./until";

const pageOf = (client: string, tab?: string) => `/coach/clients?client=${client}${tab ? `&tab=${tab}` : ""}`;

async function visitorAs({ platform }: Visit, name: string) {
  const visitor = createVisitor(platform);
  await visitor.signIn(name);
  return visitor;
}

journey("a follow-up is booked once although the first response was lost", async (visit) => {
  const { page, platform, openAs } = visit;
  const sara = await visitorAs(visit, "sara");
  const nina = { name: "Nina Aalto", email: "nina@example.com", password: DEMO_PASSWORD };
  const { id } = (await sara.post("/clients", nina)).body.data;

  await openAs("sara", pageOf(id));
  await page.getByText("No follow-up booked").waitFor();
  await button(page, "Book follow-up").click();
  assert.ok(await page.getByRole("radio", { name: "Every 7 days" }).isChecked());
  await page.getByRole("radio", { name: "Every 3 days" }).click();
  await button(page, "Time").click();
  await page.locator("input[type=time]").fill("05:15");
  for (const method of ["POST", "GET"])
    await platform.control.fault({ method, path: "/sessions", drop: "response" });
  const save = button(page, "Save");
  await save.click();
  await page.getByText("You're offline. Try again when you're connected.").waitFor();
  await platform.control.clearFaults();
  await save.click();
  await page.getByText("Follow-up saved and check-in added to calendar").waitFor();
  await button(page, /^Next follow-up: .+ · 05:15/).waitFor();

  const client = await visitorAs(visit, nina.email);
  const booked = (await client.get("/sessions")).body.data;
  assert.deepEqual(
    booked.map((one: Record<string, unknown>) => [one.sessionType, one.duration, one.notes]),
    [["follow_up", 30, "Follow-up check-in with Nina Aalto"]],
  );
  await button(page, /^Client settings/).click();
  await button(page, "Check-in reminder, Every 3 days").waitFor();
});

journey("concurrent changes of a client's permissions by coach and owner are both kept", async (visit) => {
  const { page, platform, openAs } = visit;
  const allowed = (name: string) => page.getByRole("switch", { name });
  await openAs("sara", pageOf("user-jonas", "permissions"));
  await allowed("AI food log").waitFor();
  const daniel = await visitorAs(visit, "daniel");
  const path = "/coach/clients/user-jonas/permissions";
  const { data: before } = (await daniel.get(path)).body;
  assert.deepEqual([before.canSwapExercise, before.canUseAiFoodLog], [true, true]);
  await daniel.put(path, { ...before, canSwapExercise: false });

  await page.getByText("AI food log", { exact: true }).click();
  await page.getByText("Permissions saved").waitFor();
  const jonas = await visitorAs(visit, "jonas");
  const { permissions } = (await jonas.get("/players/me/permissions")).body.data;
  assert.deepEqual(permissions, { ...before, canSwapExercise: false, canUseAiFoodLog: false });
  await until(async () => !(await allowed("Swap exercises").isChecked()), "The owner's change doesn't show");

  await platform.control.fault({ method: "PUT", path, status: 500 });
  await page.getByText("Log workouts", { exact: true }).click();
  await page.getByText("Failed to save permissions").waitFor();
  assert.ok(await allowed("Log workouts").isChecked());

  await button(page, "Back").click();
  await page.getByText("Coaching status").waitFor();
});

async function addPhoto(page: Page, picture = "dumbel") {
  const chosen = page.waitForEvent("filechooser");
  await button(page, "Upload Photo").click();
  await (await chosen).setFiles(`assets/images/exercise-filter/${picture}.png`);
}

journey("a coach can log a client's measurements and photos, also offline", async (visit) => {
  const { page, platform, openAs } = visit;
  const jonas = await visitorAs(visit, "jonas");
  const latest = async () => {
    const [{ waist, weight, photos }] = (await jonas.get("/measurements")).body.data;
    return [Number(waist), Number(weight), photos.map(({ angle }: { angle: string }) => angle).sort()];
  };

  await page.addInitScript(PATIENT);
  await openAs("sara", pageOf("user-jonas", "progress"));
  await button(page, "Log Entry").click();
  const next = button(page, "Next: Photos");
  await next.click();
  await page.getByText("Please enter at least one measurement to log.").waitFor();
  await page.getByLabel("Weight (kg)").fill("70kg");
  assert.ok(await next.isDisabled());
  await page.getByLabel("Waist").last().fill("80,5");
  await page.getByLabel("Weight (kg)").fill("");
  await next.and(page.locator(":enabled")).waitFor();
  // A touch beside the dialog.
  await page.mouse.click(200, 4);
  await button(page, "Keep editing").click();
  await button(page, "Keep editing").waitFor({ state: "detached" });
  await platform.control.fault({ method: "POST", path: "/measurements", status: 403, times: 1 });
  await next.click();
  await page.getByText("You can't log progress for this client right now.").waitFor();
  await next.click();
  await page.getByText("Progress logged successfully!").waitFor();
  await addPhoto(page);
  await page.getByText("1 photo(s) uploaded").waitFor();
  await page.getByRole("tab", { name: "Back" }).click();
  await addPhoto(page);
  await page.getByText("2 photo(s) uploaded").waitFor();
  assert.deepEqual(await latest(), [80.5, 0, ["back", "front"]]);
  await button(page, "Save").click();

  await button(page, "Log Entry").click();
  await page.getByLabel("Weight (kg)").fill("81.9");
  await page.context().setOffline(true);
  await next.click();
  await page.getByText("Saved offline").waitFor();
  // Another picture: an equal one of the same day would be taken for a retry.
  await addPhoto(page, "cable");
  await page.getByText("Photo saved on this device").waitFor();
  await page.context().setOffline(false);
  await until(
    async () => JSON.stringify(await latest()) === JSON.stringify([0, 81.9, ["front"]]),
    "What was logged without a connection doesn't arrive",
  );
});

journey("a coaching ends, and the client keeps the plans", async (visit) => {
  const { page, platform, openAs } = visit;
  const [sara, jonas] = [await visitorAs(visit, "sara"), await visitorAs(visit, "jonas")];
  await openAs("sara", pageOf("user-jonas", "settings"));
  // Choosing one of these by mistake doesn't end the coaching.
  for (const status of ["Inactive", "Pending"]) {
    await button(page, "Change status").click();
    await page.getByRole("menuitem", { name: status }).click();
    await button(page, "Stop coaching").waitFor();
    await button(page, "Cancel").click();
    await button(page, "Stop coaching").waitFor({ state: "detached" });
  }
  const ends = { method: "PUT", path: "/coach/clients/:id/assignment" };
  assert.deepEqual(await platform.control.requests(ends), []);
  await button(page, "Leave my client").click();
  assert.ok(await page.getByRole("radio", { name: "Let them keep my plans" }).isChecked());
  await button(page, "Stop coaching").click();
  await page.getByText("Client removed").waitFor();
  await page.getByRole("tab", { name: /^Left/ }).click();
  await button(page, "Jonas Keller").click();
  await page.getByText("Client settings").waitFor();
  assert.equal(await page.getByText("kg", { exact: false }).count(), 0);
  assert.equal((await sara.get("/coach/clients/user-jonas/today")).status, 403);
  // Nothing is offered that the server would refuse.
  await page.getByText("Client settings").click();
  await page.getByText("Inactive").waitFor();
  assert.equal(await button(page, "Change status").or(page.getByText("Edit details")).count(), 0);

  const [plan] = (await jonas.get("/plans/active")).body.data;
  assert.equal(plan.coachId, "user-jonas");
});

journey("a client's pages close when the client leaves, but not after a 403 for one part", async (visit) => {
  const { page, platform, openAs } = visit;
  const muscles = { method: "GET", path: "/musculature/status", status: 403 };
  const withheld = await platform.control.fault(muscles);
  await openAs("sara", pageOf("user-jonas", "progress"));
  await page.getByRole("tab", { name: "Muscles" }).click();
  await page.getByText("Couldn't load the muscle recovery.").waitFor();
  const listsRead = async () => (await platform.control.requests({ path: "/coach/clients-overview" })).length;
  const before = await listsRead();
  await page.waitForTimeout(2000);
  assert.equal(await listsRead(), before, "The list is read again and again");
  await page.getByRole("tab", { name: "Photos" }).click();
  await page.getByText("Before & after").waitFor();

  await platform.control.clearFaults(withheld);
  await platform.control.fault({ path: "/coach/*", delay: 700 });
  await (await visitorAs(visit, "jonas")).del("/users/me/coach?plans=keep");
  await page.getByRole("tab", { name: "Body" }).click();
  const failure = page.getByRole("button", { name: "Try again" });
  await page.getByText("Inactive").or(failure).waitFor();
  assert.equal(await failure.count(), 0);
  assert.equal(await page.getByText("Book follow-up").count(), 0);
});

journey("client data that can't be loaded show an error, or what was loaded before", async (visit) => {
  const { page, platform, open, openAs } = visit;
  const fail = async () => {
    for (const path of ["/coach/clients/*", "/clients/*", "/plans/*"])
      await platform.control.fault({ method: "GET", path, status: 500 });
  };
  await fail();
  await openAs("sara", pageOf("user-jonas", "overview"));
  const missing = page.getByText("Couldn't load this client's data.");
  await missing.first().waitFor();
  const claims = [
    "Your client has not shared any metrics with you.",
    "No completed workouts yet.",
    "Set steps goal",
  ];
  for (const claim of claims) assert.equal(await page.getByText(claim).count(), 0, claim);
  await button(page, "Back").click();
  await missing.waitFor();
  assert.equal(await page.getByText("No follow-up booked").count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("82.4 kg").waitFor();

  const openProgress = async () => {
    await open(pageOf("user-jonas", "progress"));
    await page.getByText("82.4 kg").waitFor();
  };
  await openProgress();
  await isStored(page, '["clients","progress","user-jonas"]');
  await fail();
  await openProgress();
});
