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

journey("without files, as in some private windows, the app opens and logs", async ({ page, openAs }) => {
  // The database's worker opens them, and init scripts don't run there.
  await page.route("**/worker-*.js", async (route) => {
    const response = await route.fetch();
    const refusal = "navigator.storage.getDirectory = () => Promise.reject(new Error('refused'));";
    await route.fulfill({ response, body: `${refusal}${await response.text()}` });
  });
  await openAs("jonas", "/workbench/dialog-host?bare=1");
  await page.getByRole("button", { name: "logCount" }).press("Enter");
  await page.getByRole("button", { name: "Add Water" }).click();
  await page.getByText("Drink logged").waitFor();
  await page.goto(new URL("/day", page.url()).href);
  await page.getByRole("tab", { name: "Train" }).waitFor();
});
