import type { Food } from "@/domain/nutrition/records";
import { Button } from "@/ui/Button";
import { Case, useBenchValue, useCalls } from "@/ui/workbench/Case";
import { CoachRecipeEditorModal } from "../recipes/CoachRecipeEditorModal";
import { BarcodeScannerScreen } from "../scanner/BarcodeScannerScreen";
import { CoachFoodAmountDrawer } from "./CoachFoodAmountDrawer";
import { FoodDetailBody } from "./FoodDetailBody";

const OATS: Food = {
  id: "oats",
  name: { en: "Rolled oats", de: "Haferflocken", ar: "شوفان" },
  brandName: "Northlight",
  servingSize: 100,
  servingUnit: "g",
  calories: 372,
  protein: 13.5,
  carbs: 59,
  fat: 7,
  fiber: 10,
  sugar: 0.7,
  sodium: 2,
  isVerified: true,
};
const EGG: Food = {
  id: "egg",
  name: { en: "Boiled egg with a rather long name that needs two lines", ar: "بيضة مسلوقة" },
  servingSize: 55,
  servingUnit: "eggs",
  calories: 85,
  protein: 7.2,
  carbs: 0.6,
  fat: 6,
};
const DATE_BALLS: Food = {
  id: "balls",
  name: { en: "Date balls" },
  servingSize: 3,
  servingUnit: "piece",
  calories: 210,
  protein: 4.5,
  carbs: 33,
  fat: 7.5,
  sourceType: "user_submitted",
};

const MEALS = ["breakfast", "lunch", "dinner"].map((value) => ({ value, label: value }));
const DAYS = [
  { value: "2026-05-04", label: "Today" },
  { value: "2026-05-03", label: "Yesterday" },
];

/** A food with different amounts. The favourite button and the recipe's search need a signed-in user. */
export default function FoodDetailBench() {
  const calls = useCalls();
  const [meal, setMeal] = useBenchValue("lunch", "meal");
  const [day, setDay] = useBenchValue("2026-05-04", "day");
  const [opened, setOpened] = useBenchValue<string | null>(null, "opened");
  const close = () => setOpened(null);
  return (
    <>
      <Case name="add">
        <FoodDetailBody
          food={OATS}
          destinationLabel="Lunch"
          mealValue={meal}
          mealOptions={MEALS}
          onMealChange={setMeal}
          dateValue={day}
          dateOptions={DAYS}
          onDateChange={setDay}
          onSubmit={calls("onSubmit")}
        />
      </Case>
      <Case name="edit">
        <FoodDetailBody
          food={EGG}
          foodRow={{ quantity: 2, unit: "pcs" }}
          mode="edit"
          onSubmit={calls("onSubmit")}
          onRemove={calls("onRemove")}
        />
      </Case>
      <Case name="counted">
        <FoodDetailBody food={DATE_BALLS} onSubmit={calls("onSubmit")} />
      </Case>
      <Case name="sheets" className="flex-row flex-wrap gap-8">
        {["amount", "recipe", "scanner"].map((name) => (
          <Button key={name} variant="tonal" onPress={() => setOpened(name)}>
            {name}
          </Button>
        ))}
        <CoachFoodAmountDrawer
          open={opened === "amount"}
          food={OATS}
          onBack={close}
          onConfirm={calls("onConfirm")}
          onClose={close}
        />
        <CoachRecipeEditorModal open={opened === "recipe"} onClose={close} />
        <BarcodeScannerScreen
          open={opened === "scanner"}
          onClose={close}
          onFound={calls("onFound")}
          onAddManually={calls("onAddManually")}
        />
      </Case>
    </>
  );
}
