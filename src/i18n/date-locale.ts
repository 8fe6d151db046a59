/** The locale in which dates and numbers are written: Arabic with Latin digits. */
export function dateLocaleFor(language: string): string {
  if (language === "ar") return "ar-u-nu-latn";
  return language === "de" ? "de-DE" : "en-US";
}
