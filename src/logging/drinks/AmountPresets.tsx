import { View } from "react-native";
import { haptics } from "@/ui/haptics";
import { Num } from "@/ui/Num";
import { Pressable } from "@/ui/Pressable";
import { WATER_AMOUNT_PRESETS_ML } from "./count-configs";
import type { Amount } from "./use-amount";
import { useWaterTint } from "./use-water-tint";

/** The usual glasses and bottles. */
export function AmountPresets({ amount, unit }: { amount: Amount; unit: string }) {
  const { water, tint } = useWaterTint();
  return (
    <View className="flex-row gap-8 self-stretch">
      {WATER_AMOUNT_PRESETS_ML.map((preset) => {
        const selected = amount.shown === preset;
        return (
          <Pressable
            key={preset}
            accessibilityLabel={`${preset} ${unit}`}
            accessibilityState={{ selected }}
            onPress={() => {
              haptics.selection();
              amount.set(preset);
            }}
            className="min-h-44 flex-1 items-center justify-center rounded-full"
            style={{ backgroundColor: selected ? water : tint }}
          >
            <Num
              tone="inherit"
              className="font-semibold text-15"
              style={{ color: selected ? "white" : water }}
            >
              {preset}
            </Num>
          </Pressable>
        );
      })}
    </View>
  );
}
