import type { ReactNode } from "react";
import { View } from "react-native";
import { foodNameForQuery } from "@/domain/nutrition/food-names";
import type { Food } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { ListGroup } from "@/ui/ListGroup";
import { useRowsInReach } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { useTouchesOnceSeen } from "@/ui/use-touches-once-seen";
import { FoodRowCard } from "./FoodRowCard";
import { foodRowSubtitle } from "./food-row-subtitle";

export interface FoodRowActions {
  /** The plus of a row; true when the food was added. */
  onAddFood: (food: Food) => boolean | Promise<boolean>;
  onOpenFood?: (food: Food) => void;
}

interface FoodRowProps extends FoodRowActions {
  food: Food;
  /** The food shows under the name that was searched for, and opens under it. */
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

/** The first so many foods of all sections together; what is empty then is left out. */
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
  /** Another list begins at its top again. */
  listName: string;
  /** What follows once all foods are drawn. */
  children?: ReactNode;
}

/** Foods under their titles. Of a long list the rows are drawn as they come near. */
export function FoodSections({ sections, listName, children, ...row }: FoodSectionsProps) {
  const total = sections.reduce((count, { foods }) => count + foods.length, 0);
  const drawn = useRowsInReach(total, listName);
  const touches = useTouchesOnceSeen(sections.flatMap(({ foods }) => foods.map(({ id }) => id)).join());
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
