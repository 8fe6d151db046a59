import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import type { ReactNode } from "react";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";

/** What every screen stands in: the app's language and look, and the place where sheets open. */
export const InApp = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <BottomSheetModalProvider>{children}</BottomSheetModalProvider>
    </ThemeProvider>
  </I18nProvider>
);
