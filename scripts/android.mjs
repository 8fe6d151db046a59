// Builds the app and starts it on a connected phone or emulator. Needs an Android SDK.
import { existsSync } from "node:fs";
import { bin, installPackages, main, Plain, run, toolEnv } from "./lib/run.mjs";

main(async () => {
  await installPackages();
  const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk))
    throw new Plain("No Android SDK was found. Install one and name its folder in ANDROID_HOME.");
  const env = toolEnv({ EXPO_OFFLINE: "0", CI: "0" });
  const { code } = await run(bin("expo"), ["run:android", ...process.argv.slice(2)], { env });
  process.exitCode = code;
});
