import { useState } from "react";
import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { typedAmount } from "@/domain/nutrition/typed-amount";
import { useI18n } from "@/i18n/provider";
import { LogSheetPrimaryButton } from "@/logging/sheet/LogSheetPrimaryButton";
import { Button } from "@/ui/Button";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import { FoodStepGate } from "./FoodStepGate";
import type { FoodStepProps } from "./food-step";
import { useFoodLogFlow } from "./use-food-log-flow";

type Macro = "protein" | "carbs" | "fat";

/** The typed values. The energy is calculated from the macros until it is edited. */
function useMacroForm() {
  const [texts, setTexts] = useState({ protein: "", carbs: "", fat: "" });
  const [typedCalories, setTypedCalories] = useState<string | null>(null);
  const protein = typedAmount(texts.protein);
  const carbs = typedAmount(texts.carbs);
  const fat = typedAmount(texts.fat);
  const fromMacros = roundTo(4 * (protein ?? 0) + 4 * (carbs ?? 0) + 9 * (fat ?? 0));
  const calories = typedCalories === null ? fromMacros : typedAmount(typedCalories);
  const areMacrosRead = protein !== null && carbs !== null && fat !== null;
  return {
    texts,
    type: (macro: Macro, text: string) => setTexts((old) => ({ ...old, [macro]: text })),
    caloriesText: typedCalories ?? (fromMacros > 0 ? String(fromMacros) : ""),
    typeCalories: setTypedCalories,
    fromMacros,
    areCaloriesTyped: typedCalories !== null,
    areCaloriesWrong: calories === null,
    isEmpty: [...Object.values(texts), typedCalories ?? ""].every((text) => text.trim() === ""),
    /** Null until it can be logged. */
    entered: areMacrosRead && calories ? { protein, carbs, fat, calories } : null,
  };
}

/** Logs macros and energy without a food. */
export const FoodLogQuickMacroBody = (step: FoodStepProps) => (
  <FoodStepGate>
    <QuickMacros {...step} />
  </FoodStepGate>
);

function QuickMacros({ slot, onDone }: FoodStepProps) {
  const { t } = useI18n();
  const { defaultSlot, logQuickMacros, logNutrition } = useFoodLogFlow({ slot });
  const form = useMacroForm();
  const { entered } = form;
  useUnsaved(!form.isEmpty, logNutrition.isPending);

  const log = async () => {
    if (entered && (await logQuickMacros({ ...entered, mealTiming: defaultSlot }))) onDone();
  };
  const macroField = (macro: Macro): TextFieldProps => ({
    numeric: true,
    size: "small",
    label: t(`app.searchSheet.${macro}`),
    value: form.texts[macro],
    onChangeText: (text) => form.type(macro, text),
    error: typedAmount(form.texts[macro]) === null,
    containerClassName: "min-w-0 flex-1",
  });
  return (
    <SheetScroll className="flex-1" contentContainerClassName="grow gap-16">
      <Text variant="body-sm" tone="secondary">
        {t("app.logSheet.log.quickMacroHint")}
      </Text>
      <View className="flex-row gap-12">
        <TextField {...macroField("protein")} />
        <TextField {...macroField("carbs")} />
      </View>
      <View className="flex-row gap-12">
        <TextField {...macroField("fat")} />
        <View className="min-w-0 flex-1 items-start">
          <TextField
            numeric
            size="small"
            label={t("app.searchSheet.calories")}
            value={form.caloriesText}
            onChangeText={form.typeCalories}
            error={form.areCaloriesWrong}
            helperText={
              !form.areCaloriesTyped && form.fromMacros > 0 ? t("app.logSheet.log.autoCalories") : undefined
            }
          />
          {form.areCaloriesTyped ? (
            <Button size="small" className="-ms-8 mt-4 px-8" onPress={() => form.typeCalories(null)}>
              {t("app.logSheet.log.resetAutoCalories")}
            </Button>
          ) : null}
        </View>
      </View>
      <LogSheetPrimaryButton disabled={!entered} pending={logNutrition.isPending} onPress={log}>
        {t("app.searchSheet.logFood")}
      </LogSheetPrimaryButton>
    </SheetScroll>
  );
}
