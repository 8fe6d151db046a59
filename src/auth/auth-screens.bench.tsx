import type { ReactNode } from "react";
import { View } from "react-native";
import { Case, useBenchValue, useCalls } from "@/ui/workbench/Case";
import { EMPTY_FORM } from "./auth-form";
import { ForgotPasswordForm } from "./ForgotPasswordForm";
import { LoginForm } from "./LoginForm";
import { RegisterClientForm } from "./RegisterClientForm";
import { SignInChoices } from "./SignInChoices";
import { SignInMethodsSection } from "./SignInMethodsSection";
import { WebWorkspaceScreen } from "./WebWorkspaceScreen";
import { WelcomeScreen } from "./WelcomeScreen";

const Screen = ({ name, children }: { name: string; children: ReactNode }) => (
  <Case name={name}>
    <View className="h-800">{children}</View>
  </Case>
);

const ERROR = "Could not reach the server. Check your connection and try again.";

/** The states of the entry pages that are rarely seen in normal use. */
export default function AuthScreensBench() {
  const calls = useCalls();
  const [form, setForm] = useBenchValue({ ...EMPTY_FORM, identifier: "mia", email: "mia@example.com" });
  const fields = { form, updateForm: (change: object) => setForm({ ...form, ...change }) };
  const idle = { loading: false, error: "" };
  const busy = { loading: true, error: "" };
  const register = {
    ...fields,
    onSubmit: calls("onSubmit"),
    onProvider: calls("onProvider"),
    onSignIn: calls("onSignIn"),
  };
  const login = {
    ...fields,
    onSubmit: calls("onSubmit"),
    onForgot: calls("onForgot"),
    onBack: calls("onBack"),
  };
  const choices = {
    onProvider: calls("onProvider"),
    onEmail: calls("onEmail"),
    onRegister: calls("onRegister"),
  };
  const forgot = { ...fields, onSubmit: calls("onSubmit"), onSignIn: calls("onSignIn") };

  return (
    <>
      <Screen name="choices after a failure">
        <SignInChoices {...choices} loading={false} error={ERROR} />
      </Screen>
      <Screen name="signing in">
        <LoginForm {...login} {...busy} />
      </Screen>
      <Screen name="forgotten">
        <ForgotPasswordForm {...forgot} {...idle} sentTo="" />
      </Screen>
      <Screen name="link sent">
        <ForgotPasswordForm {...forgot} {...idle} sentTo={forgot.form.email} />
      </Screen>
      <Screen name="register without questions">
        <RegisterClientForm {...register} {...idle} />
      </Screen>
      <Screen name="registering after them">
        <RegisterClientForm {...register} {...busy} onBack={calls("onBack")} />
      </Screen>
      <Screen name="welcome">
        <WelcomeScreen user={{ name: "Nina Sommer", username: "nina" }} onDone={calls("onDone")} />
      </Screen>
      <Screen name="work is on the web">
        <WebWorkspaceScreen onSignOut={calls("onSignOut")} />
      </Screen>
      <Case name="sign-in methods">
        <SignInMethodsSection />
      </Case>
    </>
  );
}
