import { useFonts } from "expo-font";
import { Slot } from "expo-router";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { I18nProvider } from "@/i18n/provider";
import { FONT_FACES } from "@/shell/fonts";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";

// Stands in for the root layout's providers until that mounts them; then this file goes.
export default function WorkbenchLayout() {
  const [loaded] = useFonts(FONT_FACES);
  if (!loaded) return null;
  return (
    <SafeAreaProvider>
      <I18nProvider>
        <ThemeProvider>
          <Slot />
        </ThemeProvider>
      </I18nProvider>
    </SafeAreaProvider>
  );
}
