import { type HistorySort, sortedHistory, withoutDuplicateFoods } from "@/domain/nutrition/food-lists";
import type { Food } from "@/domain/nutrition/records";
import { listNamed, localizedName } from "@/domain/replies";
import { useFoodPickCounts } from "@/hooks/nutrition/device-foods";
import { useFoodDiscover, useRecipes } from "@/hooks/nutrition/library";
import { useStarterPack } from "@/hooks/nutrition/starter-pack";
import { useI18n } from "@/i18n/provider";
import { discoverSections } from "./discover-sections";

const POPULAR_AT_MOST = 10;
const OWN_RECIPES = { scope: "coach", limit: 50 };

const without = (foods: readonly Food[], ...known: readonly (readonly Food[])[]): Food[] => {
  const ids = new Set(known.flat().map(({ id }) => id));
  return foods.filter(({ id }) => !ids.has(id));
};

/** The foods and recipes offered before a search. */
export function useAddFoodSources(recentFoods: readonly Food[], historySort: HistorySort) {
  const { locale } = useI18n();
  const nameOf = ({ name }: Food) => localizedName(name, locale);
  const pickCounts = useFoodPickCounts(recentFoods, historySort === "frequent");
  const starterPack = useStarterPack();
  const discover = useFoodDiscover();
  const recipes = useRecipes(OWN_RECIPES);

  const history = sortedHistory(recentFoods, historySort, { pickCounts, nameOf, language: locale });
  const offered =
    discoverSections(discover.data).find(({ sectionKey }) => sectionKey === "popular")?.foods ?? [];
  const popular = without(offered.slice(0, POPULAR_AT_MOST), history);
  const topFoods = without(starterPack, history, popular);
  return {
    history,
    popular: { foods: withoutDuplicateFoods(popular, nameOf), query: discover },
    topFoods: withoutDuplicateFoods(topFoods, nameOf),
    recipes: { items: listNamed(recipes.data, "recipes"), query: recipes },
  };
}

export type AddFoodSources = ReturnType<typeof useAddFoodSources>;
