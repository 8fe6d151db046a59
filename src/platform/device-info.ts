import { nativeApplicationVersion, nativeBuildVersion } from "expo-application";
import Constants from "expo-constants";
import { getLocales } from "expo-localization";

/** The app's version, or undefined where the device doesn't tell. */
export const appVersion = (): string | undefined =>
  nativeApplicationVersion ?? Constants.expoConfig?.version ?? undefined;

export const appBuild = (): string | undefined => nativeBuildVersion ?? undefined;

/** The language codes that the person prefers, first things first: "de" for German as spoken in Austria. */
export const preferredLanguages = (): string[] =>
  getLocales().flatMap(({ languageCode }) => (languageCode ? [languageCode] : []));

/** The name of the device's time zone ("Europe/Vienna"); empty when unknown. */
export function timeZoneName(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone ?? "";
  } catch {
    return "";
  }
}
