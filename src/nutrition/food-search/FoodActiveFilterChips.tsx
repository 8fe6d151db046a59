import { FOOD_DIET_FILTERS, FOOD_QUICK_FILTERS } from "@/domain/nutrition/food-filters";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/forms/Chip";
import type { IconName } from "@/ui/icon-names";
import { ChipRow } from "./ChipRow";
import { activeFilterCount, type FoodFilterProps } from "./food-filter-props";

interface ActiveChipProps {
  icon: IconName;
  label: string;
  onDelete: () => void;
}

const ActiveChip = (chip: ActiveChipProps) => (
  <Chip
    {...chip}
    size="small"
    color="primary"
    className="self-center border border-m-primary/30"
    labelClassName="font-semibold"
  />
);

/** The filters that are on, each with a cross that turns it off. */
export function FoodActiveFilterChips(filters: FoodFilterProps) {
  const { t } = useI18n();
  if (activeFilterCount(filters) === 0) return null;
  const { activeIds, onToggle, onClear, favoritesOnly, onFavoritesOnlyChange, dietIds, onToggleDiet } =
    filters;
  return (
    <ChipRow>
      {favoritesOnly ? (
        <ActiveChip
          icon="ph-heart"
          label={t("foodSearch.filters.favoritesOnly")}
          onDelete={() => onFavoritesOnlyChange(false)}
        />
      ) : null}
      {FOOD_DIET_FILTERS.filter(({ id }) => dietIds.includes(id)).map(({ id, icon, labelKey }) => (
        <ActiveChip key={id} icon={icon} label={t(labelKey)} onDelete={() => onToggleDiet(id)} />
      ))}
      {FOOD_QUICK_FILTERS.filter(({ id }) => activeIds.includes(id)).map(({ id, icon, labelKey }) => (
        <ActiveChip key={id} icon={icon} label={t(labelKey)} onDelete={() => onToggle(id)} />
      ))}
      <Button size="small" onPress={onClear}>
        {t("foodSearch.filters.clear")}
      </Button>
    </ChipRow>
  );
}
