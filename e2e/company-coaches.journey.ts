import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { pullAside, tryAgain } from "./on-page";

const saveIn = (page: Page) => page.getByRole("button", { name: "Save", exact: true });
const email = (page: Page) => page.getByLabel("Email", { exact: true });

async function remove(page: Page, name: string) {
  await pullAside(page.getByRole("button", { name: new RegExp(name) }));
  // The row that was pulled aside before is still closing.
  await page.getByRole("button", { name: "Delete", exact: true }).last().click();
  await page.getByText(`Remove ${name} from your company?`).waitFor();
  await page.getByRole("button", { name: "Delete", exact: true }).last().click();
}

journey("a coach is created once although the response was lost", async ({ page, platform, openAs }) => {
  await openAs("daniel", "/company/coaches");
  await page.getByText("8 coaches in your company").waitFor();
  await page.getByRole("button", { name: "Add coach" }).click();
  await page.getByLabel("Coach", { exact: true }).fill("Nora Lind");
  await email(page).fill("sara@example.com ");
  await page.getByLabel("Password", { exact: true }).fill("1234567");
  assert.ok(await saveIn(page).isDisabled());
  await page.getByLabel("Password", { exact: true }).fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Select sports / disciplines" }).click();
  for (const sport of ["Yoga", "Strength"]) await page.getByRole("checkbox", { name: sport }).click();
  await page.getByRole("button", { name: /^Done/ }).click();
  await saveIn(page).click();
  await page.getByText("sara@example.com belongs to an account already").waitFor();
  assert.equal(await page.getByLabel("Coach", { exact: true }).inputValue(), "Nora Lind");

  // The server creates the account, but the response is lost.
  await platform.control.fault({ method: "POST", path: "/company/coaches", drop: "response" });
  await email(page).fill("nora@example.com ");
  await saveIn(page).click();
  await page.getByRole("button", { name: "Cancel" }).waitFor({ state: "detached" });
  await page.getByText("9 coaches in your company").waitFor();
  await page
    .getByRole("button", { name: /Nora Lind/ })
    .getByText("Yoga, Strength")
    .waitFor();
  assert.equal((await createVisitor(platform).signIn("nora@example.com")).status, 200);
});

journey("editing a phone number keeps a free-text specialization", async ({ page, platform, openAs }) => {
  await openAs("daniel", "/company/coaches");
  await page.getByRole("button", { name: /Hannah Weiss/ }).click();
  await page.getByLabel("Phone").fill("+43 660 5550105");
  await platform.control.fault({ method: "PATCH", path: "/company/coaches/coach-hannah", status: 503 });
  await saveIn(page).click();
  await page.getByText("Refused by the test").waitFor();
  await platform.control.clearFaults();
  await saveIn(page).click();
  await page.getByRole("button", { name: "Cancel" }).waitFor({ state: "detached" });
  await page.getByText("Back to sports after a birth").waitFor();
  const daniel = createVisitor(platform);
  await daniel.signIn("daniel");
  const { data } = (await daniel.get("/company/coaches")).body;
  assert.equal(data.find(({ id }: { id: string }) => id === "coach-hannah").phone, "+43 660 5550105");
});

journey("an owner can remove a coach, but not themselves", async ({ page, platform, openAs }) => {
  await platform.control.fault({ path: "/company/coaches", status: 503 });
  await openAs("daniel", "/company/coaches");
  await page.getByText("Couldn't load the coaches.").waitFor();
  assert.equal(await page.getByText("No records").count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);

  await remove(page, "Daniel Roth");
  await page.getByText("The owner can't be removed from the company").waitFor();
  await page.getByRole("button", { name: "Cancel" }).click();
  await page.getByText("Remove coach?").waitFor({ state: "detached" });
  await remove(page, "Kwame Mensah");
  await page.getByText("7 coaches in your company").waitFor();
});

journey("a change to a coach shows on the clients' page at once", async ({ page, openAs }) => {
  const goTo = async (name: string) => {
    await page.getByRole("button", { name: "Open navigation" }).click();
    await page.getByRole("button", { name, exact: true }).last().click();
  };
  const bruno = page.getByRole("button", { name: /^Bruno Keita/ });
  const formerClients = async (count: number) => {
    await page.getByRole("button", { name: "Send offer" }).click();
    await page.getByText(new RegExp(`of ${count} former clients`)).waitFor();
    await page.getByRole("button", { name: "Cancel" }).click();
  };
  await openAs("daniel", "/company/clients");
  await bruno.getByText("Kwame Mensah").waitFor();
  await formerClients(4);

  await goTo("Coaches");
  await page.getByRole("button", { name: /Kwame Mensah/ }).click();
  await page.getByLabel("Coach", { exact: true }).fill("Kwame Boateng");
  await saveIn(page).click();
  await saveIn(page).waitFor({ state: "detached" });
  await goTo("Clients");
  await bruno.getByText("Kwame Boateng").waitFor();

  await goTo("Coaches");
  await remove(page, "Kwame Boateng");
  await page.getByText("7 coaches in your company").waitFor();
  await goTo("Clients");
  await bruno.getByText("Former client").waitFor();
  await formerClients(5);
});

journey("a list that holds only some of the coaches says so", async ({ page, platform, openAs }) => {
  const body = { data: [{ id: "coach-lu", name: "Lu" }], total: 250 };
  await platform.control.fault({ path: "/company/coaches", status: 200, body });
  await openAs("daniel", "/company/coaches");
  await page.getByText("250 coaches in your company").waitFor();
  await page.getByPlaceholder("Search coaches…").fill("Sara");
  await page.getByText("No results for your search.").waitFor();
  await page.getByText("This list shows and searches 1 of 250.").waitFor();
});
