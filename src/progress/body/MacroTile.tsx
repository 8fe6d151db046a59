import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { type MacroKind, macroPalette } from "@/ui/theme/palettes";
import { useIsDark } from "@/ui/theme/ThemeProvider";

interface MacroTileProps {
  label: string;
  grams?: number | null;
  macro: MacroKind;
}

export function MacroTile({ label, grams, macro }: MacroTileProps) {
  const { t } = useI18n();
  const { ink } = macroPalette(macro, useIsDark());
  return (
    <View className="min-w-0 flex-1 gap-4 rounded-12 bg-m-action p-10">
      <View className="flex-row items-center gap-4">
        <View className="h-8 w-8 rounded-full" style={{ backgroundColor: ink }} />
        <Text variant="caption" tone="secondary" adjustsFontSizeToFit numberOfLines={1} className="shrink">
          {label}
        </Text>
      </View>
      <Text className="font-bold text-16" style={TABULAR_NUMS}>
        {typeof grams === "number" ? `${grams} ${t("app.nutritionScreen.unitGram")}` : "—"}
      </Text>
    </View>
  );
}
