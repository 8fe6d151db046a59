// The screens of the shell. Only the Day tab is on a client's first screen: all others are lazy (`lazyPart`), so that
// the start doesn't load them.
import type { ComponentType } from "react";
import { DayTabScreen as TodayScreen } from "@/day/DayTabScreen";
import { LazyOnIdle, LazyScreen, LazySheet, lazyPart, usePreload } from "@/frame/lazy";
import { closeLogSheet, useLogSheetStore } from "@/frame/log-sheet-routes";
import type { DialogHostProps } from "@/logging/DialogHost";
import type { LogSheetProps } from "@/logging/sheet/StepBody";
import type { CoachStorageConsentDialogProps } from "@/more/data/CoachStorageConsentDialog";
import type { WizardProps } from "@/onboarding/use-wizard";
import { SplashView } from "@/ui/brand/SplashView";

type Page = ComponentType;

// Tabs

const trainTab = lazyPart(async () => (await import("@/training/tab/TrainTabScreen")).TrainTabScreen);
const nutritionTab = lazyPart(
  async () => (await import("@/nutrition/NutritionTabScreen")).NutritionTabScreen,
);
const messagesTab = lazyPart(async () => (await import("@/messages/MessagesTabScreen")).MessagesTabScreen);
const moreTab = lazyPart(async () => (await import("@/more/MoreTabScreen")).MoreTabScreen);

export const DayTabScreen: Page = TodayScreen;
export const TrainTabScreen: Page = () => <LazyScreen part={trainTab} props={{}} />;
export const NutritionTabScreen: Page = () => <LazyScreen part={nutritionTab} props={{}} />;
export const MoreTabScreen: Page = () => <LazyScreen part={moreTab} props={{}} />;
export const MessagesTabScreen: Page = () => <LazyScreen part={messagesTab} props={{}} />;

const OTHER_TABS = [trainTab, nutritionTab, messagesTab, moreTab];
/** Preloads the other tabs. */
export const usePreloadTabs = () => usePreload(OTHER_TABS);

const messageBanner = lazyPart(
  async () => (await import("@/messages/banner/IncomingMessageBanner")).IncomingMessageBanner,
);
export const IncomingMessageBanner = (props: { enabled: boolean }) => (
  <LazyOnIdle part={messageBanner} props={props} />
);

const forgottenWorkout = lazyPart(
  async () => (await import("@/training/session/ForgottenWorkoutQuestion")).ForgottenWorkoutQuestion,
);
export const ForgottenWorkoutQuestion = () => <LazyOnIdle part={forgottenWorkout} props={{}} />;

// The gate

const wizard = lazyPart(async () => (await import("@/onboarding/OnboardingFlow")).OnboardingFlow);
export const OnboardingFlow = (props: WizardProps) => (
  <LazyScreen part={wizard} props={props} fallback={<SplashView />} />
);

const storageConsent = lazyPart(
  async () => (await import("@/more/data/CoachStorageConsentDialog")).CoachStorageConsentDialog,
);
export const CoachStorageConsentDialog = (props: CoachStorageConsentDialogProps) => (
  <LazyScreen part={storageConsent} props={props} />
);

// Quick logging

const logSheet = lazyPart(async () => (await import("@/logging/LogSheetHost")).LogSheetHost);
export const LogSheetHost = (props: LogSheetProps) => (
  <LazySheet part={logSheet} isOpen={useLogSheetStore().isOpen} onClose={closeLogSheet} props={props} />
);

const dialogs = lazyPart(async () => (await import("@/logging/DialogHost")).DialogHost);
export const DialogHost = (props: DialogHostProps) => (
  <LazySheet part={dialogs} isOpen={props.dialogKey !== null} onClose={props.close} props={props} />
);

// Sheets by key

/** A lazy sheet over the tabs, with the props of its component. */
function lazySheet<Props extends { open: boolean }>(
  read: () => Promise<ComponentType<Props>>,
  { isRare = false } = {},
) {
  const part = lazyPart(read);
  return (props: Props) => <LazySheet part={part} isOpen={props.open} props={props} isRare={isRare} />;
}

export const WorkoutTemplatesSheet = lazySheet(
  async () => (await import("@/training/own-workouts/WorkoutTemplatesSheet")).WorkoutTemplatesSheet,
);
export const TrainingPlanHost = lazySheet(
  async () => (await import("@/training/programs/TrainingPlanHost")).TrainingPlanHost,
);
export const NewWorkoutSheet = lazySheet(
  async () => (await import("@/training/own-workouts/NewWorkoutSheet")).NewWorkoutSheet,
);
export const WorkoutSessionSheet = lazySheet(
  async () => (await import("@/training/session/WorkoutSessionSheet")).WorkoutSessionSheet,
);
export const WorkoutRpeSheet = lazySheet(
  async () => (await import("@/training/session/WorkoutRpeSheet")).WorkoutRpeSheet,
);
export const WorkoutSummarySheet = lazySheet(
  async () => (await import("@/training/session/WorkoutSummarySheet")).WorkoutSummarySheet,
);
export const SupplementPlanSheet = lazySheet(
  async () => (await import("@/nutrition/supplements/SupplementPlanSheet")).SupplementPlanSheet,
);
export const OwnMealPlanScreen = lazySheet(
  async () => (await import("@/nutrition/plans/OwnMealPlanScreen")).OwnMealPlanScreen,
);
export const ProfileSheet = lazySheet(async () => (await import("@/more/account/ProfileSheet")).ProfileSheet);
export const UnitsSheet = lazySheet(async () => (await import("@/more/choices/UnitsSheet")).UnitsSheet);
export const LanguageSheet = lazySheet(
  async () => (await import("@/more/choices/LanguageSheet")).LanguageSheet,
);
export const AppearanceSheet = lazySheet(
  async () => (await import("@/more/choices/AppearanceSheet")).AppearanceSheet,
);
export const DataStorageSheet = lazySheet(
  async () => (await import("@/more/data/DataStorageSheet")).DataStorageSheet,
);
export const FindCoachesSheet = lazySheet(
  async () => (await import("@/messages/find-coach/FindCoachScreen")).FindCoachScreen,
);
export const LearnSheet = lazySheet(async () => (await import("@/more/help/LearnSheet")).LearnSheet);

// No control opens these yet.

export const SuggestSheet = lazySheet(
  async () => (await import("@/training/programs/SuggestSheet")).SuggestSheet,
  { isRare: true },
);
export const RecipesSheet = lazySheet(
  async () => (await import("@/nutrition/recipes/RecipesSheet")).RecipesSheet,
  { isRare: true },
);
