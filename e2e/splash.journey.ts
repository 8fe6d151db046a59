import assert from "node:assert/strict";
import { journey } from "./app";

const splash = { role: "progressbar", name: "Korvane" } as const;

journey(
  "the start shows the mark being drawn while the first page loads beneath it",
  async ({ page, open }) => {
    await open("/workbench/brand?bare=1&case=mark");
    const cover = page.getByRole(splash.role, { name: splash.name });
    await cover.waitFor();
    await page.getByTestId("case mark").waitFor({ state: "attached" });
    assert.ok(await cover.isVisible());
    await cover.waitFor({ state: "detached", timeout: 6000 });
  },
  { browser: { reducedMotion: "no-preference" } },
);

journey("with less motion nobody waits for the mark", async ({ page, open }) => {
  await open("/workbench/brand?bare=1&case=mark");
  await page.getByTestId("case mark").waitFor();
  await page.getByRole(splash.role, { name: splash.name }).waitFor({ state: "detached", timeout: 1000 });
});
