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

/** The ten faces by the names that the type styles use. */
export const FONT_FACES = {
  "NotoKufiArabic-Regular": NotoKufiArabicRegular,
  "NotoKufiArabic-Medium": NotoKufiArabicMedium,
  "NotoKufiArabic-SemiBold": NotoKufiArabicSemiBold,
  "NotoKufiArabic-Bold": NotoKufiArabicBold,
  "NotoKufiArabic-ExtraBold": NotoKufiArabicExtraBold,
  "Outfit-Regular": OutfitRegular,
  "Outfit-Medium": OutfitMedium,
  "Outfit-SemiBold": OutfitSemiBold,
  "Saira-SemiBold": SairaSemiBold,
  "Saira-Bold": SairaBold,
};
