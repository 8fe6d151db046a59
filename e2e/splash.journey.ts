import assert from "node:assert/strict";
import { journey } from "./app";

const splash = { role: "progressbar", name: "Korvane" } as const;

journey(
  "the splash animation covers the first page while that loads",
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

journey("with reduced motion the splash ends with the loading of the page", async ({ page, open }) => {
  await open("/workbench/brand?bare=1&case=mark");
  await page.getByTestId("case mark").waitFor();
  await page.getByRole(splash.role, { name: splash.name }).waitFor({ state: "detached", timeout: 1000 });
});

journey("a database left half-created doesn't block the next start", async ({ page, open, openAs }) => {
  await open("/favicon.ico");
  // As if the app had been closed while it was creating its database.
  await page.evaluate(async () => {
    const root = await navigator.storage.getDirectory();
    const folder = await root.getDirectoryHandle("expo-sqlite", { create: true });
    await folder.getFileHandle("half", { create: true });
  });
  await openAs("jonas", "/day");
  await page.getByRole("tab", { name: "Train" }).waitFor();
});
