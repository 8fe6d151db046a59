import { OfflineStartScreen } from "@/ui/OfflineStartScreen";
import { SplashView } from "@/ui/SplashView";
import { ForgotPasswordForm } from "./ForgotPasswordForm";
import { LoginForm } from "./LoginForm";
import { OnboardingIntro } from "./OnboardingIntro";
import { SignInChoices } from "./SignInChoices";
import { useAuthGate } from "./use-auth-gate";
import { useEntry } from "./use-entry";
import { WebWorkspaceScreen } from "./WebWorkspaceScreen";

/** The entry of the app: somebody known is at home at once, everyone else signs in or registers here. */
export function AuthGateScreen() {
  const gate = useAuthGate();
  const { stage, openStage, form, updateForm, error } = gate;
  const entry = useEntry(stage);
  const fields = { form, updateForm, error, loading: entry.isArriving };

  if (entry.face === "not-served") return <WebWorkspaceScreen onSignOut={gate.signOut} />;
  if (entry.face === "offline")
    return <OfflineStartScreen onRetry={entry.askAgain} retrying={entry.isAsking} />;
  if (entry.face !== "stage") return <SplashView />;

  switch (stage) {
    case "login":
      return (
        <SignInChoices
          loading={entry.isArriving}
          error={error}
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
          onBack={() => openStage("login")}
        />
      );
    case "forgot":
      return (
        <ForgotPasswordForm
          {...fields}
          sent={gate.isLinkSent}
          onSubmit={gate.submitForgotten}
          onSignIn={() => openStage("login")}
        />
      );
    default:
      return <OnboardingIntro onStart={gate.openRegistration} onSignIn={() => openStage("login")} />;
  }
}
