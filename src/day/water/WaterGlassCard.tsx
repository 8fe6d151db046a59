import { useState } from "react";
import { View } from "react-native";
import { WATER_DROP_COUNT, WATER_DROP_LITERS } from "@/domain/day/water-glasses";
import { numberFormatFor } from "@/domain/formatters";
import { roundTo } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Skeleton } from "@/ui/forms/Skeleton";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { WaterGlass } from "./WaterGlass";
import { WaterProgressBar } from "./WaterProgressBar";

const GOAL = WATER_DROP_COUNT * WATER_DROP_LITERS;

/** Litres have the same format in every language and with every unit. For screen readers they are localised. */
const litersText = (liters: number, language = "en-US"): string =>
  numberFormatFor(language, { decimals: 2 }).format(roundTo(liters, 2));

interface WaterGlassCardProps {
  /** Null while loading. */
  liters: number | null;
  onAddGlass: (liters: number) => void;
  onOpenDrinks?: () => void;
  onOpenDetails?: () => void;
  /** Without a card of its own. */
  isEmbedded?: boolean;
}

/** The day's water beside its goal; a tap on the glass adds one. */
export function WaterGlassCard({
  liters,
  onAddGlass,
  onOpenDrinks,
  onOpenDetails,
  isEmbedded = false,
}: WaterGlassCardProps) {
  const { t, locale } = useI18n();
  const hasLargeLetters = useHasLargeFont();
  const [popCount, setPopCount] = useState(0);
  const spoken =
    liters === null
      ? t("loading")
      : t("app.nutritionScreen.water.spoken", {
          liters: litersText(liters, locale),
          goal: litersText(GOAL, locale),
        });
  const share = (liters ?? 0) / GOAL;
  const addGlass = () => {
    haptics.light();
    setPopCount((count) => count + 1);
    onAddGlass(WATER_DROP_LITERS);
  };

  const content = (
    <>
      <Pressable
        countsEachTap
        pressScale="button"
        hitSlop={8}
        onPress={addGlass}
        accessibilityLabel={t("app.nutritionScreen.water.addGlass", { amount: WATER_DROP_LITERS * 1000 })}
        accessibilityHint={spoken}
      >
        <WaterGlass fillShare={share} popCount={popCount} />
      </Pressable>
      <Pressable
        pressScale="none"
        disabled={!onOpenDetails}
        onPress={onOpenDetails}
        accessibilityRole={onOpenDetails ? "button" : undefined}
        accessibilityLabel={onOpenDetails ? t("app.day.hydration") : undefined}
        accessibilityValue={onOpenDetails && spokenValue(spoken)}
        className="min-h-44 min-w-0 flex-1 justify-center gap-6"
      >
        <View
          className={cn("flex-row items-baseline justify-between gap-x-8", hasLargeLetters && "flex-wrap")}
        >
          <Text numberOfLines={1} className="shrink font-semibold text-14">
            {t("app.day.hydration")}
          </Text>
          {liters === null ? (
            <Skeleton width={56} height={12} className="rounded-6" />
          ) : (
            <Text tone="secondary" style={TABULAR_NUMS} className="text-12">
              {`${litersText(liters)} / ${litersText(GOAL)} ${t("app.counts.water.unit")}`}
            </Text>
          )}
        </View>
        <WaterProgressBar fillShare={share} />
      </Pressable>
      <Pressable
        pressScale="button"
        hitSlop={6}
        onPress={onOpenDrinks}
        accessibilityLabel={t("app.nutritionScreen.water.otherDrinks")}
        className="size-36 items-center justify-center rounded-full bg-surface-2"
      >
        <Icon n="ph-coffee" s={18} />
      </Pressable>
    </>
  );
  return isEmbedded ? (
    <View className="flex-row items-center gap-12">{content}</View>
  ) : (
    <Card className="flex-row items-center gap-12 p-16">{content}</Card>
  );
}
