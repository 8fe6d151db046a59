import { useState } from "react";
import { View } from "react-native";
import { loadFailureText } from "@/data/device/failure-text";
import { exerciseName } from "@/domain/training/exercise-name";
import { recordsIn } from "@/domain/training/lists";
import type { WorkoutLog } from "@/domain/training/records";
import { workoutSummaryStatsFromLog } from "@/domain/training/training-week";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { AthleteTabScroll } from "@/frame/page/AthleteTabScroll";
import { useShellActions, useShellFacts } from "@/frame/shell-context";
import { useQueryStatus } from "@/hooks/query-status";
import { useMusculature } from "@/hooks/training/musculature";
import { useI18n } from "@/i18n/provider";
import { type Translate, tField } from "@/i18n/translate";
import { useBowlLoopClock } from "@/ui/bowls/use-bowl-loop-clock";
import { Card } from "@/ui/Card";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { PANEL_HEIGHT } from "../recovery/callouts";
import { TrainingRecoveryCard } from "../recovery/TrainingRecoveryCard";
import { WorkoutSummarySheet } from "../session/WorkoutSummarySheet";
import { useStartFromTab } from "../use-start-from-tab";
import { NewRecordsCard } from "./NewRecordsCard";
import { NextWorkoutPoster } from "./NextWorkoutPoster";
import { TrainingWeekBowls } from "./TrainingWeekBowls";
import { type TrainingOverview, useTrainingOverview } from "./use-training-overview";

const POSTER_HEIGHT = 220;
/** The figure's panel with its title, legend and tabs. */
const RECOVERY_HEIGHT = PANEL_HEIGHT + 112;

/** The week's training, what comes next, and how rested the muscles are. */
export function TrainTabScreen() {
  const { t, locale } = useI18n();
  const clock = useBowlLoopClock();
  const overview = useTrainingOverview();
  const { poster, workoutsToBeat, isUnknown } = overview;
  const [opened, setOpened] = useState<WorkoutLog | null>(null);
  const isLogUnread = overview.unread.includes("logs");
  const actions = usePosterActions(overview, setOpened);
  // Until everything is loaded, "no plan" and "rest day" may be wrong.
  const isPosterKnown =
    poster.kind === "done" ||
    (!overview.isDayLoading && (!isUnknown || (poster.kind === "workout" && !isLogUnread)));

  // Shown in the poster's place or below everything, so that it shifts nothing.
  const failure = overview.isFailed ? (
    <LoadFailed
      text={loadFailureText(overview.failures, t("app.day.loadFailed"))}
      onRetry={overview.retry}
      retrying={overview.isRetrying}
    />
  ) : null;

  return (
    <>
      <AthleteTabScroll tabId="train" showOfflineBanner={false}>
        <View className="gap-16">
          <TrainingWeekBowls
            weekBowls={overview.weekBowls}
            isUnknown={isUnknown}
            clock={clock}
            onOpenSession={setOpened}
          />
          {isPosterKnown ? (
            <Card className="rounded-20">
              <NextWorkoutPoster poster={poster} hasFlatBottom {...actions} />
              <View className="p-16">
                <RecoverySection />
              </View>
            </Card>
          ) : overview.isFailed ? (
            <Card className="justify-center px-16" style={{ minHeight: POSTER_HEIGHT }}>
              {failure}
            </Card>
          ) : (
            <Skeleton height={POSTER_HEIGHT} />
          )}
          {overview.personalRecords ? (
            <NewRecordsCard records={overview.personalRecords} hasLifted={overview.hasLifted} />
          ) : null}
          {isPosterKnown && failure ? <Card className="px-16">{failure}</Card> : null}
        </View>
      </AthleteTabScroll>
      <WorkoutSummarySheet
        open={opened !== null}
        onClose={() => setOpened(null)}
        stats={
          opened && workoutSummaryStatsFromLog(opened, titleOf(opened, t, locale), locale, workoutsToBeat)
        }
        logId={opened?.id ?? null}
        rating={Number(opened?.rating) || null}
      />
    </>
  );
}

/** How rested the muscles are, with a placeholder of the same height. */
function RecoverySection() {
  const { t } = useI18n();
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ recovery: useMusculature() });
  if (!isUnknown) return <TrainingRecoveryCard embedded />;
  return (
    <View className="justify-center" style={{ minHeight: RECOVERY_HEIGHT }}>
      {isFailed ? (
        <LoadFailed text={t("progress.muscles.loadFailed")} onRetry={retry} retrying={isRetrying} />
      ) : (
        <Skeleton height={RECOVERY_HEIGHT} />
      )}
    </View>
  );
}

/** The actions of the poster's buttons. */
function usePosterActions(
  { poster, programId, listedDay }: TrainingOverview,
  onOpenSummary: (log: WorkoutLog) => void,
) {
  const { hasCoach } = useShellFacts();
  const { patch, goTab } = useShellActions();
  const { routine = null, dayIndex = null } = "routine" in poster ? poster : {};
  const { start, isStarting } = useStartFromTab("/train", dayIndex);
  const openPlan = (trainingPlanProgramId: string | null, trainingPlanStart: "quick" | null) =>
    patch({ sheet: "trainingPlan", trainingPlanProgramId, trainingPlanStart, fabOpen: false });
  // A weekly workout without a program is in the list of workouts.
  const openOwnPlan = () =>
    routine && !programId ? patch({ sheet: "workoutTemplates", fabOpen: false }) : openPlan(programId, null);
  return {
    hasCoach,
    isStarting,
    onStartWorkout: () => {
      const next = routine ?? listedDay;
      if (next) start(next);
    },
    onSwitchProgram: openOwnPlan,
    // Clients without a coach may want a new plan. The list of workouts can't create one, and may hold only the days of
    // a deleted program.
    onTrainAgain: hasCoach ? openOwnPlan : () => openPlan(programId, null),
    onBuildWorkout: () => openPlan(null, "quick"),
    onLogActivity: () => openLogSheet({ k: "activity" }),
    onViewSummary: () => poster.kind === "done" && onOpenSummary(poster.todayLog),
    onAskCoach: () => goTab("messages"),
  };
}

/** The name of a workout's plan, else of what was trained. */
function titleOf(log: WorkoutLog, t: Translate, locale: string): string {
  const [first, ...others] = recordsIn(log.exercises)
    .map(({ exercise, name }) => exerciseName({ name: exercise?.name ?? name }, locale))
    .filter(Boolean);
  const more = others.length > 0 ? ` ${t("app.day.moreExercises", { count: others.length })}` : "";
  return tField(log.routine?.name, locale) || (first ? first + more : t("app.fitness.loggedWorkout"));
}
