import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { button, tryAgain } from "./on-page";

const settings = (name: string) => `/company/settings?settingsPage=${name}`;
const accentOf = (page: Page) =>
  page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue("--t-brand").trim());
const wears = (page: Page, accent: string) =>
  page.waitForFunction(
    (wanted) => getComputedStyle(document.documentElement).getPropertyValue("--t-brand").trim() === wanted,
    accent,
  );

async function openHome(page: Page) {
  await page.getByRole("button", { name: /back/i }).first().click();
  await goHome(page);
}

async function goHome(page: Page) {
  await button(page, "Open navigation").click();
  await page.getByRole("dialog").getByRole("button", { name: "Dashboard", exact: true }).click();
}

const PICTURE = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==",
  "base64",
);

journey("a company's new name and logo apply once they are saved", async ({ page, platform, openAs }) => {
  await openAs("daniel", settings("about"));
  await button(page, "Edit").click();
  const name = page.getByLabel("Company", { exact: true });
  await name.fill("  ");
  assert.ok(await button(page, "Save").isDisabled());
  await name.fill("Northlight Vienna ");
  await page.getByLabel("Phone").fill("");
  const chosen = page.waitForEvent("filechooser");
  await button(page, "Upload logo").click();
  await (await chosen).setFiles({ name: "logo.png", mimeType: "image/png", buffer: PICTURE });
  await button(page, "Clear logo").waitFor();
  const logo = await page.getByLabel("Logo URL").inputValue();
  assert.match(logo, /^\/media\//);

  await platform.control.fault({ method: "PUT", path: "/companies/*", status: 503 });
  await button(page, "Save").click();
  await page.getByText("Refused by the test").waitFor();
  assert.equal(await name.inputValue(), "Northlight Vienna ");
  assert.equal((await platform.control.records("companies"))[0]?.id, "company-northlight");
  await platform.control.clearFaults();
  await button(page, "Save").click();
  await page.getByText("Saved", { exact: true }).waitFor();
  await page.getByText("Logo on file — tap Edit to change it.").waitFor();
  const sent = await platform.control.requests({ method: "PUT", path: "/companies/*" });
  assert.deepEqual(sent.at(-1)?.body, { name: "Northlight Vienna", phone: null, logoUrl: logo });
  await openHome(page);
  await page.getByRole("heading", { name: "Northlight Vienna" }).waitFor();
});

journey(
  "a colour is previewed at a tap, and stays only if it is saved",
  async ({ page, openAs, platform }) => {
    await openAs("daniel", settings("theme"));
    const field = page
      .getByLabel("Primary accent")
      .getByRole("textbox")
      .or(page.getByRole("textbox"))
      .first();
    await field.waitFor();
    const before = await accentOf(page);
    const choose = (color: string) => page.getByRole("radio", { name: color }).first().click();
    await choose("#d6006c");
    await wears(page, "214 0 108");
    await button(page, "Back").click();
    await button(page, "Discard").click();
    await goHome(page);
    await wears(page, before);

    await page.goto(platform.origin + settings("theme"));
    await field.fill("#0088B");
    assert.ok(await button(page, "Save").isDisabled());
    await field.fill(" #0088B0 ");
    await button(page, "Save").click();
    await page.getByText("Theme saved").waitFor();
    assert.equal(await field.inputValue(), "#0088b0");
    await openHome(page);
    await wears(page, "0 136 176");
    await page.reload();
    await wears(page, "0 136 176");
  },
);

journey("an owner can notify a member, but no former one", async ({ page, platform, openAs }) => {
  await openAs("daniel", settings("clients"));
  await page.getByText("Clara Nyström").waitFor();
  assert.equal(await page.getByText("Greta Olsen").count(), 0);
  await page.getByText("Clara Nyström").click();
  await page.getByText("A note from Northlight Training about your membership.").waitFor();
  // Touches beside a sheet that is still opening are ignored: `click` waits until the field stands still.
  await page.getByLabel("Title").click();
  await page.getByLabel("Title").fill(" See you on Saturday ");
  // A touch beside the sheet doesn't discard what was typed.
  await page.mouse.click(200, 4);
  await button(page, "Keep editing").click();
  await button(page, "Keep editing").waitFor({ state: "detached" });
  await platform.control.fault({ path: "/company/clients/*/notify", status: 503 });
  await button(page, "Send notification").click();
  await page.getByText("Refused by the test").waitFor();
  await platform.control.clearFaults();
  await button(page, "Send notification").click();
  await page.getByText("Sent", { exact: true }).waitFor();
  const clara = createVisitor(platform);
  await clara.signIn("clara@example.com");
  assert.equal((await clara.get("/notifications")).body[0].title, "See you on Saturday");
});

journey("a failed sync isn't reported as up to date", async ({ page, platform, openAs }) => {
  await openAs("daniel", settings("sync"));
  await page.getByText("Not synced this session").waitFor();
  await platform.control.fault({ path: "/company/billing", status: 500, body: {} });
  await button(page, "Sync now").click();
  await page.getByText("Sync failed. Try again.").waitFor();
  assert.equal(await page.getByText("Up to date").count(), 0);
  await platform.control.clearFaults();
  await button(page, "Sync now").click();
  await page.getByText("Up to date").waitFor();
});

journey(
  "deleting a company leaves none of its data on the owner's phone",
  async ({ page, platform, openAs, signIn }) => {
    await openAs("daniel", "/company/clients");
    await page.getByText("Jonas Keller").waitFor();
    await page.goto(platform.origin + settings("about"));
    await button(page, "Delete company").click();
    await button(page, "I understand — continue").click();
    const typed = page.getByLabel("Company name");
    await typed.fill("northlight training");
    await page.getByText("Name does not match").waitFor();
    await typed.fill("Northlight Training ");
    await platform.control.fault({ method: "DELETE", path: "/companies/*", status: 503 });
    await button(page, "Delete forever").click();
    await page.getByText("Refused by the test").waitFor();
    await platform.control.clearFaults();
    await button(page, "Delete forever").click();

    await page.getByTestId("sign-in").waitFor();
    assert.equal(await page.getByText(/session has ended/).count(), 0);
    await page.waitForTimeout(1500);
    const kept = await page.evaluate(async () => {
      const databases = (await indexedDB.databases()).map(({ name = "" }) => name);
      const texts = await Promise.all(
        databases.map(
          (name) =>
            new Promise<string>((resolve) => {
              const opening = indexedDB.open(name);
              opening.onerror = () => resolve("");
              opening.onsuccess = () => {
                const stores = [...opening.result.objectStoreNames];
                if (stores.length === 0) return resolve("");
                const reading = opening.result.transaction(stores);
                const found: unknown[] = [];
                for (const store of stores) {
                  const all = reading.objectStore(store).getAll();
                  all.onsuccess = () => found.push(all.result);
                }
                reading.oncomplete = () => resolve(JSON.stringify(found));
              };
            }),
        ),
      );
      return JSON.stringify(localStorage) + texts.join();
    });
    assert.doesNotMatch(kept, /Jonas|Northlight|user-daniel/);
    await page.reload();
    await page.getByTestId("sign-in").waitFor();
    await signIn("daniel");
    await page.getByTestId("sign-in-submit").waitFor();
    assert.equal((await createVisitor(platform).signIn("sara")).status, 401);
  },
);

const PAGES = {
  about: ["Could not load company details", "Company ID"],
  theme: ["Could not load company details", "Primary accent"],
  clients: ["Could not load clients", "Clara Nyström"],
} as const;

for (const [name, [failure, content]] of Object.entries(PAGES))
  journey(`the company's page "${name}" shows an error when it can't be loaded`, async (visit) => {
    const { page, platform, openAs } = visit;
    await platform.control.fault({ path: "/company/billing", status: 500, body: {} });
    await openAs("daniel", settings(name));
    await page.getByText(failure).waitFor();
    assert.equal(await page.getByText(content, { exact: true }).count(), 0);
    await platform.control.clearFaults();
    await tryAgain(page);
    await page.getByText(content, { exact: true }).first().waitFor();
  });
