import { useState } from "react";
import type { MealRow } from "@/domain/nutrition/plan-form";
import { mealOnAllDays } from "@/domain/nutrition/plan-view";
import { useI18n } from "@/i18n/provider";
import type { MenuItem } from "@/ui/menu/menu-item";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CoachDeleteMealDialog } from "./CoachDeleteMealDialog";
import { CoachMealNameDialog } from "./CoachMealNameDialog";

/** Each resolves to whether it succeeded, after the outcome was reported. */
export interface MealManagement {
  onAddMeal: (meal: { name: string; isAcrossWeek: boolean }) => Promise<boolean>;
  onRenameMeal: (change: { meals: readonly MealRow[]; name: string }) => Promise<boolean>;
  onDeleteMeal: (deletion: { meal: MealRow; meals: readonly MealRow[] }) => Promise<boolean>;
}

type Question =
  | { action: "create" }
  // A retry uses the meals found at first, since their names may have changed by then.
  | { action: "rename" | "delete"; meal: MealRow; onAllDays: readonly MealRow[] };

interface ManagedMeals extends Partial<MealManagement> {
  /** The meals of all days. */
  planMeals: readonly MealRow[];
  /** Called when meals were added or deleted. */
  onMealsChanged: () => void;
}

/** Adding, renaming and deleting meals: the menu items and the dialogs. */
export function useMealManagement({
  planMeals,
  onAddMeal,
  onRenameMeal,
  onDeleteMeal,
  onMealsChanged,
}: ManagedMeals) {
  const { t } = useI18n();
  const { opened: question, open: ask, close } = useDisclosure<Question>();
  const { shown, opening } = useRetainedValue(question);
  const [isPending, setIsPending] = useState(false);

  /** True if it succeeded while its dialog was still open. */
  const run = async (write: Promise<boolean> | undefined): Promise<boolean> => {
    setIsPending(true);
    const isDone = Boolean(await write);
    setIsPending(false);
    return isDone && close();
  };
  const save = async (choice: { name: string; isAcrossWeek: boolean }) => {
    if (shown?.action !== "rename") {
      if (await run(onAddMeal?.(choice))) onMealsChanged();
      return;
    }
    await run(onRenameMeal?.({ meals: affected(shown, choice.isAcrossWeek), name: choice.name }));
  };

  const about = (action: "rename" | "delete", meal: MealRow) => () =>
    ask({ action, meal, onAllDays: mealOnAllDays(meal, planMeals) });

  const itemsFor = (meal: MealRow): { first: MenuItem[]; last: MenuItem[] } => {
    if (!onAddMeal) return { first: [], last: [] };
    return {
      first: [
        {
          value: "add",
          icon: "ph-plus",
          label: t("coach.nutrition.editor.addMeal"),
          onPress: () => ask({ action: "create" }),
        },
        {
          value: "rename",
          icon: "ph-pencil-simple",
          label: t("coach.nutrition.editor.renameMeal"),
          onPress: about("rename", meal),
        },
      ],
      last: [
        {
          value: "delete",
          icon: "ph-trash",
          label: t("coach.nutrition.editor.deleteMeal"),
          destructive: true,
          onPress: about("delete", meal),
        },
      ],
    };
  };

  const dialogProps = { open: question !== null, isPending, onClose: close };
  const dialog = () => {
    if (!shown) return null;
    if (shown.action !== "delete")
      return (
        <CoachMealNameDialog
          key={opening}
          {...dialogProps}
          mode={shown.action}
          meal={shown.action === "rename" ? shown.meal : null}
          onSave={(choice) => void save(choice)}
        />
      );
    return (
      <CoachDeleteMealDialog
        key={opening}
        {...dialogProps}
        meal={shown.meal}
        foodCount={(isAcrossWeek) => affected(shown, isAcrossWeek).flatMap(({ foods }) => foods).length}
        onConfirm={async (isAcrossWeek) => {
          const { meal } = shown;
          if (await run(onDeleteMeal?.({ meal, meals: affected(shown, isAcrossWeek) }))) onMealsChanged();
        }}
      />
    );
  };

  return { add: () => ask({ action: "create" }), itemsFor, isPending, dialog: dialog() };
}

const affected = (
  { meal, onAllDays }: Extract<Question, { meal: MealRow }>,
  isAcrossWeek: boolean,
): readonly MealRow[] => (isAcrossWeek ? onAllDays : [meal]);
