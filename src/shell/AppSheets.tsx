import { NotificationsSheet } from "@/frame/notifications/NotificationsSheet";
import { useShell } from "@/frame/shell-context";
import type { ShellSheetKey, ShellState } from "@/frame/shell-state";
import { recordCompletedWorkoutForReview } from "./review-prompt";
import {
  AppearanceSheet,
  DialogHost,
  FindCoachesSheet,
  LanguageSheet,
  LearnSheet,
  LogSheetHost,
  NewWorkoutSheet,
  OwnMealPlanScreen,
  ProfileSheet,
  RecipesSheet,
  SuggestSheet,
  SupplementPlanSheet,
  TrainingPlanHost,
  UnitsSheet,
  WorkoutRpeSheet,
  WorkoutSessionSheet,
  WorkoutSummarySheet,
  WorkoutTemplatesSheet,
} from "./screens";

const WORKOUT_OVER = {
  sheet: null,
  workoutLogId: null,
  workoutStats: null,
  workoutRating: null,
  workoutOffline: false,
} as const satisfies Partial<ShellState>;

/** Every sheet and dialog of the client's tabs. Screens open them by key; nobody else mounts them. */
export function AppSheets() {
  const shell = useShell();
  const { S, patch, closeSheet, closeDialog, hasCoach } = shell;

  const on = (key: ShellSheetKey) => ({ open: S.sheet === key, onClose: closeSheet });
  const leaveWorkoutForm = () =>
    patch({ sheet: S.workoutEditReturn, workoutEditId: null, workoutEditReturn: null });
  const endWorkout = () => {
    patch(WORKOUT_OVER);
    if (!S.workoutOffline) void recordCompletedWorkoutForReview();
  };

  return (
    <>
      <LogSheetHost
        hasCoach={hasCoach}
        canLogFood={shell.canLogExtraFood}
        canUseAiFoodLog={shell.canUseAiFoodLog}
        onTellCoach={() => shell.goTab("messages")}
        onLogHydration={() => shell.openLogCount("water")}
        onLogWeight={() => patch({ dialog: "weight" })}
      />

      <WorkoutTemplatesSheet
        {...on("workoutTemplates")}
        hasCoach={hasCoach}
        onEdit={({ id }) => {
          // A coach's workouts are the coach's to change.
          if (hasCoach) return;
          patch({ sheet: "newWorkout", workoutEditId: id ?? null, workoutEditReturn: "workoutTemplates" });
        }}
        onOpenWorkout={shell.startWorkout}
      />
      <TrainingPlanHost
        open={S.sheet === "trainingPlan"}
        initialProgramId={S.trainingPlanProgramId}
        startMode={S.trainingPlanStart}
        canCreatePrograms={!hasCoach}
        onClose={() => patch({ sheet: null, trainingPlanProgramId: null, trainingPlanStart: null })}
        onStartRoutine={shell.startWorkout}
      />
      <NewWorkoutSheet
        open={S.sheet === "newWorkout"}
        routineId={S.workoutEditId}
        onClose={leaveWorkoutForm}
        onSaved={leaveWorkoutForm}
      />

      <WorkoutSessionSheet
        open={S.sheet === "workoutSession"}
        // The object itself: a copy would start the workout anew.
        routine={S.workoutRoutine}
        onClose={() => patch({ sheet: null, workoutRoutine: null })}
        onFinished={({ logId, outboxEntryId, stats, offline }) =>
          patch({
            sheet: "workoutRpe",
            workoutRoutine: null,
            workoutLogId: logId,
            workoutOutboxEntryId: outboxEntryId,
            workoutStats: stats,
            workoutOffline: offline,
            workoutRating: null,
          })
        }
      />
      <WorkoutRpeSheet
        open={S.sheet === "workoutRpe"}
        logId={S.workoutLogId}
        outboxEntryId={S.workoutOutboxEntryId}
        offline={S.workoutOffline}
        stats={S.workoutStats}
        onClose={() => patch({ sheet: "workoutSummary", workoutRating: null })}
        onSaved={({ rating, stats, offline }) =>
          patch({
            sheet: "workoutSummary",
            workoutRating: rating,
            workoutStats: stats,
            workoutOffline: offline,
          })
        }
      />
      <WorkoutSummarySheet
        open={S.sheet === "workoutSummary"}
        logId={S.workoutLogId}
        stats={S.workoutStats}
        rating={S.workoutRating}
        offline={S.workoutOffline}
        onClose={endWorkout}
      />

      <SupplementPlanSheet {...on("supplementPlan")} />
      <OwnMealPlanScreen {...on("mealPlan")} />
      <NotificationsSheet {...on("notifications")} hasCoach={hasCoach} />
      <LanguageSheet {...on("language")} />
      <UnitsSheet {...on("units")} />
      <ProfileSheet {...on("profile")} />
      <AppearanceSheet {...on("appearance")} />
      <FindCoachesSheet {...on("findCoaches")} onRequested={closeSheet} />
      <LearnSheet {...on("learn")} />

      <SuggestSheet {...on("suggest")} hasCoach={hasCoach} />
      <RecipesSheet {...on("recipes")} />

      <DialogHost
        dialogKey={S.dialog}
        logCountId={S.logCountId}
        onStepCount={shell.step}
        close={closeDialog}
        openDialog={(key) => patch({ dialog: key, logCountId: null })}
      />
    </>
  );
}
