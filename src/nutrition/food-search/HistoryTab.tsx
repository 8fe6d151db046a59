import { ActivityIndicator } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { LoadFailed } from "@/ui/LoadFailed";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { EmptyLine } from "./EmptyLine";
import { type FoodRowActions, FoodSections } from "./FoodSections";
import type { AddFoodSources } from "./use-add-food-sources";

interface HistoryTabProps extends FoodRowActions {
  sources: AddFoodSources;
  /** Recent foods are still loading. Nothing is shown until then, since they would shift the other foods. */
  isComing: boolean;
  /** How many of the top foods are shown. */
  topCount: number;
  onMoreTopFoods: () => void;
}

/** The foods that the user has logged, then popular ones. */
export function HistoryTab({ sources, isComing, topCount, onMoreTopFoods, ...row }: HistoryTabProps) {
  const { t } = useI18n();
  const { palette } = useAppTheme();
  const { history, popular, topFoods } = sources;
  const { isPending, isError, refetch, data } = popular.query;
  const failure =
    isError && !data ? <LoadFailed text={t("foodSearch.listFailed")} onRetry={() => refetch()} /> : null;

  const isEmpty = history.length + popular.foods.length + topFoods.length === 0;
  if (isComing || (isEmpty && isPending))
    return <ActivityIndicator color={palette.primary} className="py-24" />;
  if (isEmpty) return failure ?? <EmptyLine>{t("mobile.addFood.empty.history")}</EmptyLine>;
  const sections = [
    { title: t("mobile.addFood.recentlyLogged"), foods: history },
    { title: t("mobile.addFood.popular"), foods: popular.foods },
    { title: t("mobile.addFood.topFoods"), foods: topFoods.slice(0, topCount) },
  ];
  return (
    <FoodSections sections={sections} listName="history" {...row}>
      {topCount < topFoods.length ? (
        <Button variant="outlined" onPress={onMoreTopFoods}>
          {t("mobile.addFood.showMore")}
        </Button>
      ) : null}
      {failure}
    </FoodSections>
  );
}
