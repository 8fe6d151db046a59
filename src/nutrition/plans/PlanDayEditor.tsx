import { useState } from "react";
import { View } from "react-native";
import { sortPlanMealsBySlot } from "@/domain/nutrition/plan-meals";
import type { NutritionPlanView } from "@/domain/nutrition/plan-view";
import { mealsForDay } from "@/domain/nutrition/plan-week";
import type { WeekDayType } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { AdminModal } from "@/ui/staff/AdminModal";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CoachFoodPickerModal } from "./CoachFoodPickerModal";
import { CoachNutritionMealList } from "./CoachNutritionMealList";
import { CopyDayForm } from "./CopyDayForm";
import { NutritionDayTabs } from "./NutritionDayTabs";
import { usePlanFoods } from "./use-plan-foods";
import { usePlanMeals } from "./use-plan-meals";

export interface PlanDayEditorProps {
  clientId: string;
  plan: NutritionPlanView;
  day: WeekDayType;
  onDayChange: (day: WeekDayType) => void;
  /** Clients edit their own plan, on a card of the caller. */
  isSelf: boolean;
}

/** Chooses a day of a plan and changes its meals and foods. */
export function PlanDayEditor({ clientId, plan, day, onDayChange, isSelf }: PlanDayEditorProps) {
  const { t } = useI18n();
  const [pickerMealId, setPickerMealId] = useState<string | null>(null);
  const { isOpen: isCopyOpen, open: openCopy, close: closeCopy } = useDisclosure();
  const copying = useRetainedValue(isCopyOpen);
  const dayMeals = sortPlanMealsBySlot(mealsForDay(plan.meals, day));
  const failedText = t(isSelf ? "app.soloPlan.step1Error" : "coach.clientDetail.planSaveError");
  const foods = usePlanFoods({ clientId, plan, failedText });
  const { management, isWriting } = usePlanMeals({ clientId, plan, day, dayMeals, failedText });
  const pickerMeal = dayMeals.find(({ localId }) => localId === pickerMealId);
  const inset = cn(isSelf && "px-16");

  return (
    <View className="gap-12">
      <View className={inset}>
        <NutritionDayTabs segmented value={day} onChange={onDayChange} />
      </View>
      {foods.error ? (
        <Text tone="error" role="alert" className={cn("text-13", inset)}>
          {foods.error}
        </Text>
      ) : null}
      <CoachNutritionMealList
        meals={dayMeals}
        planMeals={plan.meals}
        actionsDisabled={foods.isWriting || isWriting}
        isEmbedded={isSelf}
        onAddFood={setPickerMealId}
        onRemoveFood={(_meal, food) => void foods.remove(food)}
        onCloneFood={(...ids) => void foods.copy(...ids)}
        onCopyDay={dayMeals.length > 0 ? () => openCopy(true) : null}
        {...management}
      />
      <CoachFoodPickerModal
        open={pickerMealId !== null}
        onClose={() => setPickerMealId(null)}
        onAdd={(picked) => foods.add(pickerMeal, picked)}
        mealId={pickerMealId}
        mealOptions={dayMeals.map(({ localId, name }) => ({ value: localId, label: name }))}
        onMealChange={setPickerMealId}
      />
      <AdminModal
        open={isCopyOpen}
        onClose={closeCopy}
        title={t("plans.copyDayTitle")}
        description={t("plans.copyDayNote")}
      >
        {copying.shown ? (
          <CopyDayForm
            key={copying.opening}
            planId={plan.id}
            defaultSourceDayType={day}
            onCancel={closeCopy}
            onCopied={(target) => {
              if (closeCopy()) onDayChange(target);
            }}
          />
        ) : null}
      </AdminModal>
    </View>
  );
}
