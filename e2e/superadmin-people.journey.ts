import assert from "node:assert/strict";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { loseResponse } from "./lost-response";
import { button, field, pullAside, tryAgain } from "./on-page";

/** What the superadmin reads of a coach. */
async function coachNamed({ platform }: Visit, name: string) {
  const alex = createVisitor(platform);
  await alex.signIn("alex");
  const { data } = (await alex.get("/superadmin/coaches?limit=200")).body;
  return data.filter((one: { name: string }) => one.name === name);
}

journey("a coach is created once, with a company, although requests fail", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("alex", "/superadmin/coaches");
  await button(page, "New coach").click();
  await field(page, "Coach").fill("Nora Lind");
  await field(page, "Email").fill("nora@example.com");
  await field(page, "Specialization").fill("rowing");
  await page.getByRole("combobox", { name: "Company" }).click();
  await page.getByText("Conti Movimento").last().click();
  await field(page, "Password").fill("1234567");
  assert.ok(await button(page, "Save").isDisabled());
  await field(page, "Password").fill(DEMO_PASSWORD);

  // The account is created, but the response is lost; then its profile can't be saved.
  await loseResponse(page, "/superadmin/users");
  await platform.control.fault({ method: "PATCH", path: "/superadmin/users/:id", status: 503, times: 1 });
  await button(page, "Save").click();
  await page.getByText("Refused by the test").waitFor();
  assert.equal(await field(page, "Specialization").inputValue(), "rowing");
  await button(page, "Save").click();
  await button(page, "Cancel").waitFor({ state: "detached" });

  await page.getByText("Nora Lind").waitFor();
  const coaches = await coachNamed(visit, "Nora Lind");
  assert.equal(coaches.length, 1);
  assert.equal(coaches[0].specialization, "rowing");
  assert.equal(coaches[0].company.name, "Conti Movimento");
  assert.equal((await createVisitor(platform).signIn("nora@example.com")).status, 200);
});

journey("editing a coach's phone number keeps what the coach has changed meanwhile", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("alex", "/superadmin/coaches");
  await page.getByPlaceholder("Search coaches…").fill("sara");
  await button(page, /Sara Lindt/).click();
  const sara = createVisitor(platform);
  await sara.signIn("sara");
  await sara.patch("/coaches/profile", { coachBio: "Now with kettlebells" });
  await field(page, "Phone").fill("+43 1 5550199");
  await button(page, "Save").click();
  await button(page, "Cancel").waitFor({ state: "detached" });
  const [{ phone, bio }] = await coachNamed(visit, "Sara Lindt");
  assert.deepEqual({ phone, bio }, { phone: "+43 1 5550199", bio: "Now with kettlebells" });
});

journey(
  "a superadmin finds users beyond the first page, and can't change or delete their own account",
  async ({ page, platform, openAs }) => {
    for (let index = 0; index < 210; index += 1)
      await platform.control.addUser({
        name: `Member ${index}`,
        email: `member${index}@example.com`,
        password: DEMO_PASSWORD,
        createdAt: "2020-01-01T00:00:00Z",
      });
    await platform.control.fault({ path: "/superadmin/users", status: 503 });
    await openAs("alex", "/superadmin/users");
    await page.getByText("Couldn't load this list.").waitFor();
    assert.equal(await page.getByText("No records").count(), 0);
    await platform.control.clearFaults();
    await tryAgain(page);
    const search = page.getByPlaceholder("Search by name or email…");
    await page.getByText("Couldn't load this list.").waitFor({ state: "detached" });

    // The last of them all is no longer on the first page.
    await platform.control.fault({ path: "/superadmin/users", delay: 1000 });
    await search.fill("member209@");
    await page.getByText("Loading", { exact: true }).waitFor();
    assert.equal(await page.getByText("No results for your search.").count(), 0);
    await button(page, /Member 209/).waitFor();

    await search.fill("alex");
    await button(page, /Alex Morgan/).click();
    assert.ok(await page.getByRole("combobox", { name: "Role" }).isDisabled());
    await button(page, "Cancel").click();
    // Screen readers get the buttons behind a row as its actions, so no button is found.
    assert.equal(await button(page, "Delete").count(), 0);
  },
);

journey("deleting a company needs its exact name, and deletes its coaches", async (visit) => {
  const { page, openAs } = visit;
  await openAs("alex", "/superadmin/companies");
  await page.getByText("5 companies").waitFor();
  await pullAside(button(page, /Conti Movimento/));
  await button(page, "Delete").click();
  await button(page, /I understand/).click();
  await field(page, "Company name").fill("conti movimento");
  assert.ok(await button(page, "Delete forever").isDisabled());
  // The back key returns to the warning.
  await page.keyboard.press("Escape");
  await button(page, /I understand/).click();
  await field(page, "Company name").fill("Conti Movimento");
  await button(page, "Delete forever").click();
  await page.getByText("4 companies").waitFor();
  assert.deepEqual(await coachNamed(visit, "Giulia Conti"), []);
});
