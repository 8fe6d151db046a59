import { type ReactNode, useEffect, useEffectEvent } from "react";
import { View } from "react-native";
import type { Food } from "@/domain/nutrition/records";
import type { FoodSection } from "@/hooks/nutrition/food-search";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { ListGroup } from "@/ui/ListGroup";
import { LoadFailed } from "@/ui/LoadFailed";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { FoodListSectionHeader } from "./FoodListSectionHeader";
import { FoodResultRow, type FoodResultRowProps, FoodResultSkeletonRow } from "./FoodResultRow";

const TITLES: Readonly<Record<FoodSection, TextKey>> = {
  results: "foodSearch.results",
  recent: "foodSearch.recent",
  favorites: "foodSearch.favorites",
  history: "foodSearch.history",
  suggested: "foodSearch.suggested",
};

export interface FoodSearchResultsProps extends Omit<FoodResultRowProps, "food"> {
  foods: readonly Food[];
  isSearching: boolean;
  isFetching?: boolean;
  isLoadingMore?: boolean;
  hasMore?: boolean;
  onLoadMore?: () => void;
  /** The server didn't answer. */
  failed?: boolean;
  onRetry?: () => void;
  showTypeMore?: boolean;
  isIdle?: boolean;
  section?: FoodSection;
  correctedQuery?: string | null;
  /** Offered where nothing is found. */
  onCreateFood?: () => void;
  headerTrailing?: ReactNode;
  className?: string;
}

/** Requests the next page when it appears, once for each length of the list. */
function LoadMoreSentinel({ onLoadMore, signature }: { onLoadMore: () => void; signature: number }) {
  const ask = useEffectEvent(onLoadMore);
  useEffect(() => {
    if (signature > 0) ask();
  }, [signature]);
  return <View className="h-1" />;
}

const SKELETON_ROWS = ["1", "2", "3", "4", "5", "6"];

function FoodRows({
  foods,
  isLoadingMore,
  ...row
}: Omit<FoodResultRowProps, "food"> & Pick<FoodSearchResultsProps, "foods" | "isLoadingMore">) {
  const drawn = useIncrementalRowCount(foods.length, row.searchQuery);
  const touches = usePointerEventsOnceSeen(foods.map(({ id }) => id).join());
  return (
    <View pointerEvents={touches}>
      <ListGroup>
        {foods.slice(0, drawn).map((food) => (
          <FoodResultRow key={food.id} food={food} {...row} />
        ))}
        {isLoadingMore ? <FoodResultSkeletonRow /> : null}
      </ListGroup>
    </View>
  );
}

/** The foods of a search under their title, or the message shown instead. */
export function FoodSearchResults({
  foods,
  isSearching,
  isFetching = false,
  isLoadingMore = false,
  hasMore = false,
  onLoadMore,
  failed = false,
  onRetry,
  showTypeMore = false,
  isIdle = false,
  section = "history",
  correctedQuery,
  onCreateFood,
  headerTrailing,
  className,
  ...row
}: FoodSearchResultsProps) {
  const { t } = useI18n();
  const isLoading = isSearching || (isFetching && !isLoadingMore && foods.length === 0);
  const hasRows = !showTypeMore && !isLoading && foods.length > 0;

  const content = () => {
    if (showTypeMore)
      return (
        <Text variant="body-sm" tone="secondary">
          {t("foodSearch.typeMore")}
        </Text>
      );
    if (isLoading)
      return (
        <ListGroup dividerInset={68}>
          {SKELETON_ROWS.map((row) => (
            <FoodResultSkeletonRow key={row} />
          ))}
        </ListGroup>
      );
    if (foods.length > 0) return <FoodRows {...row} foods={foods} isLoadingMore={hasMore && isLoadingMore} />;
    // An empty list would say that there is no such food.
    if (failed) return null;
    return (
      <View className="items-start gap-12">
        <Text variant="body-sm" tone="secondary">
          {t(isIdle ? "foodSearch.prompt" : "foodSearch.empty")}
        </Text>
        {onCreateFood && !isIdle ? (
          <Button
            variant="outlined"
            size="small"
            startIcon="ph-plus"
            className="rounded-full"
            onPress={onCreateFood}
          >
            {t("app.createFood.title")}
          </Button>
        ) : null}
      </View>
    );
  };

  return (
    <View className={cn("gap-8", className)}>
      <FoodListSectionHeader
        title={t(isLoading ? "foodSearch.searching" : TITLES[section])}
        trailing={headerTrailing}
      />
      {correctedQuery && hasRows ? (
        <Text variant="body-sm" tone="secondary">
          {t("foodSearch.showingFor", { correctedQuery })}
        </Text>
      ) : null}
      <View accessibilityLiveRegion="polite">{content()}</View>
      {failed && onRetry && !showTypeMore ? (
        <LoadFailed text={t("foodSearch.failed")} onRetry={onRetry} retrying={isLoadingMore} />
      ) : null}
      {hasRows && hasMore && !isLoadingMore && onLoadMore ? (
        <LoadMoreSentinel onLoadMore={onLoadMore} signature={foods.length} />
      ) : null}
    </View>
  );
}
