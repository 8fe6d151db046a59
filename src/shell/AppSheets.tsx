import type { Routine } from "@/domain/training/records";
import { SheetBoundary } from "@/frame/lazy";
import { NotificationsSheet } from "@/frame/notifications/NotificationsSheet";
import { liveWorkout } from "@/frame/session-routine";
import { useShell } from "@/frame/shell-context";
import type { ShellChanges, ShellSheetKey } from "@/frame/shell-state";
import { useI18n } from "@/i18n/provider";
import { recordCompletedWorkoutForReview } from "./review-prompt";
import {
  AppearanceSheet,
  DataStorageSheet,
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
} as const satisfies ShellChanges;

/** Every sheet and dialog of the client's tabs. Screens open them by key instead of mounting them. */
export function AppSheets() {
  const shell = useShell();
  const { S, patch, closeSheet, hasCoach } = shell;
  const { locale } = useI18n();

  // Only closes the sheet that was open at this render: called after a response, it must not close one opened since.
  const leaveSheet = (changes?: ShellChanges) => shell.leaveSheet(S, changes);
  const on = (key: ShellSheetKey) => ({ open: S.sheet === key, onClose: closeSheet });
  const startWorkout = (routine: Routine) => leaveSheet(liveWorkout(routine, { locale }));
  const leaveWorkoutForm = () =>
    leaveSheet({ sheet: S.workoutEditReturn, workoutEditId: null, workoutEditReturn: null });
  const endWorkout = () => {
    leaveSheet(WORKOUT_OVER);
    if (!S.workoutOffline) void recordCompletedWorkoutForReview();
  };

  return (
    <>
      <LogSheetHost
        hasCoach={hasCoach}
        canLogFood={shell.canLogExtraFood}
        canUseAiFoodLog={shell.canUseAiFoodLog}
        onTellCoach={() => shell.goTab("messages")}
        shell={shell}
      />

      <WorkoutTemplatesSheet
        {...on("workoutTemplates")}
        hasCoach={hasCoach}
        onEdit={({ id }) => {
          // With a coach, only the coach edits workouts.
          if (hasCoach) return;
          patch({ sheet: "newWorkout", workoutEditId: id ?? null, workoutEditReturn: "workoutTemplates" });
        }}
        onOpenWorkout={startWorkout}
      />
      <TrainingPlanHost
        open={S.sheet === "trainingPlan"}
        initialProgramId={S.trainingPlanProgramId}
        startMode={S.trainingPlanStart}
        canCreatePrograms={!hasCoach}
        onClose={() => leaveSheet({ trainingPlanProgramId: null, trainingPlanStart: null })}
        onStartRoutine={startWorkout}
      />
      <NewWorkoutSheet
        open={S.sheet === "newWorkout"}
        routineId={S.workoutEditId}
        onClose={leaveWorkoutForm}
        onSaved={leaveWorkoutForm}
      />

      <WorkoutSessionSheet
        open={S.sheet === "workoutSession"}
        // The object itself: a copy would restart the workout.
        routine={S.workoutRoutine}
        onClose={() => leaveSheet({ workoutRoutine: null })}
        onFinished={({ logId, outboxEntryId, stats, offline }) =>
          leaveSheet({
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
        hasCoach={hasCoach}
        onClose={() => leaveSheet({ sheet: "workoutSummary", workoutRating: null })}
        onSaved={({ rating, stats, offline }) =>
          leaveSheet({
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
      <SheetBoundary {...on("notifications")}>
        <NotificationsSheet {...on("notifications")} hasCoach={hasCoach} />
      </SheetBoundary>
      <LanguageSheet {...on("language")} />
      <UnitsSheet {...on("units")} />
      <ProfileSheet {...on("profile")} />
      <AppearanceSheet {...on("appearance")} />
      <FindCoachesSheet {...on("findCoaches")} onRequested={closeSheet} />
      <DataStorageSheet {...on("dataStorage")} />
      <LearnSheet {...on("learn")} />

      <SuggestSheet {...on("suggest")} hasCoach={hasCoach} />
      <RecipesSheet {...on("recipes")} />

      <DialogHost
        dialogKey={S.dialog}
        logCountId={S.logCountId}
        onStepCount={shell.step}
        close={shell.closeDialog}
        openDialog={(key) => patch({ dialog: key, logCountId: null })}
      />
    </>
  );
}
