import { View } from "react-native";
import { withoutDuplicateFoods } from "@/domain/nutrition/food-lists";
import type { Food } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import type { FoodSearch } from "@/hooks/nutrition/food-search";
import { useIsOnline } from "@/hooks/online-status";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Skeleton } from "@/ui/forms/Skeleton";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { ListGroup } from "@/ui/ListGroup";
import { LoadFailed } from "@/ui/LoadFailed";
import { useNearScrollEnd } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { EmptyLine } from "./EmptyLine";
import { type FoodRowActions, type FoodSection, FoodSections } from "./FoodSections";
import { OpenFoodFactsResults } from "./OpenFoodFactsResults";

interface AddFoodResultsProps extends FoodRowActions {
  foodSearch: FoodSearch;
  onCreateFood?: (name: string) => void;
  onQuickAdd?: () => void;
  /** Loads the next page when the end of the list is near. */
  loadsOnScroll: boolean;
}

const SKELETON_ROWS = ["1", "2", "3", "4", "5"];

const SkeletonRows = () => (
  <ListGroup>
    {SKELETON_ROWS.map((row) => (
      <View key={row} className="min-h-60 flex-row items-center gap-12 px-14">
        <Skeleton width={34} height={34} />
        <View className="flex-1 gap-6">
          <Skeleton width="55%" height={12} />
          <Skeleton width="35%" height={9} />
        </View>
        <Skeleton width={28} height={28} circle />
      </View>
    ))}
  </ListGroup>
);

function NeedsConnection() {
  const { t } = useI18n();
  return (
    <View className="items-center gap-8 py-32">
      <Icon n="ph-wifi-high" s={28} className="text-ink-2" />
      <Text className="text-center font-semibold text-16">{t("mobile.addFood.offlineTitle")}</Text>
      <Text variant="body-sm" tone="secondary" className="text-center">
        {t("mobile.addFood.offlineBody")}
      </Text>
    </View>
  );
}

interface OptionButtonProps {
  icon: IconName;
  label: string;
  onPress: () => void;
}

const OptionButton = ({ icon, label, onPress }: OptionButtonProps) => (
  <Button variant="outlined" size="small" startIcon={icon} onPress={onPress}>
    {label}
  </Button>
);

function NothingFound({
  foodSearch,
  onCreateFood,
  onQuickAdd,
}: Omit<AddFoodResultsProps, keyof FoodRowActions | "loadsOnScroll">) {
  const { t } = useI18n();
  const { searchText: query, clearFilters } = foodSearch;
  return (
    <View className="items-center gap-12 py-24">
      <Text variant="body-sm" tone="secondary" className="text-center">
        {query ? t("mobile.addFood.noResults", { query }) : t("mobile.addFood.noFilterResults")}
      </Text>
      <View className="flex-row flex-wrap justify-center gap-8">
        {query ? null : (
          <OptionButton icon="ph-x" label={t("foodSearch.filters.clear")} onPress={clearFilters} />
        )}
        {onQuickAdd ? (
          <OptionButton icon="ph-lightning" label={t("mobile.foodLog.tools.quick")} onPress={onQuickAdd} />
        ) : null}
        {onCreateFood ? (
          <OptionButton
            icon="ph-plus"
            label={t("mobile.foodLog.tools.create")}
            onPress={() => onCreateFood(query)}
          />
        ) : null}
      </View>
    </View>
  );
}

/** The results of a search or of filters, the user's own foods first. */
export function AddFoodResults({
  foodSearch,
  onAddFood,
  onOpenFood,
  onCreateFood,
  onQuickAdd,
  loadsOnScroll,
}: AddFoodResultsProps) {
  const { t, locale } = useI18n();
  const isOnline = useIsOnline();
  const { searchText, recentFoods, favoriteFoods, hasMore, isLoadingMore, failed, retry, loadMore } =
    foodSearch;
  useNearScrollEnd(() => {
    if (loadsOnScroll) loadMore();
  });

  const foods = withoutDuplicateFoods(foodSearch.foods, ({ name }) => localizedName(name, locale));
  const moreProducts = searchText && onOpenFood && (
    <OpenFoodFactsResults query={searchText} onOpenFood={onOpenFood} />
  );

  const placeholderForNow = () => {
    if (foodSearch.showTypeMore) return <EmptyLine>{t("mobile.addFood.typeMore")}</EmptyLine>;
    // Favourites are stored on the phone, so they need no connection.
    if (!isOnline && !foodSearch.favoritesOnly && foods.length === 0) return <NeedsConnection />;
    return foodSearch.isSearching ? <SkeletonRows /> : null;
  };
  const placeholder = placeholderForNow();
  const failure = failed ? (
    <LoadFailed
      text={t(isOnline ? "foodSearch.failed" : "mobile.addFood.offlineTitle")}
      onRetry={retry}
      retrying={isLoadingMore}
    />
  ) : null;
  if (placeholder || foods.length === 0)
    return (
      <>
        {/* Announced by screen readers, since it replaces the list. */}
        <View collapsable={false} aria-live="polite">
          {placeholder ?? failure ?? (
            <NothingFound foodSearch={foodSearch} onCreateFood={onCreateFood} onQuickAdd={onQuickAdd} />
          )}
        </View>
        {placeholder ? null : moreProducts}
      </>
    );

  const ownIds = new Set([...recentFoods, ...favoriteFoods].map(({ id }) => id));
  const isOwn = ({ id = "" }: Food) => ownIds.has(id);
  const sections: FoodSection[] = searchText
    ? [
        { title: t("mobile.addFood.yourFoods"), foods: foods.filter(isOwn) },
        { title: t("mobile.addFood.database"), foods: foods.filter((food) => !isOwn(food)) },
      ]
    : [{ title: t("mobile.addFood.matchingFoods"), foods }];
  return (
    <FoodSections
      sections={sections}
      listName={searchText}
      searchText={searchText}
      onAddFood={onAddFood}
      onOpenFood={onOpenFood}
    >
      {hasMore ? (
        <Button variant="outlined" disabled={isLoadingMore} onPress={failed ? retry : loadMore}>
          {t(isLoadingMore ? "loading" : "mobile.addFood.showMore")}
        </Button>
      ) : (
        failure
      )}
      {isOnline ? moreProducts : null}
    </FoodSections>
  );
}
