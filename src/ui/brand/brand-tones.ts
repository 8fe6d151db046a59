import type { LanguageCode } from "@/i18n/translate";

export type BrandTone = "brand" | "on-brand" | "mono";

/** The name's colour; the mark has the same one, except in tone "brand". */
export const brandToneClass = (tone: BrandTone): string =>
  tone === "on-brand" ? "text-on-brand" : "text-ink";

export const productName = (language: LanguageCode): string => (language === "ar" ? "كورفان" : "Korvane");
