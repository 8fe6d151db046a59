import { LazyScreen, lazyPart } from "@/frame/lazy";
import type { WizardProps } from "@/onboarding/use-wizard";
import { OfflineStartScreen } from "@/ui/brand/OfflineStartScreen";
import { SplashView } from "@/ui/brand/SplashView";
import { ForgotPasswordForm } from "./ForgotPasswordForm";
import { goHome } from "./finish-login";
import { LoginForm } from "./LoginForm";
import { OnboardingIntro } from "./OnboardingIntro";
import { RegisterClientForm } from "./RegisterClientForm";
import { SignInChoices } from "./SignInChoices";
import { useAuthGate } from "./use-auth-gate";
import { useEntry } from "./use-entry";
import { WebWorkspaceScreen } from "./WebWorkspaceScreen";
import { WelcomeScreen } from "./WelcomeScreen";

const wizard = lazyPart(async () => (await import("@/onboarding/OnboardingFlow")).OnboardingFlow);
const OnboardingFlow = (props: WizardProps) => (
  <LazyScreen part={wizard} props={props} fallback={<SplashView />} />
);

/** The app's entry: leads home if the user is known, and else to the sign-in or registration. */
export function AuthGateScreen() {
  const gate = useAuthGate();
  const { stage, openStage, newcomer, error } = gate;
  const entry = useEntry(stage);
  const status = { error, loading: entry.isSignInRunning };
  const fields = { ...status, form: gate.form, updateForm: gate.updateForm };

  if (entry.face === "not-served") return <WebWorkspaceScreen onSignOut={gate.signOut} />;
  if (newcomer && gate.isOnboarding)
    return <OnboardingFlow me={newcomer} onCompleted={gate.finishQuestions} />;
  if (newcomer) return <WelcomeScreen user={newcomer} onDone={() => goHome(newcomer)} />;
  if (entry.face === "offline") return <OfflineStartScreen onRetry={entry.askAgain} />;
  if (entry.face !== "stage") return <SplashView />;

  switch (stage) {
    case "intro":
      return <OnboardingIntro onStart={() => openStage("questions")} onSignIn={() => openStage("login")} />;
    case "questions":
      return (
        <OnboardingFlow
          guest
          onExit={() => openStage("intro")}
          onQuestionsDone={() => openStage("register")}
        />
      );
    case "register":
      return (
        <RegisterClientForm
          {...fields}
          onSubmit={gate.submitRegistration}
          onProvider={gate.signInWithProvider}
          onSignIn={() => openStage("login")}
          onBack={gate.hasDraft ? gate.goBack : undefined}
        />
      );
    case "login":
      return (
        <SignInChoices
          {...status}
          onProvider={gate.signInWithProvider}
          onEmail={() => openStage("loginEmail")}
          onRegister={gate.openRegistration}
        />
      );
    case "loginEmail":
      return (
        <LoginForm
          {...fields}
          onSubmit={gate.submitLogin}
          onForgot={() => openStage("forgot")}
          onBack={gate.goBack}
        />
      );
    case "forgot":
      return (
        <ForgotPasswordForm
          {...fields}
          sentTo={gate.linkSentTo}
          onSubmit={gate.submitForgotten}
          onSignIn={gate.goBack}
        />
      );
  }
}
