import { useState } from "react";
import { type CalculatorForm, emptyCreateForm, previewTargets } from "@/domain/nutrition/calculator-form";
import { Button } from "@/ui/Button";
import { Case, useBenchValue, useCalls } from "@/ui/workbench/Case";
import { CoachFoodPickerModal } from "./CoachFoodPickerModal";
import { CoachNutritionCreateModal } from "./CoachNutritionCreateModal";
import { NutritionBmiForm } from "./NutritionBmiForm";
import type { PickedFood } from "./picked-food";

const MEALS = ["Breakfast", "Lunch with a rather long name", "Dinner"].map((label) => ({
  value: label,
  label,
}));
const FILLED = { ...emptyCreateForm(), name: "Alex 1", weightKg: "75", heightCm: "175", ageYears: "30" };

const SHEETS = {
  own: { isSelf: true, lockedClientId: "user-mia" },
  client: { lockedClientId: "user-jonas", lockedClientName: "Jonas Keller" },
  template: { existingTemplateNames: ["Leo 1"] },
  edit: { mode: "edit", seedForm: FILLED },
} as const;

/** The forms of new plans and templates. The profile and the foods need a signed-in user. */
export default function PlanFormsBench() {
  const calls = useCalls();
  const [form, setForm] = useState<CalculatorForm>(FILLED);
  const [opened, setOpened] = useBenchValue<string | null>(null, "opened");
  const [meal, setMeal] = useBenchValue(MEALS[0]?.value ?? "", "meal");
  const close = () => setOpened(null);
  const add = (isRefused: boolean) => async (foods: PickedFood[]) => {
    calls("onAdd")(foods.map(({ id, quantity, unit }) => `${id} ${quantity} ${unit}`).join(", "));
    if (isRefused) throw Object.assign(new Error("The meal is full."), { undo: calls("undo") });
    return calls("undo");
  };
  return (
    <>
      <Case name="calculator">
        <NutritionBmiForm
          form={form}
          onChange={(field, value) => setForm((before) => ({ ...before, [field]: value }))}
          preview={previewTargets(form)}
        />
      </Case>
      <Case name="sheets" className="flex-row flex-wrap gap-8">
        {[...Object.keys(SHEETS), "foods", "refused"].map((name) => (
          <Button key={name} variant="tonal" onPress={() => setOpened(name)}>
            {name}
          </Button>
        ))}
        {Object.entries(SHEETS).map(([name, props]) => (
          <CoachNutritionCreateModal
            key={name}
            {...props}
            open={opened === name}
            onClose={close}
            onSubmit={calls("onSubmit")}
            pending={false}
          />
        ))}
        <CoachFoodPickerModal
          open={opened === "foods" || opened === "refused"}
          onClose={close}
          onAdd={add(opened === "refused")}
          mealId={meal}
          mealOptions={MEALS}
          onMealChange={setMeal}
        />
      </Case>
    </>
  );
}
