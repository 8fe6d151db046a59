import { useState } from "react";
import type { AmountUnit } from "@/domain/nutrition/food-amounts";
import {
  type DraftItem,
  draftItemFromFood,
  draftItemsOf,
  isLoggable,
  itemForLogging,
  sumNutrition,
  withAmount,
  withStep,
  withUnit,
} from "@/domain/nutrition/meal-breakdown";
import type { Food, FoodScanItem, FoodScanResult } from "@/domain/nutrition/records";

type Change = (items: readonly DraftItem[]) => readonly DraftItem[];

/** Created once, so that memoized rows re-render only when their own food changes. */
function createEdits(apply: (change: Change) => void) {
  const edit = (id: string, change: (item: DraftItem) => DraftItem) =>
    apply((items) => items.map((item) => (item.id === id ? change(item) : item)));
  return {
    setAmount: (id: string, amount: string) => edit(id, (item) => withAmount(item, amount)),
    stepAmount: (id: string, direction: 1 | -1) => edit(id, (item) => withStep(item, direction)),
    setUnit: (id: string, unit: AmountUnit) => edit(id, (item) => withUnit(item, unit)),
    markNotEaten: (id: string) => edit(id, (item) => ({ ...item, isEaten: false })),
    markEaten: (id: string) => edit(id, (item) => ({ ...item, isEaten: true })),
    replaceWithFood: (id: string, food: Food, locale: string) =>
      edit(id, (item) => draftItemFromFood(food, locale, item)),
    addFood: (food: Food, locale: string) => apply((items) => [...items, draftItemFromFood(food, locale)]),
  };
}

export type BreakdownEdits = ReturnType<typeof createEdits>;

interface BreakdownOptions {
  result: FoodScanResult | null | undefined;
  locale: string;
  /** Foods of the meal that are logged by now, by their `localId`. */
  loggedIds?: readonly string[];
}

/** The foods of an analysed meal while they are corrected. A new result resets them. */
export function useMealBreakdownDraft({ result, locale, loggedIds = [] }: BreakdownOptions) {
  const [draft, setDraft] = useState(() => ({ result, items: draftItemsOf(result) as readonly DraftItem[] }));
  const [edits] = useState(() =>
    createEdits((change) => setDraft((old) => ({ ...old, items: change(old.items) }))),
  );
  const isNew = draft.result !== result;
  if (isNew) setDraft({ result, items: draftItemsOf(result) });

  const isLogged = ({ scanItem }: DraftItem) => loggedIds.includes(scanItem.localId ?? "");
  const eatenItems = draft.items.filter(({ isEaten }) => isEaten);
  const loggableItems = eatenItems.filter((item) => isLoggable(item) && !isLogged(item));
  return {
    ...edits,
    edits,
    replaceWithFood: (id: string, food: Food) => edits.replaceWithFood(id, food, locale),
    addFood: (food: Food) => edits.addFood(food, locale),
    eatenItems,
    notEatenItems: draft.items.filter(({ isEaten }) => !isEaten),
    /** What is still to be logged. */
    loggableItems,
    isLogged,
    /** An amount is invalid, so it is unknown how much was eaten. */
    hasUnreadable: eatenItems.some((item) => item.value === null && !isLogged(item)),
    /** For the whole meal, including foods that are logged already. */
    totals: sumNutrition(eatenItems.filter(isLoggable)),
    totalsForLogging: () => sumNutrition(loggableItems),
    itemsForLogging: (): FoodScanItem[] => loggableItems.map(itemForLogging),
  };
}
