import { emitAppEvent, onAppEvent } from "@/platform/events";
import { API_ORIGIN } from "@/platform/server-origin";
import type en from "./en.json";

export type LanguageCode = "en" | "de" | "ar";

/** Every text has a key; a misspelt one fails the type check. */
export type TextKey = keyof typeof en;
export type Dictionary = Readonly<Record<string, string | readonly string[]>>;

// A file is read at its first use, so a start costs English and the chosen language only.
const FILES: Record<LanguageCode, () => Record<string, Dictionary[string]>> = {
  en: () => require("./en.json"),
  de: () => require("./de.json"),
  ar: () => require("./ar.json"),
};

const NAMING_THE_SERVER = ["mobile.openWeb", "mobile.useWebConsoleBody"];

let loaded: Partial<Record<LanguageCode, Dictionary>> = {};

/** The texts of a language, flat: one lookup finds each. */
export function dictionaryOf(language: LanguageCode): Dictionary {
  return loaded[language] ?? load(language);
}

function load(language: LanguageCode): Dictionary {
  const host = API_ORIGIN.replace(/^https?:\/\//, "");
  // Filled in place: a copy of 3,500 texts would be felt at the start.
  const texts = (FILES[language] ?? FILES.en)();
  for (const key of NAMING_THE_SERVER) texts[key] = String(texts[key]).replaceAll("{host}", host);
  loaded[language] = texts;
  return texts;
}

export const TEXTS_EDITED = "korvane:texts-edited";

// Fast refresh: without it, an edited text would evaluate nearly the whole app again, since so much depends on this file.
const { hot } = module as { hot?: { accept(callback: () => void): void } };
if (hot) {
  hot.accept(() => emitAppEvent(TEXTS_EDITED));
  // Importing modules keep the first instance of this one, so its cache has to be invalidated.
  onAppEvent(TEXTS_EDITED, () => {
    loaded = {};
  });
}
