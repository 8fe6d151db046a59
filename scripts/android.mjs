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

const env = toolEnv({ EXPO_OFFLINE: "0", CI: "0" });

/** Generates `android/` again if one of its sources has changed. */
async function makeProject() {
  const mark = join(PROJECT, ".made-from");
  const state = fingerprint(MADE_FROM, process.env.EXPO_PUBLIC_API_ORIGIN ?? "");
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
  await installPackages();
  const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk))
    throw new Plain("No Android SDK was found. Install one and name its folder in ANDROID_HOME.");
  await makeProject();
  // Gradle doesn't notice changed texts, colours or server, and would reuse the last build's JavaScript bundle. React
  // Native's plugin and Android's own name different folders in here for it.
  rmSync(join(PROJECT, "app/build/generated/assets"), { recursive: true, force: true });

  const options = process.argv.slice(2);
  const { code } = options.includes("--bundle")
    ? await run("./gradlew", [":app:bundleRelease"], { env, cwd: PROJECT })
    : await run(bin("expo"), ["run:android", ...options], { env, asks: true });
  process.exitCode = code;
  const java = code === 0 ? "17" : await javaVersion();
  if (java !== "17")
    throw new Plain(
      `The build needs JDK 17; ${java ? `this is ${java}` : "none was found"}. Name it in JAVA_HOME.`,
    );
});
