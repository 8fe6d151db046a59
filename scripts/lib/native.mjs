// The Android side, as far as a machine without an Android SDK gets: the bundle and the native project.
import { cpSync, existsSync, readdirSync, symlinkSync } from "node:fs";
import { join } from "node:path";
import { bin, ROOT, run, scratchFolder, toolEnv } from "./run.mjs";

export const androidBundle = {
  name: "Android export",
  run: () =>
    run(bin("expo"), ["export", "--platform", "android", "--output-dir", scratchFolder("android")], {
      quiet: true,
      env: toolEnv(),
    }),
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
