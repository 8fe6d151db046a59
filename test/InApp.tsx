import type { ReactNode } from "react";
import { I18nProvider } from "@/i18n/provider";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";

/** What every screen stands in: the app's language and look, and the place where sheets open. */
export const InApp = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <SheetHost>{children}</SheetHost>
    </ThemeProvider>
  </I18nProvider>
);
