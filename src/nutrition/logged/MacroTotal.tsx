import { View } from "react-native";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { MACRO_ICON_SRC } from "@/domain/nutrition/macros";
import { useI18n } from "@/i18n/provider";
import { AppImage } from "@/ui/images/AppImage";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";

/** The grams of one macro in a tile. */
export function MacroTotal({ macro, grams }: { macro: "protein" | "carbs" | "fat"; grams?: number | null }) {
  const { t } = useI18n();
  return (
    <View className="min-w-0 flex-1 items-center gap-4 rounded-12 bg-m-action px-8 py-12">
      <AppImage src={MACRO_ICON_SRC[macro]} width={20} height={20} contentFit="contain" />
      <Text tone="secondary" numberOfLines={1} className="text-12">
        {t(`app.day.${macro}`)}
      </Text>
      <Num className="text-center font-semibold text-15">
        {`${roundTo(numberOrZero(grams))}${t("app.day.gramsUnit")}`}
      </Num>
    </View>
  );
}
