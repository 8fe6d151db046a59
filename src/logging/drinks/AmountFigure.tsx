import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Num } from "@/ui/Num";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import type { Amount } from "./use-amount";

/** The chosen amount in large figures. A tap lets it be typed. */
export function AmountFigure({ amount, unit }: { amount: Amount; unit: string }) {
  const { t } = useI18n();
  const label = `${t("app.searchSheet.amount")} (${unit})`;
  if (amount.typed !== null)
    return (
      <View className="w-140">
        <TextField
          numeric
          autoFocus
          value={amount.typed}
          onChangeText={amount.type}
          onBlur={amount.endTyping}
          accessibilityLabel={label}
          suffix={unit}
          inputClassName="text-center font-semibold text-22"
        />
      </View>
    );
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={label}
      accessibilityValue={{ text: `${Math.round(amount.shown)} ${unit}` }}
      onPress={() => amount.type(String(amount.shown))}
      className="min-h-48 min-w-140 items-center justify-center"
    >
      <View className="flex-row items-baseline gap-4">
        <Num className="font-bold text-32">{Math.round(amount.shown)}</Num>
        <Text tone="secondary" className="font-medium text-14">
          {unit}
        </Text>
      </View>
    </Pressable>
  );
}
