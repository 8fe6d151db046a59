import type { ReactNode } from "react";
import { View } from "react-native";
import { foodNameForQuery } from "@/domain/nutrition/food-names";
import type { Food } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { ListGroup } from "@/ui/ListGroup";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { FoodRowCard } from "./FoodRowCard";
import { foodRowSubtitle } from "./food-row-subtitle";

export interface FoodRowActions {
  /** The plus of a row; true when the food was added. */
  onAddFood: (food: Food) => boolean | Promise<boolean>;
  onOpenFood?: (food: Food) => void;
}

interface FoodRowProps extends FoodRowActions {
  food: Food;
  /** Shows and opens the food by the name that matches this text. */
  searchText?: string;
}

function FoodRow({ food, searchText = "", onAddFood, onOpenFood }: FoodRowProps) {
  const { t, locale } = useI18n();
  const name = foodNameForQuery(food.name, searchText, locale);
  const details = foodRowSubtitle(food, t);
  const opened = searchText ? { ...food, displayName: name } : food;
  return (
    <FoodRowCard
      title={name}
      subtitle={details}
      isVerified={food.isVerified}
      rowLabel={t("mobile.addFood.openLabel", { name })}
      addLabel={t("mobile.addFood.addLabel", { name, details })}
      onPress={onOpenFood && (() => onOpenFood(opened))}
      onAdd={() => onAddFood(food)}
    />
  );
}

export interface FoodSection {
  title: string;
  foods: readonly Food[];
}

/** The first `count` foods across all sections, without empty sections. */
function firstOf(sections: readonly FoodSection[], count: number): FoodSection[] {
  let left = count;
  return sections.flatMap((section) => {
    const foods = section.foods.slice(0, left);
    left -= foods.length;
    return foods.length > 0 ? { ...section, foods } : [];
  });
}

export const FoodSectionTitle = ({ children }: { children: string }) => (
  <Text variant="overline" tone="secondary" numberOfLines={1} accessibilityRole="header">
    {children}
  </Text>
);

interface FoodSectionsProps extends Omit<FoodRowProps, "food"> {
  sections: readonly FoodSection[];
  /** Another name restarts the incremental rendering at the top. */
  listName: string;
  /** Rendered once all foods are. */
  children?: ReactNode;
}

/** Foods under their titles. A long list is rendered incrementally while scrolling. */
export function FoodSections({ sections, listName, children, ...row }: FoodSectionsProps) {
  const total = sections.reduce((count, { foods }) => count + foods.length, 0);
  const drawn = useIncrementalRowCount(total, listName);
  const touches = usePointerEventsOnceSeen(sections.flatMap(({ foods }) => foods.map(({ id }) => id)).join());
  return (
    <>
      {firstOf(sections, drawn).map(({ title, foods }) => (
        <View key={title} pointerEvents={touches} className="gap-8">
          <FoodSectionTitle>{title}</FoodSectionTitle>
          <ListGroup>
            {foods.map((food) => (
              <FoodRow key={food.id} food={food} {...row} />
            ))}
          </ListGroup>
        </View>
      ))}
      {drawn >= total ? children : null}
    </>
  );
}
