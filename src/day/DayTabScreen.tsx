import { View } from "react-native";
import { loadFailureText } from "@/data/device/failure-text";
import type { EnteredMetricId } from "@/domain/day/day-metrics";
import { isCoachsPlan } from "@/domain/nutrition/day-targets";
import { dayTypeFromIso } from "@/domain/nutrition/plan-meals";
import { mealsForDay } from "@/domain/nutrition/plan-week";
import { asArray } from "@/domain/replies";
import { LazyScreen, LazySheet, lazyPart } from "@/frame/lazy";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { AthleteTabScroll } from "@/frame/page/AthleteTabScroll";
import { BoardSection } from "@/frame/page/BoardSection";
import { FocusEntrance } from "@/frame/page/FocusEntrance";
import { usePageVisit } from "@/frame/page/use-page-visit";
import { useTabDay } from "@/frame/page/use-tab-day";
import { useShellActions, useShellFacts } from "@/frame/shell-context";
import { useHealthConnection } from "@/health/use-health-connection";
import { useI18n } from "@/i18n/provider";
import { MealPlanCard } from "@/nutrition/checklist/MealPlanCard";
import { DayNutritionCard } from "@/nutrition/logged/DayNutritionCard";
import { Card } from "@/ui/Card";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { useDisclosure } from "@/ui/use-disclosure";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { CoachingEndedBanner } from "./coach/CoachingEndedBanner";
import { DayAppointmentCard } from "./coach/DayAppointmentCard";
import { DataElsewhereBanner } from "./DataElsewhereBanner";
import { DayMetricsEditSheet } from "./edit/DayMetricsEditSheet";
import { DayHealthExtraCards } from "./metrics/DayHealthExtraCards";
import type { MetricActions } from "./metrics/DayHealthList";
import { DaySummaryCard } from "./metrics/DaySummaryCard";
import { DAY_SUMMARY_METRIC_IDS, extraHealthMetricIdsFor } from "./metrics/summary-metrics";
import { useDay } from "./use-day";
import { DayWaterCard } from "./water/DayWaterCard";

const targetsSheet = lazyPart(
  async () => (await import("@/nutrition/targets/EditTargetsSheet")).EditTargetsSheet,
);

// Loaded later, because it is below the first screenful.
const training = lazyPart(async () => (await import("@/training/day/DayTraining")).DayTraining);

