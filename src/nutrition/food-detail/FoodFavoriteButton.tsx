import { useEffect, useState } from "react";
import { getFavoriteIds, toggleFavoriteFood } from "@/data/device/food-cache";
import type { Food } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { IconButton } from "@/ui/IconButton";
import { toast } from "@/ui/notices/toast";

/** Marks a food as a favourite on this device. */
export function FoodFavoriteButton({ food }: { food: Food }) {
  const { t } = useI18n();
  const [isFavorite, setIsFavorite] = useState(false);
  const id = String(food.id);

  useEffect(() => {
    let isWanted = true;
    getFavoriteIds().then(
      (ids) => isWanted && setIsFavorite(ids.includes(id)),
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [id]);

  const toggle = async () => {
    try {
      const { isFavorite: isNow } = await toggleFavoriteFood(food);
      setIsFavorite(isNow);
      toast.success(t(isNow ? "app.foodDetail.favorited" : "app.foodDetail.unfavorited"));
    } catch {
      toast.error(t("app.foodDetail.favoriteFailed"));
    }
  };

  return (
    <IconButton
      n="ph-heart"
      s={18}
      filled={isFavorite}
      accessibilityLabel={t(isFavorite ? "app.foodDetail.favorited" : "app.foodDetail.favorite")}
      onPress={toggle}
      className={cn(isFavorite && "bg-m-primary/10")}
      iconClassName={isFavorite ? "text-brand-text" : "text-m-muted"}
    />
  );
}
