import { View } from "react-native";
import type { DraftSource } from "@/domain/nutrition/meal-breakdown";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";

const ICONS = { photo: "ph-camera", note: "ph-microphone", estimate: "ph-sparkle" } as const;

/** Shows where a food of the list comes from. */
export function SourceIcon({ source }: { source: DraftSource | null }) {
  const { t } = useI18n();
  if (!source) return null;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={t(`mobile.mealBreakdown.source.${source}`)}
      className="h-20 w-20 shrink-0 items-center justify-center rounded-full bg-surface-2"
    >
      <Icon n={ICONS[source]} s={12} className="text-ink-2" />
    </View>
  );
}
