// What every walk begins with: a simulated phone with the installed app, and a platform of its own.
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { test } from "node:test";
import { DEMO_PASSWORD } from "../../dev-platform/demo/accounts.ts";
import { startPlatform } from "../../dev-platform/server.ts";
import { Phone } from "./phone.mjs";

const MINUTE = 60_000;
const RECORDS = join(import.meta.dirname, "../../out");

/**
 * An end-to-end test of the installed app on the simulated phone. It also fails if the app asks for something that its
 * Android side doesn't have, even if the app handles the error. A failed walk leaves its log, and the texts on the
 * screen, in `out/`.
 * @param {string} title
 * @param {(visit: {
 *   phone: Phone,
 *   platform: import("../../dev-platform/server").RunningPlatform,
 *   signIn: (name: string) => Promise<void>,
 * }) => Promise<void>} steps
 */
export function walk(title, steps) {
  test(title, { timeout: 4 * MINUTE }, async () => {
    const folder = mkdtempSync(join(tmpdir(), "korvane-phone-"));
    const platform = await startPlatform({ quiet: true });
    const phone = new Phone({ folder, bundle: process.env.KORVANE_ANDROID, server: platform.origin });
    try {
      await steps({ phone, platform, signIn: (name) => signIn(phone, name) });
      phone.failOnFaults();
    } catch (error) {
      mkdirSync(RECORDS, { recursive: true });
      const record = join(RECORDS, `${title.replace(/\W+/g, "-")}.txt`);
      writeFileSync(record, phone.describe());
      error.message += `\nWhat happened, and the screen: ${record}`;
      throw error;
    } finally {
      phone.kill();
      await platform.close();
      rmSync(folder, { recursive: true, force: true });
    }
  });
}

export async function signIn(phone, name) {
  await phone.tap("sign-in");
  await phone.tap("sign-in-with-email");
  await phone.type("sign-in-name", name);
  await phone.type("sign-in-password", DEMO_PASSWORD);
  await phone.tap("sign-in-submit");
  await phone.sees("Log");
  if (phone.has("Not now")) await phone.tap("Not now");
}
