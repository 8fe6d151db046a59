import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";

/** Below a field: the last dictation has failed. */
export function DictationError() {
  const { t } = useI18n();
  return (
    <Text variant="caption" tone="inherit" accessibilityLiveRegion="polite" className="text-danger">
      {t("app.searchSheet.scan.voiceError")}
    </Text>
  );
}
