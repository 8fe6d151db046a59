// What the shell shows, with what it hands over. Only the Day tab is on a client's first screen: all else is entered
// through `later`, so that a start doesn't load it.
import type { ComponentType, ReactNode } from "react";
import { DayTabScreen as TodayScreen } from "@/day/DayTabScreen";
import type { CurrentUser } from "@/domain/records";
import type { Routine } from "@/domain/training/records";
import { AddedLater, later, OpenedLater, UsedLater, useLoadedAhead } from "@/frame/later";
import { closeLogSheet, useLogSheetStore } from "@/frame/log-sheet-routes";
import type { CountId, ShellDialogKey } from "@/frame/shell-state";
import type { CoachStorageConsentDialogProps } from "@/more/data/CoachStorageConsentDialog";
import type { WorkoutRpeSheetProps } from "@/training/session/WorkoutRpeSheet";
import type { WorkoutSessionSheetProps } from "@/training/session/WorkoutSessionSheet";
import type { WorkoutSummarySheetProps } from "@/training/session/WorkoutSummarySheet";
import { SplashView } from "@/ui/brand/SplashView";

type Page = ComponentType;

const wizard = later(async () => (await import("@/onboarding/OnboardingFlow")).OnboardingFlow);
const trainTab = later(async () => (await import("@/training/tab/TrainTabScreen")).TrainTabScreen);
const nutritionTab = later(async () => (await import("@/nutrition/NutritionTabScreen")).NutritionTabScreen);
const messageBanner = later(
  async () => (await import("@/messages/banner/IncomingMessageBanner")).IncomingMessageBanner,
);
const messagesTab = later(async () => (await import("@/messages/MessagesTabScreen")).MessagesTabScreen);
const supplementPlan = later(
  async () => (await import("@/nutrition/supplements/SupplementPlanSheet")).SupplementPlanSheet,
);
const recipes = later(async () => (await import("@/nutrition/recipes/RecipesSheet")).RecipesSheet);
const ownMealPlan = later(
  async () => (await import("@/nutrition/plans/OwnMealPlanScreen")).OwnMealPlanScreen,
);
const workoutTemplates = later(
  async () => (await import("@/training/own-workouts/WorkoutTemplatesSheet")).WorkoutTemplatesSheet,
);
const trainingPlan = later(
  async () => (await import("@/training/programs/TrainingPlanHost")).TrainingPlanHost,
);
const suggestions = later(async () => (await import("@/training/programs/SuggestSheet")).SuggestSheet);
const newWorkout = later(
  async () => (await import("@/training/own-workouts/NewWorkoutSheet")).NewWorkoutSheet,
);
const workoutSession = later(
  async () => (await import("@/training/session/WorkoutSessionSheet")).WorkoutSessionSheet,
);
const workoutRpe = later(async () => (await import("@/training/session/WorkoutRpeSheet")).WorkoutRpeSheet);
const workoutSummary = later(
  async () => (await import("@/training/session/WorkoutSummarySheet")).WorkoutSummarySheet,
);
const findCoach = later(async () => (await import("@/messages/find-coach/FindCoachScreen")).FindCoachScreen);
const moreTab = later(async () => (await import("@/more/MoreTabScreen")).MoreTabScreen);
const profile = later(async () => (await import("@/more/account/ProfileSheet")).ProfileSheet);
const units = later(async () => (await import("@/more/choices/UnitsSheet")).UnitsSheet);
const language = later(async () => (await import("@/more/choices/LanguageSheet")).LanguageSheet);
const appearance = later(async () => (await import("@/more/choices/AppearanceSheet")).AppearanceSheet);
const learn = later(async () => (await import("@/more/help/LearnSheet")).LearnSheet);
const storageConsent = later(
  async () => (await import("@/more/data/CoachStorageConsentDialog")).CoachStorageConsentDialog,
);
const logSheet = later(async () => (await import("@/logging/LogSheetHost")).LogSheetHost);
const dialogs = later(async () => (await import("@/logging/DialogHost")).DialogHost);

// Tabs

export const DayTabScreen: Page = TodayScreen;
export const TrainTabScreen: Page = () => <UsedLater part={trainTab} props={{}} />;
export const NutritionTabScreen: Page = () => <UsedLater part={nutritionTab} props={{}} />;
export const MoreTabScreen: Page = () => <UsedLater part={moreTab} props={{}} />;
export const MessagesTabScreen: Page = () => <UsedLater part={messagesTab} props={{}} />;

