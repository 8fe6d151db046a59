import { useState } from "react";
import { View } from "react-native";
import { rememberRecentFood, upsertFoods } from "@/data/device/food-cache";
import { useFoodSearch } from "@/hooks/nutrition/food-search";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { Text } from "@/ui/Text";
import { Case, useCalls } from "@/ui/workbench/Case";
import { AddFoodSheetBody } from "./AddFoodSheetBody";
import { FoodRowCard } from "./FoodRowCard";
import { FoodSearchPanel } from "./FoodSearchPanel";

const LONG = "Wholegrain oat porridge with blueberries, hazelnuts and a spoonful of maple syrup";

function Rows() {
  const calls = useCalls();
  const row = (title: string) => ({
    title,
    subtitle: "389 kcal · 100 g",
    rowLabel: `Open ${title}`,
    addLabel: `Add ${title}`,
    onPress: calls(`open ${title}`),
  });
  return (
    <ListGroup>
      <FoodRowCard {...row("Oats")} isVerified onAdd={() => true} />
      <FoodRowCard {...row("Refused")} onAdd={() => false} />
      <FoodRowCard
        {...row("Slow")}
        icon="ph-cooking-pot"
        onAdd={() => new Promise((added) => setTimeout(() => added(true), 2000))}
      />
      <FoodRowCard {...row(LONG)} isVerified onPress={undefined} />
    </ListGroup>
  );
}

function Panel() {
  const calls = useCalls();
  const foodSearch = useFoodSearch({ browseLimit: 40, searchLimit: 40 });
  return (
    <FoodSearchPanel
      foodSearch={foodSearch}
      onSelect={({ id }) => calls("onSelect")(id)}
      onCreateFood={calls("onCreateFood")}
    />
  );
}

function Sheet() {
  const calls = useCalls();
  const foodSearch = useFoodSearch({ browseLimit: 40, searchLimit: 40 });
  return (
    <AddFoodSheetBody
      foodSearch={foodSearch}
      tools={[{ id: "barcode", icon: "ph-barcode", label: "Scan barcode", onPress: calls("barcode") }]}
      onAddFood={() => true}
      onAddRecipe={() => true}
      onOpenFood={({ id }) => calls("onOpenFood")(id)}
      onOpenRecipe={({ id }) => calls("onOpenRecipe")(id)}
      onCreateFood={calls("onCreateFood")}
      onCreateRecipe={calls("onCreateRecipe")}
      onQuickAdd={calls("onQuickAdd")}
    />
  );
}

const KINDS =
  "Smoked Baked Grilled Boiled Fresh Dried Frozen Spicy Sweet Sour Salted Organic Lean Creamy Crunchy Roasted Steamed Pickled Minced Sliced".split(
    " ",
  );
const FOODS =
  "rice cod beef plum pear kale leek corn beans peas lentils noodles bread ham cheese yoghurt tofu duck crab squash figs dates nuts olives onions".split(
    " ",
  );

/** The foods of a user who has logged for months: the device keeps 500 at most. */
async function fill() {
  const foods = KINDS.flatMap((kind) =>
    FOODS.map((food) => {
      const name = `${kind} ${food}`;
      const texts = { en: name, de: `${name} (de)`, ar: `${name} (ar)` };
      return { id: name, name: texts, calories: 120, protein: 8, carbs: 9, fat: 4, category: "other" };
    }),
  );
  await upsertFoods(foods);
  for (const food of foods.slice(0, 40)) await rememberRecentFood(food);
}

function FullPhone() {
  const [isFull, setIsFull] = useState(false);
  return isFull ? (
    <Text>filled</Text>
  ) : (
    <Button variant="outlined" onPress={() => void fill().then(() => setIsFull(true))}>
      fill
    </Button>
  );
}

/** Rows, the panel that picks one food and the body that adds several. The lists need a signed-in user. */
export default function FoodSearchBench() {
  return (
    <View>
      <Case name="rows">
        <Rows />
      </Case>
      <Case name="panel">
        <Panel />
      </Case>
      <Case name="sheet">
        <Sheet />
      </Case>
      <Case name="full phone">
        <FullPhone />
      </Case>
    </View>
  );
}
