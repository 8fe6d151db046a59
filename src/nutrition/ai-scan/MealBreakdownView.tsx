import { useState } from "react";
import { View } from "react-native";
import type { MealSlotOption } from "@/domain/nutrition/food-log";
import type { MealNutrition } from "@/domain/nutrition/meal-breakdown";
import { macroSharesFromTotals } from "@/domain/nutrition/recipe-ingredients";
import type { Food, FoodScanItem, FoodScanResult } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { MacroLineCard } from "@/ui/charts/macros/MacroLineCard";
import { haptics } from "@/ui/haptics";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { BreakdownFooter } from "./BreakdownFooter";
import { EatenRow } from "./EatenRow";
import { FoodPickerSheet } from "./FoodPickerSheet";
import { MealPhoto } from "./MealPhoto";
import { MealSlotChips } from "./MealSlotChips";
import { NotEatenRow } from "./NotEatenRow";
import { useChosenSlot } from "./use-chosen-slot";
import { useMealBreakdownDraft } from "./use-meal-breakdown-draft";

export interface ConfirmedMeal {
  mealSlot: MealSlotOption | null;
  mealTiming: string;
  items: FoodScanItem[];
  totals: MealNutrition;
}

export interface MealBreakdownViewProps {
  /** A new result starts a new list. */
  result: FoodScanResult;
  photoUri?: string;
  logging?: boolean;
  /** The meals of today's plan. */
  mealSlots?: readonly MealSlotOption[];
  plansLoading?: boolean;
  /** The meal that the sheet's title names. */
  fallbackMealTiming?: string;
  onSlotChange?: (slot: string) => void;
  /** The `localId`s of foods that an earlier try has logged. */
  loggedIds?: readonly string[];
  /** Shown below everything else. */
  remark?: string;
  onConfirm?: (meal: ConfirmedMeal) => void;
  /** Nothing is left to log. */
  onDone?: () => void;
}

const NEW = "new";
const NONE: readonly never[] = [];

/** The foods of an analysed meal, to be corrected and logged. */
export function MealBreakdownView({
  result,
  photoUri = "",
  logging = false,
  mealSlots = NONE,
  plansLoading = false,
  fallbackMealTiming = "snack",
  onSlotChange,
  loggedIds = NONE,
  remark,
  onConfirm,
  onDone,
}: MealBreakdownViewProps) {
  const { t, locale } = useI18n();
  const draft = useMealBreakdownDraft({ result, locale, loggedIds });
  const { eatenItems, notEatenItems, totals } = draft;
  const slot = useChosenSlot(mealSlots, fallbackMealTiming);
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const [pickerTarget, setPickerTarget] = useState<string | null>(null);
  const toggle = (id: string) => setExpandedId((open) => (open === id ? null : id));

  const count = draft.loggableItems.length;
  const isDone = count === 0 && loggedIds.length > 0 && !draft.hasUnreadable;
  useUnsaved(!isDone, logging);
  const confirm = () => {
    if (logging) return;
    if (isDone) return onDone?.();
    if (count === 0) return;
    onConfirm?.({
      mealSlot: slot.chosen,
      mealTiming: slot.chosen?.mealKey ?? fallbackMealTiming,
      items: draft.itemsForLogging(),
      totals: draft.totalsForLogging(),
    });
  };
  const pick = (food: Food) => {
    if (pickerTarget === NEW) draft.addFood(food);
    else if (pickerTarget) draft.replaceWithFood(pickerTarget, food);
    void haptics.selection();
    setPickerTarget(null);
  };

  return (
    <>
      <SheetScroll
        className="flex-1"
        showsVerticalScrollIndicator={false}
        contentContainerClassName="gap-16 pb-16"
      >
        {photoUri ? <MealPhoto uri={photoUri} className="aspect-video" /> : null}
        <Card className="p-16">
          <MacroLineCard
            macros={totals}
            shares={macroSharesFromTotals(totals)}
            caption={t("dashboard.total")}
          />
        </Card>
        <Card pointerEvents={logging ? "none" : "auto"}>
          {eatenItems.map((item, index) => (
            <EatenRow
              key={item.id}
              draftItem={item}
              index={index}
              isExpanded={item.id === expandedId}
              isLogged={draft.isLogged(item)}
              disabled={logging}
              edits={draft.edits}
              onToggle={toggle}
              onReplace={setPickerTarget}
            />
          ))}
        </Card>
        {notEatenItems.length > 0 ? (
          <View className="rounded-card border border-border border-dashed">
            {notEatenItems.map((item, index) => (
              <NotEatenRow
                key={item.id}
                draftItem={item}
                isFirst={index === 0}
                disabled={logging}
                onRestore={() => draft.markEaten(item.id)}
              />
            ))}
          </View>
        ) : null}
        {mealSlots.length > 0 ? (
          <MealSlotChips
            mealSlots={mealSlots}
            chosen={slot.chosen}
            disabled={logging}
            onChoose={(chosen) => {
              slot.tap(chosen);
              onSlotChange?.(chosen.mealKey);
            }}
          />
        ) : null}
        {remark ? (
          <Text variant="caption" tone="secondary" className="text-center">
            {remark}
          </Text>
        ) : null}
      </SheetScroll>
      <BreakdownFooter
        count={count}
        isDone={isDone}
        logging={logging}
        disabled={logging || plansLoading || draft.hasUnreadable || (count === 0 && !isDone)}
        onAdd={() => setPickerTarget(NEW)}
        onConfirm={confirm}
      />
      <FoodPickerSheet
        open={pickerTarget !== null}
        title={t(pickerTarget === NEW ? "mobile.foodLog.scan.addFood" : "mobile.foodLog.scan.replace")}
        onClose={() => setPickerTarget(null)}
        onSelect={pick}
      />
    </>
  );
}
