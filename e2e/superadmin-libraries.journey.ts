import assert from "node:assert/strict";
import { createVisitor } from "../dev-platform/visitor";
import { journey } from "./app";
import { loseResponse } from "./lost-response";
import { button, field, pullAside } from "./on-page";

journey(
  "an exercise beyond the first pages is found by its name in any language, and can be edited",
  async ({ page, platform, openAs }) => {
    const exercises = (await platform.control.records("exercises")) as unknown as {
      id: string;
      name: { en: string; ar: string };
    }[];
    const { id, name } = exercises.at(-1) ?? assert.fail("There are no exercises");
    // The third page of the library comes late.
    await platform.control.fault({ path: "/exercises", delay: 300 });
    await openAs("alex", "/superadmin/exercises");
    await page.getByText(`${exercises.length} items`).waitFor();
    await page.getByText(/This list shows and searches \d+ of/).waitFor();
    await page.getByPlaceholder("Search…").fill(name.ar);
    await button(page, new RegExp(`^${name.en}`)).click();
    await field(page, "Name (DE)").fill("Ganz neuer Name");
    await field(page, "Difficulty").fill("advanced");
    // The form doesn't wait until the whole library has been refetched.
    await platform.control.clearFaults();
    await platform.control.fault({ method: "GET", path: "/exercises", delay: 60_000 });
    await button(page, "Save").click();
    await button(page, "Cancel").waitFor({ state: "detached" });
    await button(page, new RegExp(`^${name.en}.+Advanced`)).waitFor();
    const corrected = (await platform.control.records("exercises")).find((one) => one.id === id);
    assert.deepEqual(corrected, {
      ...exercises.at(-1),
      difficulty: "advanced",
      name: { ...name, de: "Ganz neuer Name" },
    });
  },
);

journey(
  "a supplement is created once although the response was lost, and its brand can be cleared",
  async ({ page, platform, openAs }) => {
    await openAs("alex", "/superadmin/supplements");
    await button(page, "New Supplement").click();
    await field(page, "Name (EN)").fill("Moon dust");
    await field(page, "Brand").fill("Northlight");
    await loseResponse(page, "/supplements");
    await button(page, "Save").click();
    await button(page, "Cancel").waitFor({ state: "detached" });

    await button(page, /^Moon dust/).click();
    await field(page, "Brand").fill("");
    await button(page, "Save").click();
    await button(page, "Cancel").waitFor({ state: "detached" });
    const rows = (await platform.control.records("supplements")) as unknown as {
      name: { en: string };
      brand: string | null;
      category: string;
    }[];
    const made = rows.filter((one) => one.name.en === "Moon dust");
    assert.deepEqual(
      made.map(({ brand, category }) => ({ brand, category })),
      [{ brand: null, category: "general" }],
    );
  },
);

journey("an approved program is listed for all, a rejected one only for its owner", async (visit) => {
  const { page, platform, openAs } = visit;
  const isFoundBy = async (who: string) => {
    const visitor = createVisitor(platform);
    await visitor.signIn(who);
    const { data } = (await visitor.get("/programs")).body;
    return data.find((one: { id: string }) => one.id === "program-waiting");
  };
  assert.equal(await isFoundBy("tom"), undefined);
  await openAs("alex", "/superadmin/programs");
  await pullAside(page.getByText("No equipment"));
  await button(page, "Approve").click();
  await page.getByText("Program published").waitFor();
  await page.getByText("Nothing waiting for review.").waitFor();
  assert.equal((await isFoundBy("tom")).status, "published");

  await button(page, "Show all").click();
  await pullAside(page.getByText("No equipment"));
  await button(page, "Reject").click();
  await page.getByText("Program rejected").waitFor();
  assert.equal(await isFoundBy("tom"), undefined);
  assert.equal((await isFoundBy("mia")).status, "rejected");
});
