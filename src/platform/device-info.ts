import { getAndroidId, nativeApplicationVersion, nativeBuildVersion } from "expo-application";
import Constants from "expo-constants";

/** The app's version, or undefined where the device doesn't tell. */
export const appVersion = (): string | undefined =>
  nativeApplicationVersion ?? Constants.expoConfig?.version ?? undefined;

export const appBuild = (): string | undefined => nativeBuildVersion ?? undefined;

/** What tells this phone from the one before it, from which Android has copied the data. A browser has nothing. */
export function phoneId(): string | null {
  try {
    return getAndroidId() || null;
  } catch {
    return null;
  }
}
