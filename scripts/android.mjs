// Builds the app and starts it on a connected phone or emulator, or builds a release for an app store with `--bundle`.
// Needs an Android SDK and JDK 17.
import { existsSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { fingerprint } from "./lib/exported-app.mjs";
import { bin, installPackages, main, Plain, ROOT, run, toolEnv } from "./lib/run.mjs";

const PROJECT = join(ROOT, "android");
const MADE_FROM = [
  "app.json",
  "package.json",
  "package-lock.json",
  "google-services.json",
  "assets/app",
  "plugins",
];

const FOR_A_SHOP = [
  "KORVANE_KEY_STORE",
  "KORVANE_KEY_STORE_PASSWORD",
  "KORVANE_KEY_ALIAS",
  "KORVANE_KEY_PASSWORD",
  "KORVANE_VERSION_CODE",
];

const env = toolEnv({ EXPO_OFFLINE: "0", CI: "0" });

/** Fails early: otherwise these mistakes would show only on phones, or when the shop rejects the bundle. */
function checkSettings({ isRelease, isForShop }) {
  const { EXPO_PUBLIC_API_ORIGIN, KORVANE_UPDATES_URL } = process.env;
  if (!EXPO_PUBLIC_API_ORIGIN)
    throw new Plain("Name the app's server in EXPO_PUBLIC_API_ORIGIN, for instance https://example.com.");
  for (const [name, address] of Object.entries({ EXPO_PUBLIC_API_ORIGIN, KORVANE_UPDATES_URL }))
    if (isRelease && address && !address.startsWith("https://"))
      throw new Plain(`A release reaches servers by https only, and ${name} is ${address}.`);
  const missing = FOR_A_SHOP.filter((name) => !process.env[name]);
  if (isForShop && missing.length > 0)
    throw new Plain(`A release for a shop also needs ${missing.join(", ")}: README.md, "Releasing".`);
}

/** Optional settings. */
function tellWhatIsLeftOut() {
  const given = {
    "push messages": existsSync(join(ROOT, "google-services.json")),
    "Google sign-in": process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID,
    "updates between releases": process.env.KORVANE_UPDATES_URL,
  };
  const leftOut = Object.keys(given).filter((name) => !given[name]);
  if (leftOut.length > 0) console.log(`\nThis release has no ${leftOut.join(", no ")}.`);
}

/** Generates `android/` again if one of its sources has changed. */
async function makeProject() {
  const mark = join(PROJECT, ".made-from");
  const state = fingerprint(MADE_FROM, [process.env.EXPO_PUBLIC_API_ORIGIN, process.env.KORVANE_UPDATES_URL]);
  if (existsSync(mark) && readFileSync(mark, "utf8") === state) return;
  const prebuild = ["prebuild", "--platform", "android", "--clean", "--no-install"];
  const { code } = await run(bin("expo"), prebuild, { env: { ...env, CI: "1" } });
  if (code !== 0) throw new Plain("The Android project could not be made.");
  writeFileSync(mark, state);
}

/** The major version of the Java that Gradle takes, or null. */
async function javaVersion() {
  const { JAVA_HOME } = process.env;
  const java = JAVA_HOME ? join(JAVA_HOME, "bin/java") : "java";
  const { output } = await run(java, ["-version"], { quiet: true }).catch(() => ({ output: "" }));
  return output.match(/version "(\d+)/)?.[1] ?? null;
}

main(async () => {
  const options = process.argv.slice(2);
  const isForShop = options.includes("--bundle");
  const isRelease = isForShop || options.some((option) => /release$/i.test(option));
  checkSettings({ isRelease, isForShop });
  await installPackages();
  const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk))
    throw new Plain("No Android SDK was found. Install one and name its folder in ANDROID_HOME.");
  await makeProject();
  // Gradle doesn't notice changed texts, colours or server, and would reuse the last build's JavaScript bundle. React
  // Native's plugin and Android's own name different folders in here for it.
  rmSync(join(PROJECT, "app/build/generated/assets"), { recursive: true, force: true });

  const { code } = isForShop
    ? await run("./gradlew", [":app:bundleRelease"], { env, cwd: PROJECT })
    : await run(bin("expo"), ["run:android", ...options], { env, asks: true });
  process.exitCode = code;
  if (code === 0 && isRelease) tellWhatIsLeftOut();
  const java = code === 0 ? "17" : await javaVersion();
  if (java !== "17")
    throw new Plain(
      `The build needs JDK 17; ${java ? `this is ${java}` : "none was found"}. Name it in JAVA_HOME.`,
    );
});
