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
import { currentLocale } from "@/i18n/locale";
import { createValueStore } from "@/platform/value-store";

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

const loaded = createValueStore(false);

/** Registers fonts. A file is fetched on `load`, or when its first letter is rendered. */
function addFaces(faces: Record<string, number>): FontFace[] {
  return Object.entries(faces).map(([name, file]) => {
    const face = new FontFace(name, `url(${Asset.fromModule(file).uri})`);
    document.fonts.add(face);
    return face;
  });
}

/** Arabic fonts are awaited only if the app is in Arabic. Otherwise they load with the first Arabic name. */
export async function loadFonts(): Promise<void> {
  const latin = addFaces(LATIN_FACES);
  const arabic = addFaces(ARABIC_FACES);
  const awaited = currentLocale() === "ar" ? [...latin, ...arabic] : latin;
  // If a font can't be loaded, the system's is used: better than a blank screen.
  await Promise.allSettled(awaited.map((face) => face.load()));
  loaded.set(true);
}

/** Whether texts can be drawn. */
export const useAppFonts = (): boolean => loaded.useValue();
