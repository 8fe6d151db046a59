import { View } from "react-native";
import { numberOrZero } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { Select } from "@/ui/forms/Select";
import { Icon } from "@/ui/Icon";

export const CARD_REST_CHOICES = [30, 45, 60, 90, 120, 180] as const;

const OPTIONS = CARD_REST_CHOICES.map((seconds) => ({ value: String(seconds), label: `${seconds}s` }));

interface CardRestSelectProps {
  restSeconds: string;
  onChange: (restSeconds: string) => void;
}

/** The rest between sets. One that isn't on the list stays until another is chosen. */
export function CardRestSelect({ restSeconds, onChange }: CardRestSelectProps) {
  const { t } = useI18n();
  return (
    <View className="min-h-44 flex-row items-center gap-6 rounded-full bg-m-action px-12">
      <Icon n="ph-timer" s={16} className="text-m-muted" />
      <Select
        accessibilityLabel={t("plans.editor.restSeconds")}
        value={String(numberOrZero(restSeconds) || CARD_REST_CHOICES[0])}
        options={OPTIONS}
        onChange={onChange}
        className="self-stretch"
      />
    </View>
  );
}
