import assert from "node:assert/strict";
import { journey } from "./app";

journey("built-in pictures need no request, and a missing picture leaves its place empty", async (visit) => {
  const { page, platform, open } = visit;
  await open("/workbench/images?bare=1");
  const built = page.getByTestId("case built in");
  await built.locator("svg").first().waitFor();
  await page
    .getByTestId("case server")
    .locator("img")
    .evaluate((img: HTMLImageElement) => img.decode());
  await page.getByTestId("case gone").locator("img").waitFor({ state: "detached" });

  const asked = (await platform.control.requests()).map(({ path }) => path);
  assert.ok(asked.includes("/pictures/red.png"));
  assert.ok(asked.includes("/pictures/gone.png"));
  const builtIn = /^\/(cardIcons|musculature|onboarding|exercises\/filter)\//;
  assert.deepEqual(
    asked.filter((path) => builtIn.test(path)),
    [],
  );
});

journey("while a picture loads, the previous person's isn't shown", async ({ page, open }) => {
  await open("/workbench/images?bare=1&case=changing");
  const pictures = page.getByTestId("case changing").locator("img");
  await pictures.evaluate((img: HTMLImageElement) => img.decode());
  await page.getByText("Next").click();
  await page.getByText("/pictures/slow.png").waitFor();
  const shown = await pictures.evaluateAll((all) => all.map((img) => (img as HTMLImageElement).src));
  assert.deepEqual(
    shown.filter((address) => address.includes("red.png")),
    [],
  );
});
