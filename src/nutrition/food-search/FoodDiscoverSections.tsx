import { type ReactNode, useState } from "react";
import { ScrollView, View } from "react-native";
import { mergeFoodLists } from "@/domain/nutrition/food-lists";
import type { Food } from "@/domain/nutrition/records";
import { useFoodDiscover } from "@/hooks/nutrition/library";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { cn } from "@/ui/cn";
import { haptics } from "@/ui/haptics";
import { ListGroup } from "@/ui/ListGroup";
import { LoadFailed } from "@/ui/LoadFailed";
import { Pressable } from "@/ui/Pressable";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { discoverSections } from "./discover-sections";
import { FoodResultRow, type FoodResultRowProps } from "./FoodResultRow";

const OWN_FOODS = "mine";
const MAX_OWN_FOODS = 30;
const TITLES = new Map<string, TextKey>([
  [OWN_FOODS, "mobile.foodLog.history"],
  ["popular", "mobile.foodLog.popular"],
  ["cohort", "foodSearch.discover.cohort"],
  ["trending", "foodSearch.discover.trending"],
  ["healthy", "foodSearch.discover.healthy"],
]);

interface FoodDiscoverSectionsProps extends Pick<FoodResultRowProps, "onSelect" | "addLabelKey"> {
  favoriteFoods?: readonly Food[];
  recentFoods?: readonly Food[];
  headerTrailing?: ReactNode;
}

interface SectionTabProps {
  title: string;
  isShown: boolean;
  onPress: () => void;
}

const SectionTab = ({ title, isShown, onPress }: SectionTabProps) => (
  <Pressable
    pressScale="button"
    hitSlop={{ top: 4, bottom: 4 }}
    accessibilityRole="tab"
    accessibilityState={{ selected: isShown }}
    onPress={onPress}
    className={cn("min-h-36 justify-center rounded-full px-14", isShown ? "bg-m-primary" : "bg-surface-card")}
  >
    <Text
      tone="inherit"
      className={cn("text-13", isShown ? "font-bold text-m-on-primary" : "font-semibold text-m-muted")}
    >
      {title}
    </Text>
  </Pressable>
);

/** Foods offered before anything is typed: the user's own ones, and lists from the server. */
export function FoodDiscoverSections({
  favoriteFoods = [],
  recentFoods = [],
  headerTrailing,
  ...row
}: FoodDiscoverSectionsProps) {
  const { t } = useI18n();
  const discover = useFoodDiscover();
  const [picked, setPicked] = useState<string | null>(null);

  const offered = discoverSections(discover.data);
  const others = offered.filter(({ sectionKey }) => sectionKey !== OWN_FOODS && TITLES.has(sectionKey));
  const ownFoodsOnServer = offered.find(({ sectionKey }) => sectionKey === OWN_FOODS)?.foods;
  const ownFoods = mergeFoodLists(favoriteFoods, recentFoods, ownFoodsOnServer).slice(0, MAX_OWN_FOODS);
  const sections = ownFoods.length > 0 ? [{ sectionKey: OWN_FOODS, foods: ownFoods }, ...others] : others;
  const shown = sections.find(({ sectionKey }) => sectionKey === picked) ?? sections[0];
  const drawn = useIncrementalRowCount(shown?.foods.length ?? 0, shown?.sectionKey);

  return (
    <View className="gap-12">
      {shown && headerTrailing ? <View className="items-end">{headerTrailing}</View> : null}
      {sections.length > 1 ? (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          accessibilityRole="tablist"
          // A `ScrollView` clips touches, too: the padding makes room for the tabs' `hitSlop`.
          className="-my-4"
          contentContainerClassName="gap-8 py-4"
        >
          {sections.map(({ sectionKey }) => (
            <SectionTab
              key={sectionKey}
              title={t(TITLES.get(sectionKey) ?? "mobile.foodLog.history")}
              isShown={sectionKey === shown?.sectionKey}
              onPress={() => {
                haptics.selection();
                setPicked(sectionKey);
              }}
            />
          ))}
        </ScrollView>
      ) : null}
      {shown ? (
        <ListGroup>
          {shown.foods.slice(0, drawn).map((food) => (
            <FoodResultRow key={food.id} food={food} {...row} />
          ))}
        </ListGroup>
      ) : null}
      {discover.isError && !discover.data ? (
        <LoadFailed text={t("foodSearch.failed")} onRetry={() => discover.refetch()} />
      ) : null}
    </View>
  );
}
