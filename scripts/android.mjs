// Builds the app and starts it on a connected phone or emulator, or builds a release for an app store with `--bundle`.
// Needs an Android SDK and JDK 17. With `--update` it needs neither, and builds an update for installed releases.
import { X509Certificate } from "node:crypto";
import { cpSync, existsSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { isAbsolute, join, relative } from "node:path";
import { filesBelow, fingerprint } from "./lib/exported-app.mjs";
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

const {
  EXPO_PUBLIC_API_ORIGIN,
  KORVANE_KEY_STORE,
  KORVANE_UPDATES_CERTIFICATE,
  KORVANE_UPDATES_URL,
  KORVANE_VERSION_CODE,
} = process.env;

const SIGNING = [
  "KORVANE_KEY_STORE",
  "KORVANE_KEY_STORE_PASSWORD",
  "KORVANE_KEY_ALIAS",
  "KORVANE_KEY_PASSWORD",
];

const { version } = JSON.parse(readFileSync(join(ROOT, "app.json"), "utf8")).expo;
/** Kept for each version, since the stacks in error reports need it. */
const SOURCE_MAP = join(ROOT, "releases", version, "index.android.bundle.map");

const env = toolEnv({ EXPO_OFFLINE: "0", CI: "0" });

/** Phones refuse every update if the certificate is for something else, signed by somebody else, or has expired. */
function isForCodeSigning(file) {
  try {
    const certificate = new X509Certificate(readFileSync(file));
    if (new Date(certificate.validTo) < new Date()) return false;
    return certificate.verify(certificate.publicKey) && certificate.keyUsage.includes("1.3.6.1.5.5.7.3.3");
  } catch {
    return false;
  }
}

/** Fails early: otherwise these mistakes would show only after a long build, on phones, or in the shop. */
function checkSettings({ isRelease, isForShop, isUpdate }) {
  if (!EXPO_PUBLIC_API_ORIGIN)
    throw new Plain("Name the app's server in EXPO_PUBLIC_API_ORIGIN, for instance https://example.com.");
  const [start, explained] = isRelease
    ? [/^https:\/\/\w/, "https:// in a release"]
    : [/^https?:\/\/\w/, "http:// or https://"];
  for (const [name, address] of Object.entries({ EXPO_PUBLIC_API_ORIGIN, KORVANE_UPDATES_URL }))
    if (address && !start.test(address))
      throw new Plain(`${name} has to begin with ${explained}, and is "${address}".`);
  if (KORVANE_VERSION_CODE && !/^[1-9]\d*$/.test(KORVANE_VERSION_CODE))
    throw new Plain(`KORVANE_VERSION_CODE has to be a whole number, and is "${KORVANE_VERSION_CODE}".`);
  if (KORVANE_UPDATES_CERTIFICATE && !isForCodeSigning(KORVANE_UPDATES_CERTIFICATE))
    throw new Plain("KORVANE_UPDATES_CERTIFICATE has to name a valid certificate for code signing.");

  // Without any of them a release gets the debug key, which is enough for trying it out.
  const isSigned = isForShop || SIGNING.some((name) => process.env[name]);
  if (!isRelease || isUpdate || !isSigned) return;
  const needed = isForShop ? [...SIGNING, "KORVANE_VERSION_CODE"] : SIGNING;
  const missing = needed.filter((name) => !process.env[name]);
  if (missing.length > 0)
    throw new Plain(`This release also needs ${missing.join(", ")}: see "Releasing" in README.md.`);
  // Gradle would look for a relative path in a folder of its own.
  if (!isAbsolute(KORVANE_KEY_STORE) || !existsSync(KORVANE_KEY_STORE))
    throw new Plain(`KORVANE_KEY_STORE has to be the full path of a file, and is "${KORVANE_KEY_STORE}".`);
}

/** Lists the optional settings that a release or an update was built without. */
function reportOmitted({ isUpdate } = {}) {
  const given = {
    "signing key of its own: it is only for trying out": isUpdate || KORVANE_KEY_STORE,
    "push messages": existsSync(join(ROOT, "google-services.json")),
    "Google sign-in": process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID,
    "updates between releases": isUpdate || KORVANE_UPDATES_URL,
    "certificate for updates: whoever controls their server controls the app":
      isUpdate || !KORVANE_UPDATES_URL || KORVANE_UPDATES_CERTIFICATE,
  };
  const omitted = Object.keys(given).filter((name) => !given[name]);
  if (omitted.length > 0)
    console.log(["\nThis build has", ...omitted.map((name) => `- no ${name}`)].join("\n"));
}

/** Generates `android/` again if one of its sources has changed. */
async function makeProject() {
  const mark = join(PROJECT, ".made-from");
  const certificate = KORVANE_UPDATES_CERTIFICATE && readFileSync(KORVANE_UPDATES_CERTIFICATE, "utf8");
  const state = fingerprint(MADE_FROM, [EXPO_PUBLIC_API_ORIGIN, KORVANE_UPDATES_URL, certificate]);
  if (existsSync(mark) && readFileSync(mark, "utf8") === state) return;
  const prebuild = ["prebuild", "--platform", "android", "--clean", "--no-install"];
  const { code } = await run(bin("expo"), prebuild, { env: { ...env, CI: "1" } });
  if (code !== 0) throw new Plain("The Android project could not be made.");
  writeFileSync(mark, state);
}

/** Copies a release's source map out of `android/`, which is generated anew. */
const keepSourceMap = () =>
  cpSync(join(PROJECT, "app/build/generated/sourcemaps/react/release/index.android.bundle.map"), SOURCE_MAP);

/** The JSON that one of Expo's commands prints, without its warnings. */
async function jsonOf(command, ...options) {
  const { output } = await run(bin(command), options, { quiet: true });
  const [json] = output.match(/^\{.*/m) ?? [];
  if (!json) throw new Plain(`${command} ${options.join(" ")} has failed:\n${output}`);
  return JSON.parse(json);
}

/** Exports the app's JavaScript and assets for the server, with what it has to add to the update's manifest. */
async function makeUpdate() {
  const folder = join(ROOT, "releases", version, "update");
  if (existsSync(SOURCE_MAP))
    throw new Plain(`${version} has been built already: raise \`version\` in app.json for the update.`);
  await installPackages();
  await run("node", ["scripts/theme.mjs"]);
  const platform = ["--platform", "android"];
  const { runtimeVersion } = await jsonOf("expo-updates", "runtimeversion:resolve", ...platform);
  const extra = { expoClient: await jsonOf("expo", "config", "--type", "public", "--json") };
  const { code } = await run(bin("expo"), ["export", ...platform, "--source-maps", "--output-dir", folder]);
  if (code !== 0) throw new Plain("The update could not be built.");
  // It contains the source code, so it mustn't get to the server.
  for (const file of filesBelow(folder)) if (file.endsWith(".map")) renameSync(file, SOURCE_MAP);
  writeFileSync(join(folder, "manifest.json"), JSON.stringify({ runtimeVersion, extra }));
  console.log(`\nThe update is in ${relative(ROOT, folder)}, for the runtime version ${runtimeVersion}.`);
  reportOmitted({ isUpdate: true });
}

/** The major version of the Java that Gradle takes, or null. */
async function javaVersion() {
  const { JAVA_HOME } = process.env;
  const java = JAVA_HOME ? join(JAVA_HOME, "bin/java") : "java";
  const { output } = await run(java, ["-version"], { quiet: true }).catch(() => ({ output: "" }));
  return output.match(/version "(?:1\.)?(\d+)/)?.[1] ?? null;
}

main(async () => {
  const options = process.argv.slice(2);
  const isForShop = options.includes("--bundle");
  const isUpdate = options.includes("--update");
  const isRelease = isForShop || isUpdate || options.some((option) => /release$/i.test(option));
  checkSettings({ isRelease, isForShop, isUpdate });
  if (isUpdate) return makeUpdate();
  const sdk = process.env.ANDROID_HOME || process.env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk))
    throw new Plain("No Android SDK was found. Install one and name its folder in ANDROID_HOME.");
  const java = await javaVersion();
  if (!java) throw new Plain("No Java was found. Install JDK 17 and name its folder in JAVA_HOME.");
  await installPackages();
  // Colours edited since the last build.
  await run("node", ["scripts/theme.mjs"]);
  await makeProject();
  // Gradle doesn't notice changed texts, colours or server, and would reuse the last build's JavaScript bundle. React
  // Native's plugin and Android's own name different folders in here for it.
  rmSync(join(PROJECT, "app/build/generated/assets"), { recursive: true, force: true });

  // A release contains its JavaScript: with the dev server, the command wouldn't end.
  const withoutServer = isRelease ? ["--no-bundler"] : [];
  const { code } = isForShop
    ? await run("./gradlew", [":app:bundleRelease"], { env, cwd: PROJECT })
    : await run(bin("expo"), ["run:android", ...withoutServer, ...options], { env, asks: true });
  process.exitCode = code;
  if (code === 0 && isForShop) keepSourceMap();
  if (code === 0 && isRelease) reportOmitted();
  // Gradle may have found a JDK 17 by itself.
  if (code !== 0 && java !== "17")
    throw new Plain(`The build needs JDK 17; this is ${java}. Name it in JAVA_HOME.`);
});
