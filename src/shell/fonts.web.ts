import NotoKufiArabicRegular from "@expo-google-fonts/noto-kufi-arabic/400Regular/NotoKufiArabic_400Regular.ttf";
import NotoKufiArabicMedium from "@expo-google-fonts/noto-kufi-arabic/500Medium/NotoKufiArabic_500Medium.ttf";
import NotoKufiArabicSemiBold from "@expo-google-fonts/noto-kufi-arabic/600SemiBold/NotoKufiArabic_600SemiBold.ttf";
import NotoKufiArabicBold from "@expo-google-fonts/noto-kufi-arabic/700Bold/NotoKufiArabic_700Bold.ttf";
import NotoKufiArabicExtraBold from "@expo-google-fonts/noto-kufi-arabic/800ExtraBold/NotoKufiArabic_800ExtraBold.ttf";
import OutfitRegular from "@expo-google-fonts/outfit/400Regular/Outfit_400Regular.ttf";
import OutfitMedium from "@expo-google-fonts/outfit/500Medium/Outfit_500Medium.ttf";
import OutfitSemiBold from "@expo-google-fonts/outfit/600SemiBold/Outfit_600SemiBold.ttf";
import SairaSemiBold from "@expo-google-fonts/saira/600SemiBold/Saira_600SemiBold.ttf";
import SairaBold from "@expo-google-fonts/saira/700Bold/Saira_700Bold.ttf";
import { Asset } from "expo-asset";
import { useFonts } from "expo-font";
import { useEffect, useState } from "react";
import { currentLocale } from "@/i18n/locale";

const LATIN_FACES = {
  "Outfit-Regular": OutfitRegular,
  "Outfit-Medium": OutfitMedium,
  "Outfit-SemiBold": OutfitSemiBold,
  "Saira-SemiBold": SairaSemiBold,
  "Saira-Bold": SairaBold,
};

const ARABIC_FACES = {
  "NotoKufiArabic-Regular": NotoKufiArabicRegular,
  "NotoKufiArabic-Medium": NotoKufiArabicMedium,
  "NotoKufiArabic-SemiBold": NotoKufiArabicSemiBold,
  "NotoKufiArabic-Bold": NotoKufiArabicBold,
  "NotoKufiArabic-ExtraBold": NotoKufiArabicExtraBold,
};

// The browser fetches one of them when its first letter is drawn. `loadAsync` would write them into the page's style
// sheet, and all faces in there would be fetched anew: without a connection none would be left.
function offerArabicFaces(): void {
  for (const [name, file] of Object.entries(ARABIC_FACES))
    document.fonts.add(new FontFace(name, `url(${Asset.fromModule(file).uri})`));
}

/** Whether texts can be drawn. Who reads Arabic waits for its faces, others get them for the odd Arabic name. */
export function useAppFonts(): boolean {
  const [isArabic] = useState(() => currentLocale() === "ar");
  const [loaded, failure] = useFonts(isArabic ? { ...LATIN_FACES, ...ARABIC_FACES } : LATIN_FACES);
  useEffect(() => {
    if (!isArabic) offerArabicFaces();
  }, [isArabic]);
  // A face that can't be loaded leaves the system's font, which beats a blank screen.
  return loaded || failure !== null;
}
