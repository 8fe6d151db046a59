import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { DailyLogUpsert } from "@/domain/day/records";
import { journey, type Visit } from "./app";
import { until } from "./until";

const openSheet = async ({ page, open, signIn }: Visit, name: string, step: string) => {
  await open();
  await signIn(name);
  await page.getByTestId("sign-in-submit").waitFor({ state: "detached" });
  await open("/workbench/log-sheet?bare=1");
  await page.getByText(step, { exact: true }).click();
};

const logged = async ({ platform }: Visit) => {
  const requests = () => platform.control.requests({ method: "POST", path: "/daily-logs" });
  await until(async () => (await requests()).length > 0, "What was logged never arrived");
  return (await requests()).map(({ body }) => body as DailyLogUpsert);
};

/** How far down the first row of this name stands. */
const topOf = async (page: Page, name: string) =>
  (await page.getByRole("button", { name }).first().boundingBox())?.y ?? Number.NaN;

journey(
  "an activity is found by its name, logged with a typed duration, and listed first the next time",
  async (visit) => {
    const { page } = visit;
    await openSheet(visit, "mia", "activity");
    const search = page.getByPlaceholder("Aktivität suchen");
    await search.fill("schwimm");
    await page.getByRole("button", { name: "Schwimmen" }).click();
    await page.getByText(/^30/).waitFor();
    await page.keyboard.press("Escape");
    assert.equal(await search.inputValue(), "schwimm");
    await page.getByRole("button", { name: "Schwimmen" }).click();
    await page.getByText(/^30/).click();
    await page.getByLabel("Dauer", { exact: true }).fill("45");
    await page.getByText("Speichern", { exact: true }).click();
    await page.getByText(/^Schwimmen erfasst/).waitFor();
    await page.getByText("Speichern", { exact: true }).waitFor({ state: "detached" });
    const entries = await logged(visit);
    assert.deepEqual(
      entries.map(({ activityLog }) => [activityLog?.id, activityLog?.durationMin]),
      [["swim", 45]],
    );

    await page.getByText("activity", { exact: true }).click();
    await page.getByText("Letzte Aktivitäten").waitFor();
    // The sheet may still be opening.
    const isFirst = async () => (await topOf(page, "Schwimmen")) < (await topOf(page, "Krafttraining"));
    await until(isFirst, "What was done last doesn't stand first");
  },
  { language: "de" },
);

journey("a coached client who logs being sick is offered the coach's chat", async (visit) => {
  const { page } = visit;
  await openSheet(visit, "jonas", "coach");
  await page.getByText("feel", { exact: true }).click();
  await page.getByRole("radio", { name: "Tired" }).click();
  await page.getByRole("button", { name: "Sick" }).click();
  await page.getByText("Save", { exact: true }).click();
  await page.getByText("Feeling tired").waitFor();
  await page.getByText("Tell your coach").click();
  await page.getByText("onTellCoach").waitFor();
  await page.getByText("Tell your coach").waitFor({ state: "detached" });
  const entries = await logged(visit);
  assert.deepEqual(
    entries.map(({ moodScore, feelTags }) => [moodScore, feelTags]),
    [[2, ["sick"]]],
  );
});
