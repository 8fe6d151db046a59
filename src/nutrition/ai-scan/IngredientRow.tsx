import { View } from "react-native";
import { GestureDetector } from "react-native-gesture-handler";
import Animated from "react-native-reanimated";
import { withUniwind } from "uniwind";
import { roundTo } from "@/domain/numbers";
import { type AmountUnit, formatAmountLabel, isServedByCount } from "@/domain/nutrition/food-amounts";
import type { DraftItem } from "@/domain/nutrition/meal-breakdown";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { useSwipeRow } from "@/ui/staff/grouped-list/use-swipe-row";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { AmountStepper } from "./AmountStepper";
import { NotEatenAction } from "./NotEatenAction";
import { SourceIcon } from "./SourceIcon";
import { UnitChips } from "./UnitChips";

export interface IngredientRowProps {
  draftItem: DraftItem;
  isFirst: boolean;
  isExpanded: boolean;
  /** It has been logged. */
  isLogged: boolean;
  disabled: boolean;
  onToggleExpanded: () => void;
  onChangeAmount: (text: string) => void;
  onStepAmount: (direction: 1 | -1) => void;
  onChangeUnit: (unit: AmountUnit) => void;
  onReplace: () => void;
  onRemove: () => void;
}

const Sliding = withUniwind(Animated.View);
const OPENS_FROM = 60;

/** One food of the meal: a tap shows the fields that correct it, a swipe removes it as not eaten. */
export function IngredientRow({ isFirst, onRemove, ...row }: IngredientRowProps) {
  const { t } = useI18n();
  const isLocked = row.disabled || row.isLogged;
  const remove = () => {
    void haptics.light();
    onRemove();
  };
  const swipe = useSwipeRow({ threshold: OPENS_FROM, onOpen: remove });
  const label = t("mobile.mealBreakdown.notEaten");
  return (
    <GestureDetector gesture={swipe.row.drag} touchAction="pan-y">
      <View
        pointerEvents={isLocked ? "none" : "auto"}
        className={cn("overflow-hidden", !isFirst && "border-border border-t")}
        // For keyboard users: focus renders the action after the row.
        onFocus={isLocked ? undefined : swipe.row.preparePanel}
      >
        <Sliding className="z-1 bg-surface" style={swipe.slide}>
          <Head {...row} isLocked={isLocked} removeLabel={label} onRemove={remove} />
          {row.isExpanded && !row.isLogged ? <Corrections {...row} /> : null}
        </Sliding>
        {swipe.hasPanel ? (
          <View className="absolute inset-y-1 end-1" onLayout={swipe.row.measurePanel}>
            <NotEatenAction label={label} onPress={remove} />
          </View>
        ) : null}
      </View>
    </GestureDetector>
  );
}

type HeadProps = Pick<IngredientRowProps, "draftItem" | "isExpanded" | "isLogged" | "onToggleExpanded"> & {
  isLocked: boolean;
  removeLabel: string;
  onRemove: () => void;
};

function Head({
  draftItem,
  isExpanded,
  isLogged,
  onToggleExpanded,
  isLocked,
  removeLabel,
  onRemove,
}: HeadProps) {
  const { t } = useI18n();
  const { scanItem, amount: typed, unit, value, source, grams, scaledNutrition } = draftItem;
  const unitName = t(`coach.nutrition.units.${unit}`);
  // The assumed weight of a cup or piece is left out: 480 g for two cups of popcorn would look like a mistake.
  const hasWeight = unit === "g" || !isServedByCount(scanItem.matchedFood);
  const weight = hasWeight && `${roundTo(grams)} ${t("coach.nutrition.units.g")}`;
  const amount = formatAmountLabel(value, unit, unitName);
  const energy = `${roundTo(scaledNutrition.calories)} ${t("foodSearch.kcal")}`;
  const unreadable = value === null && !isLogged ? `${typed} ${unitName}` : null;
  const figures = unreadable
    ? [unreadable, t("coach.settings.notANumber")]
    : [weight, energy].filter(Boolean);
  return (
    <Pressable
      pressScale="none"
      disabled={isLocked}
      onPress={onToggleExpanded}
      accessibilityState={{ expanded: isExpanded, checked: isLogged || undefined }}
      accessibilityLabel={[scanItem.name ?? "", ...figures].join(", ")}
      accessibilityValue={spokenValue(!unreadable && unit !== "g" && amount)}
      accessibilityActions={[{ name: "delete", label: removeLabel }]}
      onAccessibilityAction={onRemove}
      className="min-h-56 flex-row items-center gap-12 px-16 py-8"
    >
      {isLogged ? <Icon n="ph-check" s={20} className="text-success" /> : null}
      <TextWithEnd
        className="gap-12"
        end={
          unreadable ? (
            <Icon n="ph-warning-circle" s={20} className="text-danger" />
          ) : (
            <Text className="font-bold text-15" style={TABULAR_NUMS}>
              {energy}
            </Text>
          )
        }
      >
        <View className="flex-row items-center gap-6">
          <Text numberOfLines={1} className="shrink font-semibold text-15">
            {scanItem.name}
          </Text>
          {scanItem.isVerified ? (
            <Icon n="ph-seal-check" s={16} className="shrink-0 text-brand-text" />
          ) : null}
          <SourceIcon source={source} />
        </View>
        <Text
          variant="body-sm"
          tone={unreadable ? "inherit" : "secondary"}
          numberOfLines={1}
          className={cn(unreadable && "text-danger")}
          style={TABULAR_NUMS}
        >
          {unreadable ?? [unit !== "g" && amount, weight].filter(Boolean).join(" · ")}
        </Text>
      </TextWithEnd>
    </Pressable>
  );
}

type CorrectionsProps = Pick<
  IngredientRowProps,
  "draftItem" | "disabled" | "onChangeAmount" | "onStepAmount" | "onChangeUnit" | "onReplace"
>;

function Corrections({
  draftItem,
  disabled,
  onChangeAmount,
  onStepAmount,
  onChangeUnit,
  onReplace,
}: CorrectionsProps) {
  const { t } = useI18n();
  const { amount, unit, value } = draftItem;
  return (
    <View className="gap-16 px-16 pt-4 pb-16">
      <View className="flex-row flex-wrap items-center justify-between gap-12">
        <AmountStepper
          value={amount}
          unit={unit}
          disabled={disabled}
          hasError={value === null}
          onChange={onChangeAmount}
          onStep={(direction) => {
            void haptics.selection();
            onStepAmount(direction);
          }}
        />
        <Pressable
          pressScale="button"
          disabled={disabled}
          accessibilityLabel={t("mobile.foodLog.scan.replace")}
          onPress={onReplace}
          className="min-h-44 flex-row items-center gap-6 rounded-full bg-brand-tint px-14"
        >
          <Icon n="ph-arrows-left-right" s={16} className="text-brand-text" />
          <Text tone="brand" className="font-semibold text-14">
            {t("mobile.foodLog.scan.replace")}
          </Text>
        </Pressable>
      </View>
      <UnitChips
        unit={unit}
        onSelect={(next) => {
          void haptics.selection();
          onChangeUnit(next);
        }}
      />
    </View>
  );
}
