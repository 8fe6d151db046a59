import { useDeferredValue } from "react";
import { View } from "react-native";
import type { Supplement } from "@/domain/nutrition/records";
import {
  normalizeSupplementCategory,
  type SupplementCategory,
  supplementCategoryMeta,
  uniqueSupplementCategories,
} from "@/domain/nutrition/supplements";
import { localizedName } from "@/domain/replies";
import { normalizeForSearch } from "@/i18n/normalize-for-search";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { SupplementRow } from "./SupplementRow";
import { SupplementSearchInput } from "./SupplementSearchInput";
import type { SupplementListActions } from "./supplement-actions";

export type CategoryFilter = "all" | SupplementCategory;

interface CatalogListProps extends SupplementListActions {
  library: readonly Supplement[];
  query: string;
  setQuery: (text: string) => void;
  category: CategoryFilter;
  setCategory: (category: CategoryFilter) => void;
}

/** The platform's supplements, to filter by category and to search. */
export function CatalogList({
  library,
  query,
  setQuery,
  category,
  setCategory,
  assignedIds,
  isBusy,
  ...actions
}: CatalogListProps) {
  const { t, locale } = useI18n();
  // Deferred, so that a long list doesn't slow down typing.
  const wanted = useDeferredValue(normalizeForSearch(query));
  const found = library.filter(
    (supplement) =>
      (category === "all" || normalizeSupplementCategory(supplement.category) === category) &&
      [localizedName(supplement.name, locale), supplement.brand, supplement.dosage].some((text) =>
        normalizeForSearch(text).includes(wanted),
      ),
  );
  const drawn = useIncrementalRowCount(found.length, `${category} ${wanted}`);
  return (
    <>
      <SupplementSearchInput value={query} onChange={setQuery} />
      <View className="flex-row flex-wrap gap-8">
        <Chip
          size="small"
          label={t("coach.planSupplements.categoryAll")}
          selected={category === "all"}
          onPress={() => setCategory("all")}
        />
        {uniqueSupplementCategories(library).map((key) => (
          <Chip
            key={key}
            size="small"
            icon={supplementCategoryMeta(key).icon}
            label={t(supplementCategoryMeta(key).labelKey)}
            selected={category === key}
            onPress={() => setCategory(key)}
          />
        ))}
      </View>
      {found.length === 0 ? (
        <Text tone="secondary" className="py-24 text-center">
          {t("coach.planSupplements.noMatches")}
        </Text>
      ) : (
        <View className="gap-10">
          {found.slice(0, drawn).map((supplement) => (
            <SupplementRow
              key={supplement.id}
              item={supplement}
              isAssigned={assignedIds.has(supplement.id ?? "")}
              isPending={isBusy(supplement.id ?? "")}
              {...actions}
            />
          ))}
        </View>
      )}
    </>
  );
}
