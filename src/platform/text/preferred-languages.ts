import { getLocales } from "expo-localization";

/** The language codes that the person prefers, first things first: "de" for German as spoken in Austria. */
export const preferredLanguages = (): string[] =>
  getLocales().flatMap(({ languageCode }) => (languageCode ? [languageCode] : []));
