import { useIsFocused } from "expo-router";
import { useEffect, useRef } from "react";
import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { inferPlanMealKey, planMealLabel } from "@/domain/nutrition/plan-meals";
import {
  extraLoggedFoodsForEntry,
  mealToAddTo,
  type PlannedMealEntry,
} from "@/domain/nutrition/planned-meals";
import type { MealLog, PlanMeal } from "@/domain/nutrition/records";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { useDailyLog } from "@/hooks/day/daily-logs";
import { useCanLogExtraFood } from "@/hooks/logging-permissions";
import { useAdherence } from "@/hooks/nutrition/nutrition";
import { hasBeenFetched } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Card } from "@/ui/Card";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { SectionHeader } from "@/ui/SectionHeader";
import { Text } from "@/ui/Text";
import { MealPlanMealTabs } from "@/ui/tabs/MealPlanMealTabs";
import { AddToSlotButton } from "../logged/AddToSlotButton";
import { MealBody } from "./MealBody";
import { usePlannedMealLogging } from "./use-planned-meal-logging";
import { useShownMeal } from "./use-shown-meal";

/** Haptic feedback when a meal becomes fully eaten while the card is on screen. */
function useEatenHaptic(entries: readonly PlannedMealEntry[], isoDate: DayKey, isReady: boolean) {
  const isFocused = useIsFocused();
  const seen = useRef<{ isoDate: DayKey; eaten: Set<string> } | null>(null);
  useEffect(() => {
    if (!isReady) return;
    const eaten = new Set(entries.filter(({ isEaten }) => isEaten).map(({ id }) => id));
    const before = seen.current;
    seen.current = { isoDate, eaten };
    const isNew = before?.isoDate === isoDate && [...eaten].some((id) => !before.eaten.has(id));
    if (isNew && isFocused) haptics.success();
  }, [entries, isoDate, isReady, isFocused]);
}

/** A meal's planned time, else that of its slot, and its energy. */
function MealLine({ entry: { meal, slotTime, totals } }: { entry: PlannedMealEntry }) {
  const { t } = useI18n();
  const planned = /^\d{1,2}:\d{2}/.exec(meal.mealTiming ?? "")?.[0].padStart(5, "0");
  const energy = t("app.day.mealCalories", { calories: roundTo(totals.calories) });
  return (
    <View className="flex-row items-center gap-6">
      <Icon n="ph-clock" s={14} className="text-m-muted" />
      <Text tone="secondary" className="text-12 tabular-nums">
        {`${planned ?? slotTime} · ${energy}`}
      </Text>
    </View>
  );
}

function EditLink({ onPress }: { onPress: () => void }) {
  const { t } = useI18n();
  return (
    <Pressable
      pressScale="button"
      hitSlop={{ top: 14, bottom: 14, left: 8, right: 8 }}
      accessibilityLabel={t("mobile.ownMealPlan.edit")}
      onPress={onPress}
    >
      <Text tone="brand" numberOfLines={1} className="font-semibold text-13">
        {t("mobile.ownMealPlan.edit")}
      </Text>
    </Pressable>
  );
}

interface MealPlanCardProps {
  isoDate: DayKey;
  /** Only today's foods can be ticked off and added to. */
  isToday: boolean;
  /** The meals of the whole plan. */
  meals?: readonly PlanMeal[] | null;
  mealLogs?: readonly MealLog[];
  fromCoach?: boolean;
  /** Without a card of its own. */
  isEmbedded?: boolean;
  onEditPlan?: (() => void) | null;
}

/** The meals planned for a day, to be ticked off food by food. */
export function MealPlanCard({
  isoDate,
  isToday,
  meals,
  mealLogs = [],
  fromCoach = false,
  isEmbedded = false,
  onEditPlan = null,
}: MealPlanCardProps) {
  const { t, locale } = useI18n();
  const { canLogExtraFood, isRefused, hasCoach } = useCanLogExtraFood();
  const adherence = useAdherence({ date: isoDate });
  const log = useDailyLog({ date: isoDate });
  // Ready once adherence and log are loaded: until then an eaten food would look open. If they can't be loaded, the
  // card is usable all the same.
  const isReady =
    (adherence.data !== undefined || adherence.isFetched) &&
    (hasBeenFetched(log) || log.errorUpdateCount > 0);
  const { entries, shown, select } = useShownMeal(
    { meals, isoDate, adherenceRow: adherence.data, mealLogs },
    { isToday, isReady },
  );
  const { setFoodStatus } = usePlannedMealLogging({ isoDate, mealLogs });
  useEatenHaptic(entries, isoDate, isReady);

  const total = entries.reduce((sum, { itemCount }) => sum + itemCount, 0);
  if (!shown || total === 0) return null;
  const eaten = entries.reduce((sum, { eatenCount }) => sum + eatenCount, 0);
  const target = mealToAddTo(shown);
  /** Keeps the meal selected after an action in it: restarts the hour after which another one is chosen. */
  const stay = () => select(shown.id);
  const title = t(fromCoach ? "app.day.coachMealPlan" : "app.day.yourMealPlan");

  const content = (
    <>
      <SectionHeader
        title={title}
        info={t("app.day.dailyMealsInfo")}
        meta={t("app.day.mealsEatenOf", { eaten: isReady ? eaten : "—", total })}
        extra={onEditPlan ? <EditLink onPress={onEditPlan} /> : null}
      />
      {entries.length > 1 ? (
        <MealPlanMealTabs
          tabs={entries.map((entry) => {
            const label = planMealLabel(entry.meal, t);
            const spoken = entry.isEaten ? t("app.day.mealDone", { meal: label }) : label;
            return { id: entry.id, label, isDone: entry.isEaten, accessibilityLabel: spoken };
          })}
          selectedTabId={shown.id}
          onSelect={select}
          accessibilityLabel={title}
        />
      ) : null}
      {shown.isUnplanned ? null : <MealLine entry={shown} />}
      <MealBody
        entry={shown}
        extras={extraLoggedFoodsForEntry(shown, { entries, mealLogs }, locale, t)}
        mealLogs={mealLogs}
        isoDate={isoDate}
        isInteractive={isToday && isReady}
        canLogExtraFood={canLogExtraFood}
        hasCoach={hasCoach}
        fromCoach={fromCoach}
        onSetStatus={(food, next) => {
          stay();
          void setFoodStatus(shown, food, next);
        }}
        onCorrect={stay}
      />
      {isToday && !isRefused ? (
        <AddToSlotButton
          label={t("app.day.addToSlot", { slot: planMealLabel(target, t) })}
          onPress={() => {
            stay();
            openLogSheet({ k: "log.search", slot: inferPlanMealKey(target) });
          }}
        />
      ) : null}
    </>
  );
  return isEmbedded ? (
    <View className="gap-12">{content}</View>
  ) : (
    <Card className="gap-12 p-16">{content}</Card>
  );
}