/** Today at a glance. */
export function DayTabScreen() {
  const { t } = useI18n();
  const today = useTabDay();
  const day = useDay(today);
  const { hasCoach } = useShellFacts();
  const { set, patch, openLogCount } = useShellActions();
  const connection = useHealthConnection();
  const { isOpen: isEditingTargets, open: editTargets, close: closeTargets } = useDisclosure();
  const { isOpen: isEditingMetrics, open: editMetrics, close: closeMetrics } = useDisclosure();

  const { values, plan, mealLogs, preferences } = day;
  const canSetTargets = !hasCoach && !day.isFromPlan && !day.isUnknown;
  const logWater = () => openLogCount("water");
  const onPressMetric: MetricActions = {
    hydration: logWater,
    activity: () => openLogSheet({ k: "activity" }),
    weight: () => set("dialog", "weight"),
    sleep: values.sleepFromHealth ? undefined : () => set("dialog", "sleep"),
    bodyFat: values.bodyFatFromHealth ? undefined : () => set("dialog", "bodyFat"),
    mindfulMinutes: values.mindfulFromHealth ? undefined : () => set("dialog", "mindful"),
    cycle: day.isFemale ? () => set("dialog", "cycle") : undefined,
  } satisfies Record<EnteredMetricId, unknown>;

  const hasPlannedFood = mealsForDay(plan?.meals, dayTypeFromIso(today)).some(
    (meal) => asArray(meal.foods).length > 0,
  );
  const mealsToday = () => {
    if (day.isUnknown && !day.isFailed) return <Skeleton height={180} />;
    // Without the plans it is unknown whether the coach has planned anything.
    if (hasCoach && day.failures.plans) return null;
    if (!hasCoach || !hasPlannedFood)
      return (
        <DayNutritionCard
          isoDate={today}
          mealLogs={mealLogs}
          hasPlan={plan !== null || day.unread.includes("plans")}
          isEmbedded
        />
      );
    return (
      <MealPlanCard
        isoDate={today}
        isToday
        meals={plan?.meals}
        mealLogs={mealLogs}
        fromCoach={isCoachsPlan(plan)}
        isEmbedded
      />
    );
  };
  const meals = mealsToday();
  const cardsAbove = extraHealthMetricIdsFor(preferences?.visible ?? [], {
    gender: day.gender,
    values,
    onPressMetric,
  });
  // The height of the meals isn't known beforehand: a tap on "Add water" would hit a food that has just moved there.
  const mealTouches = usePointerEventsOnceSeen(`${day.isUnknown} ${cardsAbove.length > 0}`);
  const visit = usePageVisit(!day.isUnknown || day.isFailed, day.isRefreshing);
  const failure = day.isFailed ? (
    <LoadFailed
      text={loadFailureText(day.failures, t("app.day.loadFailed"))}
      onRetry={day.retry}
      retrying={day.isRetrying}
    />
  ) : null;

  return (
    <>
      <AthleteTabScroll tabId="day" refreshing={day.isRefreshing} onRefresh={day.refresh}>
        <FocusEntrance>
          {hasCoach ? (
            <DayAppointmentCard key="appointment" visit={visit} />
          ) : (
            <CoachingEndedBanner key="ended" />
          )}
          <DataElsewhereBanner key="elsewhere" />
          <BoardSection key="summary" className="mb-12">
            <DaySummaryCard
              onEditMetrics={() => editMetrics(true)}
              nutrition={{
                eaten: day.eaten,
                targets: day.targets,
                onSetTargets: canSetTargets ? () => editTargets(true) : undefined,
                loading: day.isUnknown,
                health: day.health,
                loggedActivityCalories: day.loggedActivityCalories,
              }}
              failure={day.isUnknown ? failure : null}
              health={{
                values,
                week: day.week,
                todayIso: today,
                isComing: day.isComing,
                onPressMetric,
                onConnectHealth: connection.isUnconnected ? connection.connect : undefined,
                connectingHealth: connection.isConnecting,
              }}
            />
          </BoardSection>
          {preferences ? (
            <DayHealthExtraCards
              key="extra"
              values={values}
              week={day.week}
              visibleMetricIds={preferences.visible}
              todayIso={today}
              gender={day.gender}
              isComing={day.isComing}
              onPressMetric={onPressMetric}
              visit={visit}
            />
          ) : null}
          {day.isLogRefused ? null : (
            <BoardSection key="meals" className="mb-12">
              <Card pointerEvents={mealTouches} className="gap-12 p-16">
                {meals}
                {meals ? <View className="h-px bg-border" /> : null}
                <DayWaterCard
                  isEmbedded
                  isoDate={today}
                  liters={values.hydration || (day.isComing("hydration") ? null : 0)}
                  drinkNotes={day.lifestyle?.notes}
                  onLogDrinks={logWater}
                />
              </Card>
            </BoardSection>
          )}
          <BoardSection key="training" className="mb-12">
            <LazyScreen
              part={training}
              props={{
                selectedIso: today,
                fromCoach: hasCoach,
                onSwitchProgram: () =>
                  patch({
                    sheet: "trainingPlan",
                    trainingPlanProgramId: null,
                    trainingPlanStart: null,
                    fabOpen: false,
                  }),
              }}
            />
          </BoardSection>
          {failure && !day.isUnknown ? (
            <Card key="failed" className="mb-12 px-16">
              {failure}
            </Card>
          ) : null}
        </FocusEntrance>
      </AthleteTabScroll>
      <LazySheet
        part={targetsSheet}
        isOpen={isEditingTargets}
        props={{ open: isEditingTargets, onClose: closeTargets }}
      />
      <DayMetricsEditSheet
        open={isEditingMetrics}
        onClose={closeMetrics}
        preferences={preferences}
        isReading={day.arePreferencesComing}
        onReadAgain={day.readPreferences}
        hasCoach={hasCoach}
        gender={day.gender}
        pinnedMetricIds={DAY_SUMMARY_METRIC_IDS}
      />
    </>
  );
}
