import assert from "node:assert/strict";
import { journey } from "./app";
import { button, says } from "./on-page";
import { until } from "./until";

journey(
  "on a first start no feature is shown as locked, and planned foods show together with the day",
  async ({ page, platform, openAs }) => {
    const { control } = platform;
    await control.fault({ path: "/players/me/permissions", hold: true });
    const day = await control.fault({ path: "/daily-logs", hold: true });
    const ticks = await control.fault({ path: "/meal-plan-adherence", hold: true });
    await openAs("jonas", "/day");
    await button(page, "Log").waitFor();
    // The card that shows the planned foods isn't rendered yet.
    await until(
      async () => (await control.requests({ path: "/meal-plan-adherence" })).length > 0,
      "Nobody has asked which foods are eaten",
    );
    await control.clearFaults(day);
    await says(page, "— of 12 eaten");
    await control.clearFaults(ticks);
    await says(page, "4 of 12 eaten");
    await button(page, "Add to Lunch").waitFor();

    await button(page, "Log").click();
    await page.getByRole("menuitem", { name: "Log food", exact: true }).click();
    const search = page.getByPlaceholder("Search foods, brands…");
    await button(page, "Close").last().waitFor();
    for (const refusal of [/has not enabled/, /ask your coach/i])
      assert.equal(await page.getByText(refusal).count(), 0, String(refusal));
    await control.clearFaults();
    await search.waitFor();
  },
);

journey("on a first start planned meals show only once the next one is known", async (visit) => {
  const { page, platform, openAs } = visit;
  const day = await platform.control.fault({ path: "/daily-logs", hold: true });
  // The history of the week must not provide today's meals.
  await platform.control.fault({ path: "/daily-logs/history", status: 500 });
  await openAs("jonas", "/nutrition");
  await until(
    async () =>
      (await platform.control.requests({ path: "/plans/active" })).some(({ status }) => status === 200),
    "The plan never came",
  );
  await page.waitForTimeout(1000);
  assert.equal(await page.getByRole("checkbox").count(), 0);
  await platform.control.clearFaults(day);
  await page.getByRole("checkbox", { name: /^Chicken breast/ }).waitFor();
});
