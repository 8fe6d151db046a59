// The Android side, as far as a machine without an Android SDK gets: the bundle and the native project.
import { cpSync, existsSync, symlinkSync } from "node:fs";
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
    return result;
  },
};