const TABS_AHEAD = [trainTab, nutritionTab, messagesTab, moreTab];
/** The tabs behind the first one are there before somebody goes to them. */
export const useTabsAhead = () => useLoadedAhead(TABS_AHEAD);

export const IncomingMessageBanner: ComponentType<{ enabled: boolean }> = (props) => (
  <AddedLater part={messageBanner} props={props} />
);

// The gate

export const OnboardingFlow: ComponentType<{ me: CurrentUser; onCompleted: () => void }> = (props) => (
  <UsedLater part={wizard} props={props} meanwhile={<SplashView />} />
);
export const CoachStorageConsentDialog = (props: CoachStorageConsentDialogProps) => (
  <UsedLater part={storageConsent} props={props} />
);

// Quick logging

export const LogSheetHost: ComponentType<{
  hasCoach: boolean;
  canLogFood: boolean;
  canUseAiFoodLog: boolean;
  onTellCoach: () => void;
  onLogHydration: () => void;
  onLogWeight: () => void;
}> = (props) => (
  <OpenedLater part={logSheet} isOpen={useLogSheetStore().isOpen} onClose={closeLogSheet} props={props} />
);

export const DialogHost: ComponentType<{
  dialogKey: ShellDialogKey | null;
  logCountId: CountId | null;
  onStepCount: (id: CountId, delta: number) => void;
  close: () => void;
  openDialog: (key: ShellDialogKey) => void;
}> = (props) => (
  <OpenedLater part={dialogs} isOpen={props.dialogKey !== null} onClose={props.close} props={props} />
);

// Sheets by key

export interface OpenSheet {
  open: boolean;
  onClose: () => void;
}
type SheetOf<Props = object> = (props: OpenSheet & Props) => ReactNode;
type StartRoutine = (routine: Routine, dayIndex?: number | null) => void;

export const WorkoutTemplatesSheet: SheetOf<{
  hasCoach: boolean;
  onEdit: (routine: Routine) => void;
  onOpenWorkout: StartRoutine;
}> = (props) => <OpenedLater part={workoutTemplates} isOpen={props.open} props={props} />;

export const TrainingPlanHost: SheetOf<{
  initialProgramId: string | null;
  startMode: "quick" | null;
  canCreatePrograms: boolean;
  onStartRoutine: StartRoutine;
}> = (props) => <OpenedLater part={trainingPlan} isOpen={props.open} props={props} />;

export const NewWorkoutSheet: SheetOf<{ routineId: string | null; onSaved: () => void }> = (props) => (
  <OpenedLater part={newWorkout} isOpen={props.open} props={props} />
);

export const WorkoutSessionSheet = (props: WorkoutSessionSheetProps) => (
  <OpenedLater part={workoutSession} isOpen={props.open} props={props} />
);
export const WorkoutRpeSheet = (props: WorkoutRpeSheetProps) => (
  <OpenedLater part={workoutRpe} isOpen={props.open} props={props} />
);
export const WorkoutSummarySheet = (props: WorkoutSummarySheetProps) => (
  <OpenedLater part={workoutSummary} isOpen={props.open} props={props} />
);

export const SupplementPlanSheet: SheetOf = (props) => (
  <OpenedLater part={supplementPlan} isOpen={props.open} props={props} />
);
export const OwnMealPlanScreen: SheetOf = (props) => (
  <OpenedLater part={ownMealPlan} isOpen={props.open} props={props} />
);
export const ProfileSheet: SheetOf = (props) => (
  <OpenedLater part={profile} isOpen={props.open} props={props} />
);
export const UnitsSheet: SheetOf = (props) => <OpenedLater part={units} isOpen={props.open} props={props} />;
export const LanguageSheet: SheetOf = (props) => (
  <OpenedLater part={language} isOpen={props.open} props={props} />
);
export const AppearanceSheet: SheetOf = (props) => (
  <OpenedLater part={appearance} isOpen={props.open} props={props} />
);

export const FindCoachesSheet: SheetOf<{ onRequested: () => void }> = (props) => (
  <OpenedLater part={findCoach} isOpen={props.open} props={props} />
);
export const LearnSheet: SheetOf = (props) => <OpenedLater part={learn} isOpen={props.open} props={props} />;

// No control opens these yet

export const SuggestSheet: SheetOf<{ hasCoach: boolean }> = (props) => (
  <OpenedLater part={suggestions} isOpen={props.open} props={props} />
);
export const RecipesSheet: SheetOf = (props) => (
  <OpenedLater part={recipes} isOpen={props.open} props={props} />
);
