// The Android side, as far as a machine without an Android SDK gets: the bundle and the native project.
import {
  cpSync,
  existsSync,
  readdirSync,
  readFileSync,
  renameSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { createRequire } from "node:module";
import { join } from "node:path";
import { readNativeSide } from "../../test/phone/native-side.mjs";
import { exportedApp } from "./exported-app.mjs";
import { bin, ROOT, run, scratchFolder, toolEnv } from "./run.mjs";

/** Hermes reads what Metro has written; the phone in test/phone/ runs it, and has what the native side offers. */
async function finishBundle(folder) {
  const require = createRequire(import.meta.url);
  const { buildHermesBundleAsync } = require("@expo/metro-config/build/serializer/exportHermes");
  const scripts = join(folder, "_expo/static/js/android");
  const script = join(
    scripts,
    readdirSync(scripts).find((name) => name.endsWith(".js")),
  );
  await buildHermesBundleAsync({ projectRoot: ROOT, code: readFileSync(script, "utf8"), filename: script });
  renameSync(script, join(folder, "app.js"));
  renameSync(`${script}.map`, join(folder, "app.js.map"));
  writeFileSync(join(folder, "native-side.json"), JSON.stringify(readNativeSide()));
}

/** The folder with the app's script as a release has it, though neither shortened nor turned into bytecode. */
export const androidBundle = () =>
  exportedApp("android", {
    options: ["--no-bytecode", "--no-minify", "--source-maps"],
    also: ["test/phone/native-side.mjs"],
    finish: finishBundle,
  });

export const androidExport = {
  name: "Android export",
  run: async () => ({ code: 0, output: await androidBundle() }),
};

const NEEDED = [
  "app.json",
  "package.json",
  "package-lock.json",
  "babel.config.js",
  "metro.config.js",
  "tsconfig.json",
  "assets",
  "modules",
  "plugins",
  "src",
];

/** A module without its native half is left out of the app in silence. */
async function ownModulesAreLinked(folder) {
  const question = ["resolve", "--platform", "android", "--json"];
  const { code, output } = await run(bin("expo-modules-autolinking"), question, { cwd: folder, quiet: true });
  const missing = readdirSync(join(folder, "modules")).filter((name) => !output.includes(`"${name}"`));
  return missing.length === 0 ? { code, output } : { code: 1, output: `Not linked: ${missing.join(", ")}` };
}

/** Generated beside the project, not in it, so that runs side by side don't meet. */
export const nativeProject = {
  name: "native project",
  run: async () => {
    const folder = scratchFolder("native");
    for (const name of NEEDED)
      if (existsSync(join(ROOT, name))) cpSync(join(ROOT, name), join(folder, name), { recursive: true });
    symlinkSync(join(ROOT, "node_modules"), join(folder, "node_modules"));
    const result = await run(bin("expo"), ["prebuild", "--platform", "android", "--no-install"], {
      cwd: folder,
      quiet: true,
      env: toolEnv(),
    });
    const manifest = join(folder, "android/app/src/main/AndroidManifest.xml");
    if (result.code === 0 && !existsSync(manifest))
      return { code: 1, output: `${result.output}\nNo Android manifest was made.` };
    return result.code === 0 ? ownModulesAreLinked(folder) : result;
  },
};
