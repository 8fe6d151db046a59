import { nativeApplicationVersion, nativeBuildVersion } from "expo-application";
import Constants from "expo-constants";

/** The app's version, or undefined where the device doesn't tell. */
export const appVersion = (): string | undefined =>
  nativeApplicationVersion ?? Constants.expoConfig?.version ?? undefined;

export const appBuild = (): string | undefined => nativeBuildVersion ?? undefined;

/** The name of the device's time zone ("Europe/Vienna"); empty when unknown. */
export function timeZoneName(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone ?? "";
  } catch {
    return "";
  }
}
