import { View } from "react-native";
import { MAXIMUM_PROTEIN_SCOOPS, PROTEIN_SCOOP_GRAMS } from "@/domain/day/drinks";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { haptics } from "@/ui/haptics";
import { IconButton } from "@/ui/IconButton";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { SHAKE_MACROS, type Shake } from "./use-shake";

function Scoops({ shake }: { shake: Shake }) {
  const { t } = useI18n();
  const stepButton = (direction: -1 | 1) => {
    const next = shake.scoops + direction;
    return (
      <IconButton
        countsEachTap
        n={direction < 0 ? "ph-minus" : "ph-plus"}
        size={34}
        isAlone
        s={16}
        disabled={next < 1 || next > MAXIMUM_PROTEIN_SCOOPS}
        accessibilityLabel={`${t("app.dialog.logCount.proteinMacros.scoops")}: ${t(
          direction < 0 ? "app.dialog.logCount.decrease" : "app.dialog.logCount.increase",
        )}`}
        onPress={() => {
          haptics.selection();
          shake.restart(next);
        }}
        className="border border-m-divider"
        iconClassName="text-m-text"
      />
    );
  };
  return (
    <View className="flex-row items-center gap-8">
      <View className="min-w-0 flex-1">
        <Text className="font-semibold text-15">{t("app.dialog.logCount.proteinMacros.scoops")}</Text>
        <Text variant="caption" tone="secondary">
          {t("app.dialog.logCount.proteinMacros.scoopSize", { grams: PROTEIN_SCOOP_GRAMS })}
        </Text>
      </View>
      {stepButton(-1)}
      <Num className="min-w-24 text-center font-bold text-18">{shake.scoops}</Num>
      {stepButton(1)}
    </View>
  );
}

/** The number of scoops in a shake, and their macros. */
export function ProteinShakeMacros({ shake }: { shake: Shake }) {
  const { t } = useI18n();
  // Two by two, since four fields in a row would cut off large digits.
  const width = useHasLargeFont() ? "min-w-[40%]" : "min-w-0";
  return (
    <Card className="gap-12 self-stretch p-14">
      <Scoops shake={shake} />
      <View className="flex-row flex-wrap gap-8">
        {SHAKE_MACROS.map((macro) => {
          const name = t(`app.dialog.logCount.proteinMacros.${macro}`);
          return (
            <View key={macro} className={cn("flex-1 items-center gap-4", width)}>
              <TextField
                numeric
                size="small"
                value={shake.textOf(macro)}
                onChangeText={(text) => shake.type(macro, text)}
                error={!shake.isReadable(macro)}
                accessibilityLabel={name}
                inputClassName="text-center font-semibold text-16"
              />
              <Text variant="caption" tone="secondary" numberOfLines={1}>
                {name}
              </Text>
            </View>
          );
        })}
      </View>
      <Text variant="caption" tone="secondary">
        {t("app.dialog.logCount.proteinMacros.typicalHint")}
      </Text>
    </Card>
  );
}
