import assert from "node:assert/strict";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { loseAnswer } from "./lost-answer";

const button = ({ page }: Visit, name: string | RegExp) => page.getByRole("button", { name, exact: true });
const field = ({ page }: Visit, name: string) => page.getByLabel(name, { exact: true });

/** What the superadmin reads of a coach. */
async function coachNamed({ platform }: Visit, name: string) {
  const alex = createVisitor(platform);
  await alex.signIn("alex");
  const { data } = (await alex.get("/superadmin/coaches?limit=200")).body;
  return data.filter((one: { name: string }) => one.name === name);
}

journey("a coach is made once, with a company, though the connection breaks", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("alex", "/superadmin/coaches");
  await button(visit, "New coach").click();
  await field(visit, "Coach").fill("Nora Lind");
  await field(visit, "Email").fill("nora@example.com");
  await field(visit, "Specialization").fill("rowing");
  await page.getByRole("combobox", { name: "Company" }).click();
  await page.getByText("Conti Movimento").last().click();
  await field(visit, "Password").fill("1234567");
  assert.ok(await button(visit, "Save").isDisabled());
  await field(visit, "Password").fill(DEMO_PASSWORD);

  // The account is there, but nobody hears of it; then its profile can't be written.
  await loseAnswer(page, "/superadmin/users");
  await platform.control.fault({ method: "PATCH", path: "/superadmin/users/:id", status: 503, times: 1 });
  await button(visit, "Save").click();
  await page.getByText("Refused by the test").waitFor();
  assert.equal(await field(visit, "Specialization").inputValue(), "rowing");
  await button(visit, "Save").click();
  await button(visit, "Cancel").waitFor({ state: "detached" });

  await page.getByText("Nora Lind").waitFor();
  const coaches = await coachNamed(visit, "Nora Lind");
  assert.equal(coaches.length, 1);
  assert.equal(coaches[0].specialization, "rowing");
  assert.equal(coaches[0].company.name, "Conti Movimento");
  assert.equal((await createVisitor(platform).signIn("nora@example.com")).status, 200);
});

journey("a new phone number takes back nothing that the coach changes meanwhile", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("alex", "/superadmin/coaches");
  await page.getByPlaceholder("Search coaches…").fill("sara");
  await button(visit, /Sara Lindt/).click();
  const sara = createVisitor(platform);
  await sara.signIn("sara");
  await sara.patch("/coaches/profile", { coachBio: "Now with kettlebells" });
  await field(visit, "Phone").fill("+43 1 5550199");
  await button(visit, "Save").click();
  await button(visit, "Cancel").waitFor({ state: "detached" });
  const [{ phone, bio }] = await coachNamed(visit, "Sara Lindt");
  assert.deepEqual({ phone, bio }, { phone: "+43 1 5550199", bio: "Now with kettlebells" });
});

journey("a superadmin can't shut everybody out, and is told what the list leaves out", async (visit) => {
  const { page, platform, openAs } = visit;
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
  await button(visit, "Try again").click();
  await page.getByText(/This list shows and searches 200 of/).waitFor();

  await page.getByPlaceholder("Search by name or email…").fill("alex");
  await button(visit, /Alex Morgan/).click();
  assert.ok(await page.getByRole("combobox", { name: "Role" }).isDisabled());
  await button(visit, "Cancel").click();
  // What a swipe uncovers is read out as the row's actions.
  assert.equal(await button(visit, "Delete").count(), 0);
});

journey("a company goes only with its whole name, and its people with it", async (visit) => {
  const { page, openAs } = visit;
  await openAs("alex", "/superadmin/companies");
  await page.getByText("5 companies").waitFor();
  const row = button(visit, /Conti Movimento/);
  const { x, y, width, height } = (await row.boundingBox()) ?? assert.fail("The company isn't there");
  await page.mouse.move(x + width - 40, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + 60, y + height / 2, { steps: 8 });
  await page.mouse.up();
  await button(visit, "Delete").click();
  await button(visit, /I understand/).click();
  await field(visit, "Company name").fill("conti movimento");
  assert.ok(await button(visit, "Delete forever").isDisabled());
  await field(visit, "Company name").fill("Conti Movimento");
  await button(visit, "Delete forever").click();
  await page.getByText("4 companies").waitFor();
  assert.deepEqual(await coachNamed(visit, "Giulia Conti"), []);
});
