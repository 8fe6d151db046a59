import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { unwrap } from "@/domain/replies";
import { useCompanyBilling } from "@/hooks/staff/company";
import { DEFAULT_COMPANY_ACCENT, normalizeHexColor } from "@/ui/staff/company-colors";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

/** Gives the app the company's colour while its workspace is in front. */
export function CompanyThemeApplier() {
  const { setAccentOverride } = useAppTheme();
  const stored = unwrap(useCompanyBilling().data)?.accentColor;
  const accent = stored ? normalizeHexColor(stored, DEFAULT_COMPANY_ACCENT) : null;

  useFocusEffect(
    useCallback(() => {
      setAccentOverride(accent);
      return () => setAccentOverride(null);
    }, [accent, setAccentOverride]),
  );
  return null;
}
