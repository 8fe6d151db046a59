import assert from "node:assert/strict";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { openMenuOf, tryAgain } from "./on-page";

journey("somebody who requests coaching becomes a client as soon as the coach accepts", async (visit) => {
  const { page, platform, openAs } = visit;
  const mia = createVisitor(platform);
  await mia.signIn("mia");
  await mia.post("/coaches/user-sara/request", {});

  await openAs("sara", "/coach/leads");
  const answer = async (name: string, action: string) => {
    await openMenuOf(page.getByText(name, { exact: true }));
    await page.getByRole("menuitem", { name: action }).click();
  };
  await page.getByRole("tab", { name: "Pending 2" }).click();
  await platform.control.fault({
    method: "PATCH",
    path: "/coach/matches/*",
    status: 500,
    body: {},
    times: 1,
  });
  await answer("Mia Berger", "Accept");
  await page.getByText("Error", { exact: true }).waitFor();
  await answer("Mia Berger", "Accept");
  await page.getByRole("tab", { name: "Accepted 2" }).waitFor();
  await answer("Zeynep Kaya", "Decline");
  await page.getByText(/^No enquiry yet/).waitFor();
  await page.getByRole("tab", { name: "Declined 2" }).waitFor();
  assert.equal((await mia.get("/users/me")).body.coach.name, "Sara Lindt");

  await page.getByRole("button", { name: "Open navigation" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "My clients", exact: true }).click();
  await page.getByRole("button", { name: "Mia Berger", exact: true }).waitFor();
});

journey(
  "an owner can accept a request from its notification, and Back returns to the company",
  async (visit) => {
    const { page, platform, openAs } = visit;
    const [daniel, noah] = [createVisitor(platform), createVisitor(platform)];
    await daniel.signIn("daniel");
    await daniel.patch("/coaches/profile", { coachIsVisible: true });
    await noah.signIn("noah");
    await noah.post("/coaches/user-daniel/request", {});

    const openNotice = async (title: string) => {
      await page
        .getByRole("button", { name: /Daniel Roth|Profile/ })
        .first()
        .click();
      await page.getByText("Notifications").first().click();
      await page.getByText(title).click();
    };
    await openAs("daniel", "/company/dashboard");
    await openNotice("New request");
    await page.waitForURL("**/coach/leads");
    await openMenuOf(page.getByText("Noah Vogt", { exact: true }));
    await page.getByRole("menuitem", { name: "Accept" }).click();
    await page.getByRole("tab", { name: "Accepted 1" }).waitFor();
    assert.equal((await noah.get("/users/me")).body.coach.name, "Daniel Roth");
    await page.goBack();
    await page.waitForURL("**/company/dashboard");

    const session = {
      coachId: "user-daniel",
      clientId: "user-noah",
      scheduledAt: "2099-05-01T10:00:00.000Z",
    };
    const { id } = (await noah.post("/sessions", session)).body.data;
    await noah.put(`/sessions/${id}`, { status: "cancelled" });
    await openNotice("Appointment cancelled");
    await page.waitForURL("**/coach/appointments");
  },
);

journey("requests that can't be loaded show an error, not none", async ({ page, platform, openAs }) => {
  await platform.control.fault({ method: "GET", path: "/coach/matches", status: 500, body: {} });
  await openAs("sara", "/coach/leads");
  await page.getByText("Could not load leads").waitFor();
  assert.equal(await page.getByText(/^No enquiry yet/).count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("Zeynep Kaya").waitFor();
});
