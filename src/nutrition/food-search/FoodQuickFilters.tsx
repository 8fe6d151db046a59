import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { FOOD_DIET_FILTERS, FOOD_QUICK_FILTERS } from "@/domain/nutrition/food-filters";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { Badge } from "@/ui/forms/Badge";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { DietFilterChips } from "./DietFilterChips";
import { FilterPill } from "./FilterPill";
import { activeFilterCount, type FoodFilterProps } from "./food-filter-props";

interface FoodQuickFiltersProps extends FoodFilterProps {
  /** More to choose in the sheet, above the categories. */
  extraSection?: ReactNode;
  buttonClassName?: string;
}

/** A part of the sheet under its small heading. */
function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-10">
      <Text variant="overline" tone="secondary" accessibilityRole="header">
        {title}
      </Text>
      {children}
    </View>
  );
}

function CategoryPills({
  activeIds,
  onToggle,
  favoritesOnly,
  onFavoritesOnlyChange,
}: Pick<FoodFilterProps, "activeIds" | "onToggle" | "favoritesOnly" | "onFavoritesOnlyChange">) {
  const { t } = useI18n();
  return (
    <View className="flex-row flex-wrap gap-8">
      <FilterPill
        isSelected={favoritesOnly}
        onPress={() => onFavoritesOnlyChange(!favoritesOnly)}
        leading={<Icon n="ph-heart" s={16} className="text-metric-peach-ink" />}
        label={t("foodSearch.filters.favoritesOnly")}
      />
      {FOOD_QUICK_FILTERS.map(({ id, icon, labelKey }) => (
        <FilterPill
          key={id}
          isSelected={activeIds.includes(id)}
          onPress={() => onToggle(id)}
          leading={<Icon n={icon} s={16} className="text-m-muted" />}
          label={t(labelKey)}
        />
      ))}
    </View>
  );
}

/** The filter button beside a food search, with its sheet. */
export function FoodQuickFilters({ extraSection, buttonClassName, ...filters }: FoodQuickFiltersProps) {
  const { t } = useI18n();
  const [isOpen, setIsOpen] = useState(false);
  const count = activeFilterCount(filters);
  const close = () => setIsOpen(false);
  return (
    <>
      <Badge count={count} color="primary" className="-top-2 -end-2">
        <IconButton
          n="ph-funnel-simple"
          size={44}
          className={cn("bg-m-action", buttonClassName)}
          iconClassName={count > 0 ? "text-brand-text" : "text-m-muted"}
          accessibilityLabel={t("foodSearch.filters.label")}
          onPress={() => setIsOpen(true)}
        />
      </Badge>
      <Sheet open={isOpen} onClose={close} fit>
        <SheetHead title={t("foodSearch.filters.title")} onClose={close} />
        <View className="gap-20 pb-8">
          {FOOD_DIET_FILTERS.length > 0 ? (
            <Section title={t("foodSearch.filters.dietTitle")}>
              <DietFilterChips {...filters} />
            </Section>
          ) : null}
          {extraSection}
          <Section title={t("foodSearch.filters.categories")}>
            <CategoryPills {...filters} />
          </Section>
          <View className="flex-row flex-wrap items-center gap-12">
            <Button size="small" disabled={count === 0} onPress={filters.onClear}>
              {t("foodSearch.filters.clear")}
            </Button>
            <View className="min-w-[50%] flex-1">
              <Button variant="contained" fullWidth onPress={close}>
                {t("foodSearch.filters.apply")}
              </Button>
            </View>
          </View>
        </View>
      </Sheet>
    </>
  );
}
