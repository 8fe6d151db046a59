import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { View } from "react-native";
import { filterFields } from "@/domain/filter-fields";
import type { Company } from "@/domain/staff/records";
import { usePageForm } from "@/hooks/record-form";
import { useUpdateCompanyProfile } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { AdminButton } from "@/ui/staff/AdminButton";
import {
  DEFAULT_COMPANY_ACCENT,
  DEFAULT_COMPANY_ACCENT_2,
  isHexColor,
  normalizeHexColor,
} from "@/ui/staff/company-colors";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { readableInkOn, readableTextColor } from "@/ui/theme/color-math";
import { useAppTheme, useIsDark } from "@/ui/theme/ThemeProvider";
import { ColorField } from "./ColorField";
import { CompanyRecord, type StoredCompany } from "./CompanyRecord";
import { useTemporaryValue } from "./use-temporary-value";

const DEFAULTS = { accentColor: DEFAULT_COMPANY_ACCENT, accent2Color: DEFAULT_COMPANY_ACCENT_2 };

/** The stored colours, with the app's own in place of invalid ones. */
const colorsOf = ({ accentColor, accent2Color }: Company) => ({
  accentColor: normalizeHexColor(accentColor, DEFAULTS.accentColor),
  accent2Color: normalizeHexColor(accent2Color, DEFAULTS.accent2Color),
});

/** Previews the colour in the whole app while the page is in front. */
function useAccentPreview(color: string) {
  const { setAccentPreview } = useAppTheme();
  useFocusEffect(
    useCallback(() => {
      setAccentPreview(color);
      return () => setAccentPreview(null);
    }, [color, setAccentPreview]),
  );
}

interface PreviewChipProps {
  label: string;
  backgroundColor: string;
  color: string;
}

const PreviewChip = ({ label, backgroundColor, color }: PreviewChipProps) => (
  <View className="min-h-32 justify-center rounded-full px-14" style={{ backgroundColor }}>
    <Text tone="inherit" className="font-bold text-12" style={{ color }}>
      {label}
    </Text>
  </View>
);

/** The alpha of a surface that is only tinted. */
const SOFT = "1f";

function BrandColors({ company }: { company: StoredCompany }) {
  const { t } = useI18n();
  const { fields, change, changes, isChanged, saved, failed } = usePageForm(
    "colors",
    colorsOf(company),
    DEFAULTS,
  );
  const shown = colorsOf(fields);
  const primary = shown.accentColor.toLowerCase();
  const isDark = useIsDark();
  useAccentPreview(primary);
  const [hasSaved, tellSaved] = useTemporaryValue<true>();
  const { mutate, isPending } = useUpdateCompanyProfile({ tellFailure: true, onError: failed });
  useUnsaved(isChanged, isPending);

  const save = () => {
    const onSuccess = () => {
      saved(changes);
      tellSaved(true);
    };
    if (!isChanged) return onSuccess();
    const colors: typeof fields = { accentColor: primary, accent2Color: shown.accent2Color.toLowerCase() };
    mutate({ id: company.id, ...filterFields(colors, (color) => color in changes) }, { onSuccess });
  };

  return (
    <Panel title={t("company.settings.theme.colorsHeading")} className="gap-18">
      <ColorField
        label={t("company.settings.theme.accent")}
        value={fields.accentColor}
        onChange={(accentColor) => change({ accentColor })}
        fallback={DEFAULTS.accentColor}
      />
      <ColorField
        label={t("company.settings.theme.accent2")}
        value={fields.accent2Color}
        onChange={(accent2Color) => change({ accent2Color })}
        fallback={DEFAULTS.accent2Color}
      />
      <View className="flex-row flex-wrap gap-8 rounded-12 border border-m-divider p-12">
        <PreviewChip
          label={t("company.settings.theme.previewPrimary")}
          backgroundColor={primary}
          color={readableInkOn(primary)}
        />
        <PreviewChip
          label={t("company.settings.theme.previewSecondary")}
          backgroundColor={shown.accent2Color}
          color={readableInkOn(shown.accent2Color)}
        />
        <PreviewChip
          label={t("company.settings.theme.previewSoft")}
          backgroundColor={primary + SOFT}
          color={readableTextColor(primary, isDark)}
        />
      </View>
      <View className="flex-row flex-wrap items-center gap-10">
        <AdminButton
          variant="primary"
          disabled={isPending || !isHexColor(fields.accentColor) || !isHexColor(fields.accent2Color)}
          onPress={save}
        >
          {t(isPending ? "loading" : "save")}
        </AdminButton>
        <AdminButton onPress={() => change(DEFAULTS)}>
          {t("company.settings.theme.resetDefaults")}
        </AdminButton>
        {hasSaved ? (
          <Text tone="brand" aria-live="polite" className="font-medium text-13">
            {t("company.settings.theme.saved")}
          </Text>
        ) : null}
      </View>
    </Panel>
  );
}

/** The colours that the company gives its workspace. */
export function CompanyThemeSection() {
  const { t } = useI18n();
  return (
    <CompanyRecord>
      {(company) => (
        <>
          <Text tone="secondary" className="text-14">
            {t("company.settings.theme.hint")}
          </Text>
          <BrandColors company={company} />
        </>
      )}
    </CompanyRecord>
  );
}
