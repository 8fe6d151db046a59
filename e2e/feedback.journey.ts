import assert from "node:assert/strict";
import { journey } from "./app";

/** A picture of an empty page would be smaller. */
const LEAST_PICTURE = 20_000;

journey("a report contains a screenshot of the page behind it", async ({ page, platform, openAs }) => {
  await openAs("alex", "/superadmin/users");
  await page.getByText("emma@example.com").waitFor();
  await page.getByRole("button", { name: "Report a problem" }).click();
  await page.getByRole("button", { name: "Remove screenshot" }).waitFor();
  await page.getByRole("textbox", { name: "What happened?" }).fill("Emma is listed twice");
  await page.getByRole("button", { name: "Send report" }).click();
  await page.getByText("Thanks — report sent.").waitFor();

  const [sent] = await platform.control.requests({ method: "POST", path: "/feedback" });
  const { screenshotBase64, route } = Object(sent?.body);
  assert.equal(route, "/superadmin/users");
  // The platform's journal shortens long texts, and notes their length.
  const [, length] = /^data:image\/jpeg;base64,.*\((\d+) characters\)$/.exec(screenshotBase64) ?? [];
  assert.ok(Number(length) > LEAST_PICTURE, `The picture is "${screenshotBase64}"`);
});
