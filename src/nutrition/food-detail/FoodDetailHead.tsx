import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { referenceServingGrams } from "@/domain/nutrition/food-amounts";
import { foodOriginBadge, valuesPerPieceText } from "@/domain/nutrition/food-detail";
import type { Food } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { FoodDetailMoreMenu } from "./FoodDetailMoreMenu";
import { FoodFavoriteButton } from "./FoodFavoriteButton";

/** What the food is and where it comes from. */
export function FoodDetailHead({ food }: { food: Food }) {
  const { t, locale } = useI18n();
  const hasLargeLetters = useHasLargeFont();
  const origin = foodOriginBadge(food, { userId: useCurrentUser()?.id });
  const serving =
    valuesPerPieceText(food, t) ??
    t("app.searchSheet.perServing", {
      size: roundTo(referenceServingGrams(food)),
      unit: t("coach.nutrition.units.g"),
    });
  return (
    <View className="flex-row items-start gap-12">
      <View className="min-w-0 flex-1 gap-4">
        <View className="flex-row items-center gap-6">
          <Text
            variant="h5"
            numberOfLines={hasLargeLetters ? undefined : 2}
            accessibilityRole="header"
            className="shrink"
          >
            {food.displayName || localizedName(food.name, locale) || t("app.nutrition.unnamedFood")}
          </Text>
          {origin === "verified" ? (
            <Icon n="ph-seal-check" s={18} filled className="text-brand-text" />
          ) : null}
        </View>
        <Text variant="body-sm" tone="secondary">
          {[food.brandName, serving].filter(Boolean).join(" · ")}
        </Text>
        {origin === "addedByYou" || origin === "pendingReview" ? (
          <View className="flex-row items-center gap-4 self-start rounded-full bg-m-action px-8 py-4">
            <Icon n="ph-user" s={12} className="text-m-muted" />
            <Text variant="caption" tone="inherit" className="text-m-muted">
              {t(`app.foodDetail.badge.${origin}`)}
            </Text>
          </View>
        ) : null}
      </View>
      {/* Food logged as plain figures isn't in the library. */}
      {food.id ? (
        <View className="flex-row items-center gap-4">
          <FoodFavoriteButton food={food} />
          <FoodDetailMoreMenu food={food} />
        </View>
      ) : null}
    </View>
  );
}
