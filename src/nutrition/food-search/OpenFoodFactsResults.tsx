import { ActivityIndicator, View } from "react-native";
import type { Food } from "@/domain/nutrition/records";
import { asArray, unwrap } from "@/domain/replies";
import { useLatestRequest } from "@/hooks/latest-request";
import { useOpenFoodFactsSearch } from "@/hooks/nutrition/product-lookup";
import { useI18n } from "@/i18n/provider";
import { currentlyOnline } from "@/platform/network";
import { Button } from "@/ui/Button";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { ProductList } from "./ProductList";

interface OpenFoodFactsResultsProps {
  /** The text typed in the search field. */
  query: string;
  onOpenFood?: (food: Food) => void;
}

/** Searches for products outside the library, on demand. */
function useProductSearch(query: string) {
  const { t } = useI18n();
  const latest = useLatestRequest();
  const search = useOpenFoodFactsSearch();
  // Ignores a response to an earlier text.
  const isForQuery = search.variables?.query === query;
  const answer = unwrap(search.data);
  return {
    isSearching: isForQuery && search.isPending,
    products: isForQuery && search.isSuccess ? asArray(answer?.results) : null,
    start: () => {
      if (!currentlyOnline()) {
        toast.error(t("mobile.openFoodFacts.offline"));
        return;
      }
      search.mutate(
        { query, signal: latest.begin() },
        { onError: () => toast.error(t("mobile.openFoodFacts.error")) },
      );
    },
  };
}

/** Looks beyond the library for what a search didn't find. */
export function OpenFoodFactsResults({ query, onOpenFood }: OpenFoodFactsResultsProps) {
  const { t } = useI18n();
  const { palette } = useAppTheme();
  const text = query.trim();
  const { isSearching, products, start } = useProductSearch(text);
  if (text.length < 2) return null;
  if (isSearching)
    return (
      <View className="items-center gap-8 py-16">
        <ActivityIndicator color={palette.primary} />
        <Text variant="body-sm" tone="secondary">
          {t("mobile.openFoodFacts.searching")}
        </Text>
      </View>
    );
  if (products) return <ProductList products={products} onOpenFood={onOpenFood} />;
  return (
    <View className="items-center gap-8 py-8">
      <Button variant="outlined" size="small" startIcon="ph-globe-hemisphere-west" onPress={start}>
        {t("mobile.openFoodFacts.search")}
      </Button>
      <Text variant="caption" tone="secondary" className="text-center">
        {t("mobile.openFoodFacts.hint")}
      </Text>
    </View>
  );
}
