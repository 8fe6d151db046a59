import { failureText } from "@/data/device/failure-text";
import { type CreateFoodFormValues, createFoodPayload } from "@/domain/nutrition/food-form";
import { servingAsEntered } from "@/domain/nutrition/logged-serving";
import { useCreateFood } from "@/hooks/nutrition/library";
import { useStableCallback } from "@/hooks/stable-callback";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { CreateFoodForm } from "./CreateFoodForm";
import { FoodStepGate } from "./FoodStepGate";
import type { FoodStepProps } from "./food-step";
import { useFoodLogFlow } from "./use-food-log-flow";

export interface FoodLogCreateBodyProps extends FoodStepProps {
  initialName?: string;
  /** The product's barcode, if one was scanned. */
  barcode?: string;
}

/** Adds a food to the library and one serving of it to the day. */
export const FoodLogCreateBody = (step: FoodLogCreateBodyProps) => (
  <FoodStepGate>
    <FoodToCreate {...step} />
  </FoodStepGate>
);

function FoodToCreate({ slot, initialName, barcode, onDone }: FoodLogCreateBodyProps) {
  const { t, locale } = useI18n();
  const { defaultSlot, labelFor, logFood, logNutrition } = useFoodLogFlow({ slot });
  const create = useCreateFood();
  // The meal may be changed in the title while the food is saved.
  const slotNow = useStableCallback(() => defaultSlot);

  const saveAndLog = async (values: CreateFoodFormValues) => {
    try {
      const food = await create.mutateAsync({
        ...createFoodPayload(values, locale),
        ...(barcode && { barcode }),
      });
      if (!food?.id) throw new Error();
      if (await logFood({ food, ...servingAsEntered(food, values), mealTiming: slotNow() })) onDone();
    } catch (error) {
      toast.error(failureText(error, t("app.createFood.saveFailed")));
    }
  };
  return (
    <SheetScroll className="flex-1">
      <CreateFoodForm
        initialName={initialName}
        saving={create.isPending || logNutrition.isPending}
        submitLabel={t("app.createFood.saveAndAdd", { slot: labelFor(defaultSlot) })}
        onSubmit={saveAndLog}
      />
    </SheetScroll>
  );
}
