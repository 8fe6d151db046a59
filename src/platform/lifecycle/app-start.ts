import { requireOptionalNativeModule } from "expo";

interface AppStart {
  restartProcess: () => boolean;
  setNightMode: (scheme: "light" | "dark" | "system") => void;
}

/** The app's own native module (`modules/app-start`). Only a build of this project has it. */
export const appStart = requireOptionalNativeModule<AppStart>("AppStart");
