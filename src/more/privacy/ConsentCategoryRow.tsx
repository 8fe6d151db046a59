import { StyleSheet, View } from "react-native";
import type { CONSENT_CATEGORIES } from "@/domain/consent";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { MoreToggleRow } from "@/ui/MoreToggleRow";

interface ConsentCategoryRowProps {
  category: (typeof CONSENT_CATEGORIES)[number];
  allowed: boolean;
  divider: boolean;
  onToggle: () => void;
}

const LINE = { height: StyleSheet.hairlineWidth };

/** One purpose, with what it covers and its switch. */
export function ConsentCategoryRow({ category, allowed, divider, onToggle }: ConsentCategoryRowProps) {
  const { t } = useI18n();
  const badge = allowed ? "bg-brand-tint" : "bg-surface-2";
  return (
    <>
      <View className="flex-row items-center gap-12">
        <View className={cn("size-32 items-center justify-center rounded-full", badge)}>
          <Icon n={category.icon} s={15} className={allowed ? "text-brand-text" : "text-ink-3"} />
        </View>
        <MoreToggleRow
          label={t(category.labelKey)}
          description={t(category.descriptionKey)}
          pressed={allowed}
          disabled={category.required}
          onToggle={onToggle}
        />
      </View>
      {divider ? <View className="bg-m-divider" style={LINE} /> : null}
    </>
  );
}
