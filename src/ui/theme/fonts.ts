// A phone finds a font by the name of its face, one for each weight.

export const ARABIC_FONT_BY_WEIGHT = {
  400: "NotoKufiArabic-Regular",
  500: "NotoKufiArabic-Medium",
  600: "NotoKufiArabic-SemiBold",
  700: "NotoKufiArabic-Bold",
  800: "NotoKufiArabic-ExtraBold",
} as const;

export const LATIN_FONT_BY_WEIGHT = {
  400: "Outfit-Regular",
  500: "Outfit-Medium",
  600: "Outfit-SemiBold",
} as const;

export const WORDMARK_FONT_BY_WEIGHT = {
  600: "Saira-SemiBold",
  700: "Saira-Bold",
} as const;
