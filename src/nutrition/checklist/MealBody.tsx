import Animated, { FadeIn, LayoutAnimationConfig, LinearTransition } from "react-native-reanimated";
import { formatEatenFoodDetail, formatPlanFoodDetail } from "@/domain/nutrition/plan-meals";
import type { PlannedFoodStatus, PlannedMealEntry } from "@/domain/nutrition/planned-meals";
import type { MealLog } from "@/domain/nutrition/records";
import { foodsOfMealLog, type SoloSlotFood } from "@/domain/nutrition/solo-slots";
import { LazySheet, lazyPart } from "@/frame/lazy";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import type { FoodToCorrect } from "../logged/LoggedFoodEditSheet";
import { loggedFoodKey } from "../logged/logged-food-key";
import { useFoodRemoval } from "../logged/use-food-removal";
import { plannedFoodName } from "../meal-requests";
import { MealPlanExtraFoodRow } from "./MealPlanExtraFoodRow";
import { MealPlanFoodRow } from "./MealPlanFoodRow";

const editSheet = lazyPart(async () => (await import("../logged/LoggedFoodEditSheet")).LoggedFoodEditSheet);

const MOVING = LinearTransition.duration(200);
const ENTERING = FadeIn.duration(160);

interface MealBodyProps {
  entry: PlannedMealEntry;
  extras: readonly SoloSlotFood[];
  mealLogs: readonly MealLog[];
  isoDate: DayKey;
  isInteractive: boolean;
  /** Whether the client may log in other amounts than planned. */
  canLogExtraFood: boolean;
  hasCoach: boolean;
  /** Marks foods eaten outside a coach's plan. */
  fromCoach: boolean;
  onSetStatus: (food: PlannedFoodStatus, next: PlannedFoodStatus["status"]) => void;
  /** Called when an eaten food is opened to be changed or deleted. */
  onCorrect: () => void;
}

/** The foods of one meal: the planned ones to tick off, and those eaten outside the plan. */
export function MealBody({
  entry,
  extras,
  mealLogs,
  isoDate,
  isInteractive,
  canLogExtraFood,
  hasCoach,
  fromCoach,
  onSetStatus,
  onCorrect,
}: MealBodyProps) {
  const { t, locale } = useI18n();
  const removal = useFoodRemoval({ isoDate });
  const { opened: edited, open, close: closeEditor } = useDisclosure<FoodToCorrect>();
  const edit = (food: FoodToCorrect) => {
    onCorrect();
    open(food);
  };

  /** The logged food behind a ticked one, if its log is known. */
  const eatenAs = ({ status, mealLogId, logFood }: PlannedFoodStatus): FoodToCorrect | undefined => {
    const log = status === "accepted" && logFood && mealLogs.find(({ id }) => id === mealLogId);
    if (!log) return undefined;
    const foods = foodsOfMealLog(log, locale, t);
    const ticks = foods.flatMap(({ id, logFood: eaten }) => {
      const planned = entry.foodStatuses.find((other) => other.logFood === eaten)?.foodRow.id;
      return planned ? [[id, planned] as const] : [];
    });
    const food = foods.find((one) => one.logFood === logFood);
    return food && { ...food, ticks: new Map(ticks) };
  };
  return (
    <>
      {/* Rows that are there when the card or another meal appears aren't animated one by one. */}
      <LayoutAnimationConfig skipEntering>
        <Animated.View layout={MOVING}>
          <Animated.View key={entry.id} entering={ENTERING}>
            <LayoutAnimationConfig skipEntering>
              {entry.foodStatuses.map((food, index) => {
                const { foodRow, status, logFood } = food;
                const eaten = isInteractive && canLogExtraFood ? eatenAs(food) : undefined;
                return (
                  <MealPlanFoodRow
                    key={foodRow.id || foodRow.localId || index}
                    foodName={plannedFoodName(foodRow, locale, t)}
                    foodDetail={
                      status === "accepted" && logFood
                        ? formatEatenFoodDetail(foodRow, logFood, t)
                        : formatPlanFoodDetail(foodRow, t)
                    }
                    status={status}
                    isInteractive={isInteractive && Boolean(foodRow.id)}
                    onToggleEaten={() => onSetStatus(food, status === "accepted" ? "pending" : "accepted")}
                    onToggleSkipped={() => onSetStatus(food, status === "skipped" ? "pending" : "skipped")}
                    onEdit={eaten && (() => edit(eaten))}
                  />
                );
              })}
              {entry.itemCount + extras.length === 0 ? (
                <Text tone="secondary" className="py-8 text-13">
                  {t("coach.nutrition.editor.noFoodsYet")}
                </Text>
              ) : null}
              {extras.map((food) => (
                <MealPlanExtraFoodRow
                  key={loggedFoodKey(food)}
                  name={food.name}
                  calories={food.macros.calories}
                  isBusy={removal.busyLogId !== null && removal.busyLogId === food.mealLog.id}
                  isOffPlan={fromCoach}
                  isWaitingForCoach={hasCoach && food.waitingForCoach}
                  onEdit={() => edit(food)}
                  onDelete={() => {
                    onCorrect();
                    removal.ask(food);
                  }}
                />
              ))}
            </LayoutAnimationConfig>
          </Animated.View>
        </Animated.View>
      </LayoutAnimationConfig>
      <LazySheet
        part={editSheet}
        isOpen={edited !== null}
        props={{ food: edited, isoDate, onClose: closeEditor }}
      />
      {removal.dialog}
    </>
  );
}
