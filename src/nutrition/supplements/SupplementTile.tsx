import { useEffect, useEffectEvent, useRef } from "react";
import type { GestureResponderEvent } from "react-native";
import { View } from "react-native";
import Animated from "react-native-reanimated";
import { localizedDosage, supplementTimingLabel } from "@/domain/nutrition/supplement-timings";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { useSuccessPop } from "@/ui/use-success-pop";

/** A word that may be slightly too long, and shrinks. In a longer one, or after a hyphen, a line may end. */
const SHRINKING = /^[^\s-]{1,15}$/;

/** A supplement of the client's plan. */
export interface SupplementTileItem {
  id: string;
  planSupplementId: string;
  name: string;
  dosage: string;
  timing: string;
}

interface SupplementTileProps {
  item: SupplementTileItem;
  isTaken: boolean;
  width: number;
  onTake: (item: SupplementTileItem, at: { x: number; y: number }) => void;
}

/** One tap marks a supplement as taken today. */
export function SupplementTile({ item, isTaken, width, onTake }: SupplementTileProps) {
  const { t } = useI18n();
  const { popStyle, playSuccess } = useSuccessPop();
  const pop = useEffectEvent(playSuccess);
  const wasTaken = useRef(isTaken);
  useEffect(() => {
    if (isTaken && !wasTaken.current) pop();
    wasTaken.current = isTaken;
  }, [isTaken]);

  const details = [localizedDosage(item.dosage, t), supplementTimingLabel(t, item.timing)].filter(Boolean);
  const taken = isTaken ? [t("app.nutritionScreen.supplementTaken")] : [];
  const spoken = [item.name, details.join(" · "), ...taken];
  const take = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    if (!isTaken) onTake(item, { x: pageX, y: pageY });
  };
  return (
    <Animated.View style={[{ width }, popStyle]}>
      <Pressable
        accessibilityLabel={spoken.join(". ")}
        accessibilityValue={spokenValue(!isTaken && t("app.nutritionScreen.supplementTake"))}
        aria-checked={isTaken}
        onPress={take}
        className={cn(
          "min-h-124 flex-1 gap-4 rounded-12 border px-8 py-10",
          isTaken ? "border-success bg-success/12" : "border-border bg-surface-2",
        )}
      >
        <Text
          numberOfLines={2}
          adjustsFontSizeToFit={SHRINKING.test(item.name)}
          className="font-semibold text-13"
        >
          {item.name}
        </Text>
        <Text tone="secondary" numberOfLines={2} className="text-12">
          {factsOnOneLine(details)}
        </Text>
        {isTaken ? null : (
          <View className="mt-auto items-center rounded-full bg-m-primary py-6">
            <Text tone="inherit" className="font-semibold text-12 text-m-on-primary">
              {t("app.nutritionScreen.supplementTake")}
            </Text>
          </View>
        )}
      </Pressable>
    </Animated.View>
  );
}
