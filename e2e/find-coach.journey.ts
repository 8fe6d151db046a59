import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { Person } from "../dev-platform/people";
import { journey } from "./app";
import { loseResponse } from "./lost-response";
import { tryAgain } from "./on-page";

const openFinder = async (page: Page) => {
  await page.getByRole("button", { name: "Find a coach" }).click();
  await page.getByRole("tab", { name: "Discover" }).waitFor();
};

const coachOnTop = (page: Page, name: string) => page.getByRole("heading", { name, exact: true }).waitFor();

/** Moves the upper card aside, as a finger does. */
async function drag(page: Page, distance: number) {
  await page.mouse.move(206, 400);
  await page.mouse.down();
  for (let step = 1; step <= 10; step += 1) await page.mouse.move(206 + (distance * step) / 10, 400);
  await page.mouse.up();
}

journey("a client can't request a second coach until the first one has answered", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/more?view=settings");
  await openFinder(page);

  await coachOnTop(page, "Sara Lindt");
  await drag(page, 60);
  await coachOnTop(page, "Sara Lindt");
  await drag(page, -200);
  await coachOnTop(page, "أميرة الشمري");
  await drag(page, 200);
  await page.getByRole("tab", { name: "Liked · 1" }).waitFor();
  await coachOnTop(page, "Maximilian-Alexander von Hohenstein-Wittelsbach");
  await page.getByRole("button", { name: "Skip" }).click();
  await coachOnTop(page, "Lu Wen");
  await page.getByRole("button", { name: "Like", exact: true }).click();

  await page.getByRole("tab", { name: "Liked · 2" }).click();
  await page.getByRole("button", { name: /أميرة/ }).click();
  await page.getByText("ACE-CPT").waitFor();
  await loseResponse(page, "/coaches/coach-amira/request");
  await page.getByRole("button", { name: "Request & chat" }).click();
  await page.getByText("Connection request sent!").waitFor();
  await page.getByRole("tab", { name: "Discover" }).waitFor({ state: "detached" });
  const mia = async () =>
    (await platform.control.records("people")).find(({ id }) => id === "user-mia") as Person;
  assert.equal((await mia()).requestedCoachId, "coach-amira");

  // The skipped ones are still out of the deck, as nobody has closed the finder by hand.
  await openFinder(page);
  await page.getByRole("tab", { name: "Discover" }).click();
  await coachOnTop(page, "Elena Petrova");
  await page.getByRole("button", { name: "Details" }).click();
  await page.getByText("Pending").waitFor();
  assert.ok(await page.getByRole("button", { name: "Request & chat" }).isDisabled());
  // The back key returns to the coaches first.
  await page.keyboard.press("Escape");
  await coachOnTop(page, "Elena Petrova");
  await page.getByRole("tab", { name: "Discover" }).waitFor();
  await page.keyboard.press("Escape");

  // Declined: the next one can be asked at once.
  const asked = await mia();
  const people = (row: Person) => platform.control.putRecord({ table: "people", row });
  await people({ ...asked, requestedCoachId: null });
  await openFinder(page);
  await coachOnTop(page, "Sara Lindt");
  await page.getByRole("button", { name: "Details" }).click();
  await page.getByRole("button", { name: "Request & chat" }).and(page.locator(":enabled")).waitFor();
  await page.getByRole("button", { name: "Close" }).last().click();
  await people(asked);

  // Accepted: there is nothing to look for any more.
  await people({ ...asked, coachId: "coach-amira", requestedCoachId: null });
  await page.reload();
  await page.getByRole("button", { name: "Find a coach" }).waitFor({ state: "detached" });
});

journey("a client in device-only mode has to move the data before requesting a coach", async (visit) => {
  const { page, platform, openAs } = visit;
  const mia = async () =>
    (await platform.control.records("people")).find(({ id }) => id === "user-mia") as Person;
  await platform.control.putRecord({
    table: "people",
    row: { ...(await mia()), dataStorageMode: "local" } as Person,
  });
  await openAs("mia", "/more?view=settings");
  await openFinder(page);
  await page.getByRole("button", { name: "Details" }).click();
  await page.getByRole("button", { name: "Request & chat" }).click();
  await page.getByText("Your coach needs your data").waitFor();
  await page.getByRole("button", { name: "Cancel" }).click();
  await page.getByRole("button", { name: "Request & chat" }).click();
  await page.getByRole("button", { name: "Move everything and connect" }).click();
  await page.getByText("Connection request sent!").waitFor();
  const { dataStorageMode, requestedCoachId } = await mia();
  assert.deepEqual([dataStorageMode, requestedCoachId], ["server", "user-sara"]);
});

journey("while the server is down, the finder shows errors and rolls back a like", async (visit) => {
  const { page, platform, openAs } = visit;
  const down = async () => {
    for (const path of ["/coaches", "/coaches/*"]) await platform.control.fault({ path, status: 503 });
  };
  await down();
  await openAs("mia", "/more?view=settings");
  await openFinder(page);
  await page.getByText("Couldn't load the coaches.").waitFor();
  await platform.control.clearFaults();
  await tryAgain(page);
  await coachOnTop(page, "Sara Lindt");

  await down();
  await page.getByRole("button", { name: "Like", exact: true }).click();
  await page.getByText("Refused by the test").waitFor();
  await coachOnTop(page, "Sara Lindt");
  await page.getByRole("tab", { name: "Liked", exact: true }).waitFor();
  await page.getByRole("button", { name: "Details" }).click();
  await page.getByRole("button", { name: "Request & chat" }).click();
  await page.getByText("Failed to send request. Try again.").waitFor();
  await platform.control.clearFaults();
  await page.getByRole("button", { name: "Request & chat" }).click();
  await page.getByText("Connection request sent!").waitFor();
});
