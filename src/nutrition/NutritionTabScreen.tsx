import { useState } from "react";
import { View } from "react-native";
import { loadFailureText } from "@/data/device/failure-text";
import { DAILY_TOTALS_HEIGHT, NutritionDailyTotals } from "@/day/rings/NutritionDailyTotals";
import { useQuickWaterLog } from "@/day/water/use-quick-water-log";
import { WaterGlassCard } from "@/day/water/WaterGlassCard";
import { dateFormatFor } from "@/domain/formatters";
import { AthleteTabScroll } from "@/frame/page/AthleteTabScroll";
import { useShellActions } from "@/frame/shell-context";
import { useI18n } from "@/i18n/provider";
import { useBowlLoopClock } from "@/ui/bowls/use-bowl-loop-clock";
import { WeekBowlsStrip } from "@/ui/bowls/WeekBowlsStrip";
import { Card } from "@/ui/Card";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { Divider } from "@/ui/staff/Divider";
import { useDisclosure } from "@/ui/use-disclosure";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { MealPlanCard } from "./checklist/MealPlanCard";
import { NextMealPoster } from "./NextMealPoster";
import { OwnMealPlanRow } from "./OwnMealPlanRow";
import { PastDayLogSheet } from "./PastDayLogSheet";
import { SupplementsCard } from "./supplements/SupplementsCard";
import { EditTargetsSheet } from "./targets/EditTargetsSheet";
import { type NutritionWeekDay, useNutritionOverview } from "./use-nutrition-overview";
import { usePosterActions } from "./use-poster-actions";

/** Today's and the week's food, the meal plan, water and supplements. */
export function NutritionTabScreen() {
  const { t, locale } = useI18n();
  const clock = useBowlLoopClock();
  const overview = useNutritionOverview();
  const { todayIso, hasCoach, plan, fromCoach, entries } = overview;
  const { set, openLogCount } = useShellActions();
  const { addWater } = useQuickWaterLog({ isoDate: todayIso });
  const [pastDay, setPastDay] = useState<NutritionWeekDay | null>(null);
  const { isOpen: isEditingTargets, open: editTargets, close: closeTargets } = useDisclosure();
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    await overview.refetch();
    setIsRefreshing(false);
  };

  // A former coach's plan is followed like a coach's.
  const isCoached = hasCoach || fromCoach;
  const weekdayOf = dateFormatFor(locale, { weekday: "long" });
  const week = overview.weekDays.map((day) => {
    const weekday = weekdayOf.format(day.date);
    const isKnown = day.mealLogs !== null || day.iso > todayIso;
    return {
      ...day,
      isOpenable: isKnown && day.iso < todayIso,
      accessibilityLabel: isKnown ? t(`app.nutritionScreen.week.${day.state}`, { day: weekday }) : weekday,
    };
  });
  const posterActions = usePosterActions({ isoDate: todayIso, mealLogs: overview.mealLogs, isCoached });
  const openOwnPlan = () => set("sheet", "mealPlan");
  const logWater = () => openLogCount("water");
  // The next meal depends on the day's log. If that can't be loaded, the plan is shown all the same.
  const isNextMealComing = overview.unread.includes("log") && !overview.failures.log;
  // On a first start the plan appears late, where the water card was: it ignores touches for a moment.
  const planTouches = usePointerEventsOnceSeen(`${isNextMealComing} ${entries.length > 0}`);
  // Shown in place of the rings or at the bottom, so that it doesn't shift the layout.
  const failure = overview.isFailed ? (
    <LoadFailed
      text={loadFailureText(overview.failures, t("app.day.loadFailed"))}
      onRetry={overview.retry}
      retrying={overview.isRetrying}
    />
  ) : null;

  return (
    <>
      <AthleteTabScroll tabId="nutrition" refreshing={isRefreshing} onRefresh={refresh}>
        <Card className="mb-12 gap-16 p-16">
          <WeekBowlsStrip days={week} clock={clock} onDayPress={setPastDay} isCompact isEmbedded />
          <Divider />
          {failure && overview.isUnknown ? (
            <View className="justify-center" style={{ minHeight: DAILY_TOTALS_HEIGHT }}>
              {failure}
            </View>
          ) : (
            <NutritionDailyTotals
              eaten={overview.eaten}
              targets={overview.targets}
              loading={overview.isUnknown}
              onOpenTargets={
                hasCoach || overview.areTargetsFromPlan || overview.isUnknown
                  ? undefined
                  : () => editTargets(true)
              }
              isEmbedded
            />
          )}
          {overview.isLogRefused || !plan || entries.length === 0 ? null : (
            <>
              <Divider />
              <View pointerEvents={planTouches}>
                {isNextMealComing ? (
                  <Skeleton height={180} />
                ) : (
                  <MealPlanCard
                    isoDate={todayIso}
                    isToday
                    meals={plan.meals}
                    mealLogs={overview.mealLogs}
                    fromCoach={fromCoach}
                    isEmbedded
                    onEditPlan={isCoached ? null : openOwnPlan}
                  />
                )}
              </View>
            </>
          )}
          {!isCoached && overview.isPlanKnown && entries.length === 0 ? (
            <>
              <Divider />
              <OwnMealPlanRow hasPlan={plan !== null} onOpen={openOwnPlan} />
            </>
          ) : null}
        </Card>
        {isCoached && overview.isPlanKnown && entries.length === 0 ? (
          <View className="mb-12">
            <NextMealPoster
              poster={overview.poster}
              eaten={overview.eaten}
              targets={overview.targets}
              {...posterActions}
            />
          </View>
        ) : null}
        {overview.isLogRefused ? null : (
          <View className="mb-12">
            <WaterGlassCard
              liters={overview.waterLiters}
              onAddGlass={addWater}
              onOpenDrinks={logWater}
              onOpenDetails={logWater}
            />
          </View>
        )}
        <SupplementsCard hasCoach={hasCoach} onSetUp={() => set("sheet", "supplementPlan")} />
        {failure && !overview.isUnknown ? <Card className="mt-12 px-16">{failure}</Card> : null}
      </AthleteTabScroll>
      <EditTargetsSheet open={isEditingTargets} onClose={closeTargets} />
      <PastDayLogSheet
        // The current version of the day: food logged just now may arrive after the sheet was opened.
        day={overview.weekDays.find(({ iso }) => iso === pastDay?.iso) ?? pastDay}
        onClose={() => setPastDay(null)}
      />
    </>
  );
}
