import { getAndroidId, nativeApplicationVersion, nativeBuildVersion } from "expo-application";
import Constants from "expo-constants";

/** The app's version, or undefined where the device doesn't tell. */
export const appVersion = (): string | undefined =>
  nativeApplicationVersion ?? Constants.expoConfig?.version ?? undefined;

/** The version of the running JavaScript: an update has its own. */
export const codeVersion = (): string | undefined => Constants.expoConfig?.version ?? appVersion();

export const appBuild = (): string | undefined => nativeBuildVersion ?? undefined;

/** Identifies the phone, to tell it from an older one whose data Android has copied. Null on other systems. */
export function phoneId(): string | null {
  try {
    return getAndroidId() || null;
  } catch {
    return null;
  }
}
