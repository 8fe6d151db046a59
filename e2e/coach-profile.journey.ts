import assert from "node:assert/strict";
import type { CoachProfile } from "@/domain/records";
import { journey, type Visit } from "./app";
import { tryAgain } from "./on-page";
import { until } from "./until";

const PROFILE = "/coach/settings?settingsPage=profile";
const PNG =
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==";

const storedProfile = async ({ page, platform }: Visit): Promise<CoachProfile> =>
  (await (await page.request.get(`${platform.origin}/api/coaches/profile`)).json()).data;

journey("a coach changes the bio, adds a photo in between, clears the price and saves", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", PROFILE);
  await page.getByLabel("Bio").fill("Strong at every age.");
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Add photo" }).first().click();
  await (await chooser).setFiles({
    name: "me.png",
    mimeType: "image/png",
    buffer: Buffer.from(PNG, "base64"),
  });
  await page.getByText("Photos · 4/6").waitFor();
  assert.equal(await page.getByLabel("Bio").inputValue(), "Strong at every age.");

  await page.getByLabel("Price per session").fill("6.0.");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByText("Enter a number, such as 45").first().waitFor();
  assert.equal((await storedProfile(visit)).coachPricePerSession, 60);
  await page.getByLabel("Price per session").fill("");

  await page.getByRole("button", { name: "Preview" }).click();
  await page.getByText("Strong at every age.").last().waitFor();
  assert.equal(await page.getByText("€60 per session").count(), 0);
  await page.getByRole("button", { name: "Close" }).click();
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByText("Settings saved").waitFor();
  await page.getByText("Sign out").waitFor();
  const { coachBio, coachPricePerSession, coachLocation } = await storedProfile(visit);
  assert.deepEqual([coachBio, coachPricePerSession, coachLocation], ["Strong at every age.", null, "Vienna"]);
});

journey("a late response leaves the next page open, and a failed save the input", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", PROFILE);
  await platform.control.fault({ method: "PATCH", path: "/coaches/profile", status: 500 });
  await page.getByLabel("Location").fill("Graz");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByText("Refused by the test").waitFor();
  assert.equal(await page.getByLabel("Location").inputValue(), "Graz");
  // The notice covers the bar.
  await page.getByText("Refused by the test").waitFor({ state: "detached" });

  await platform.control.clearFaults();
  await platform.control.fault({ method: "PATCH", path: "/coaches/profile", delay: 2000 });
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByRole("button", { name: "Back" }).click();
  await page.getByText("Learn Korvane").click();
  await until(
    async () => (await storedProfile(visit)).coachLocation === "Graz",
    "The profile was never saved",
  );
  await page.getByText("Settings saved").waitFor();
  assert.match(page.url(), /settingsPage=learn/);
});

journey("a profile that can't be loaded shows an error and a retry", async ({ page, platform, openAs }) => {
  await platform.control.fault({ method: "GET", path: "/coaches/profile", status: 500 });
  await openAs("sara", PROFILE);
  await page.getByText("Could not load your profile").waitFor();
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByLabel("Bio").waitFor();
});
