import type { ReactNode } from "react";
import { I18nProvider } from "@/i18n/provider";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";

/** The providers around every screen: language, theme and the host for sheets. */
export const InApp = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <SheetHost>{children}</SheetHost>
    </ThemeProvider>
  </I18nProvider>
);
