import { type ReactNode, useRef, useState } from "react";
import type { TextInput } from "react-native";
import { rememberPendingPrivacyAcceptance } from "@/data/device/privacy-acceptance";
import { useI18n } from "@/i18n/provider";
import { OnboardingStepFooter } from "@/onboarding/OnboardingStepFooter";
import { OnboardingStepHeader } from "@/onboarding/OnboardingStepHeader";
import { feedback } from "@/ui/feedback";
import { AuthHeader } from "@/ui/sign-in/AuthHeader";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { BarGhostButton } from "@/ui/sign-in/BarGhostButton";
import { BarPillButton } from "@/ui/sign-in/BarPillButton";
import { BrandBar } from "@/ui/sign-in/BrandBar";
import { AuthSocialButtons } from "./AuthSocialButtons";
import { AuthTitle } from "./AuthTitle";
import { type FormProps, registrationProblem } from "./auth-form";
import { ConsentRow } from "./ConsentRow";
import { EmailField } from "./EmailField";
import { FormError } from "./FormError";
import { NameField } from "./NameField";
import { PasswordInput } from "./PasswordInput";
import { useFormError } from "./use-form-error";

interface RegisterClientFormProps extends FormProps {
  loading: boolean;
  error: string;
  onSubmit: () => void;
  onProvider: (provider: "google") => void;
  onSignIn: () => void;
  /** Leads back to the questions. This page is their last step then. */
  onBack?: () => void;
}

interface FrameProps {
  loading: boolean;
  /** Asks the user to tick the box at the end first. */
  asksAtEnd: boolean;
  submitLabel: string;
  onSubmit: () => void;
  children: ReactNode;
}

function LastStep({ onBack, ...page }: FrameProps & { onBack: () => void }) {
  const { t } = useI18n();
  return (
    <AuthShell
      align="top"
      animateKey="register"
      asksAtEnd={page.asksAtEnd}
      header={
        <OnboardingStepHeader
          backLabel={t("app.auth.previous")}
          onBack={onBack}
          canGoBack
          busy={page.loading}
          progressLabel={t("app.onboarding.page.accountTitle")}
          progressPercent={100}
        />
      }
      footer={
        <OnboardingStepFooter
          label={page.submitLabel}
          onPress={page.onSubmit}
          disabled={page.loading}
          arrow={false}
        />
      }
    >
      {page.children}
    </AuthShell>
  );
}

function OwnPage({ onSignIn, ...page }: FrameProps & { onSignIn: () => void }) {
  const { t } = useI18n();
  return (
    <AuthShell
      align="top"
      animateKey="register"
      asksAtEnd={page.asksAtEnd}
      withLocaleSwitcher
      header={<AuthHeader />}
      footer={
        <BrandBar
          start={
            <BarGhostButton disabled={page.loading} onPress={onSignIn}>
              {t("app.auth.signInLink")}
            </BarGhostButton>
          }
          end={
            <BarPillButton disabled={page.loading} onPress={page.onSubmit}>
              {page.submitLabel}
            </BarPillButton>
          }
        />
      }
    >
      {page.children}
    </AuthShell>
  );
}

/** The registration of a client, after the questions or without them. */
export function RegisterClientForm({
  form,
  updateForm,
  loading,
  error,
  onSubmit,
  onProvider,
  onSignIn,
  onBack,
}: RegisterClientFormProps) {
  const { t } = useI18n();
  const [accepted, setAccepted] = useState(false);
  const [problem, setProblem] = useFormError();
  const message = problem || error;
  const email = useRef<TextInput>(null);
  const password = useRef<TextInput>(null);

  /** Every way to an account requires accepting the policy. */
  const requireConsent = () => {
    if (accepted) rememberPendingPrivacyAcceptance();
    else setProblem(t("app.auth.errors.privacyRequired"));
    return accepted;
  };
  const changeConsent = (next: boolean) => {
    setAccepted(next);
    if (next) setProblem("");
  };
  const submit = () => {
    if (loading || !requireConsent()) return;
    const found = registrationProblem(form);
    setProblem(found ? t(found) : "");
    if (found) return;
    if (onBack) feedback("advance");
    onSubmit();
  };
  const signInWith = (provider: "google") => {
    if (!requireConsent()) return;
    setProblem("");
    onProvider(provider);
  };

  const content = (
    <>
      <AuthTitle
        title={t(onBack ? "app.onboarding.page.accountTitle" : "app.auth.registerTitle")}
        hint={t(onBack ? "app.onboarding.page.accountHint" : "app.auth.socialSkipsSteps")}
      />
      <AuthSocialButtons dividerBelow loading={loading} onProvider={signInWith} />
      <FormError>{message}</FormError>
      <NameField
        form={form}
        updateForm={updateForm}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => email.current?.focus()}
      />
      <EmailField
        ref={email}
        form={form}
        updateForm={updateForm}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => password.current?.focus()}
      />
      <PasswordInput
        ref={password}
        label={t("app.auth.password")}
        placeholder={t("app.auth.newPasswordPlaceholder")}
        textContentType="newPassword"
        autoComplete="new-password"
        value={form.password}
        onChangeText={(typed) => updateForm({ password: typed })}
        returnKeyType="go"
        onSubmitEditing={submit}
      />
      <ConsentRow accepted={accepted} onChange={changeConsent} />
    </>
  );
  const submitLabel = t(loading ? "app.auth.creating" : "app.auth.createAccount");
  const asksAtEnd = problem !== "" && !accepted;
  const frame = { loading, submitLabel, asksAtEnd, onSubmit: submit };
  return onBack ? (
    <LastStep {...frame} onBack={onBack}>
      {content}
    </LastStep>
  ) : (
    <OwnPage {...frame} onSignIn={onSignIn}>
      {content}
    </OwnPage>
  );
}
