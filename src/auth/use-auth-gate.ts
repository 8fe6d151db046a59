import { useQueryClient } from "@tanstack/react-query";
import { router, useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { clearOnboardingDraft, readOnboardingDraft } from "@/data/device/onboarding-draft";
import {
  forgetPendingPrivacyAcceptance,
  sendPendingPrivacyAcceptance,
} from "@/data/device/privacy-acceptance";
import { describeAuthError } from "@/data/server/describe-auth-error";
import { users } from "@/data/server/endpoints/users";
import {
  NATIVE_SIGN_IN_CANCELED,
  nativeSocialSignIn,
  requestPostLoginPermissions,
} from "@/data/server/native-sign-in";
import type { CurrentUser } from "@/domain/records";
import { noteEntryInFront } from "@/frame/navigation";
import { endSession } from "@/hooks/session";
import { useI18n } from "@/i18n/provider";
import { finishPermissionsAfterSignUp } from "@/onboarding/permissions";
import { useBackKey } from "@/ui/back-key";
import { authErrorMessage } from "./auth-error-message";
import { type AuthForm, type AuthStage, EMPTY_FORM, isValidEmail } from "./auth-form";
import { createSignUp, requestPasswordReset, signInWithPassword } from "./auth-service";
import { finishLogin, finishLoginAtHome, openHome } from "./finish-login";
import { isSigningIn, runSignIn } from "./is-signing-in";
import { useFormError } from "./use-form-error";

const TWO_FACTOR = "/two-factor" as Parameters<typeof router.push>[0];

const sendConsent = () => sendPendingPrivacyAcceptance((version) => users.acceptPrivacyPolicy(version));

/** The state that the entry's pages share, and their actions. */
export function useAuthGate() {
  const { t } = useI18n();
  const client = useQueryClient();
  // The page for the second factor handles the back key itself.
  const isFocused = useIsFocused();
  useEffect(() => (isFocused ? noteEntryInFront() : undefined), [isFocused]);
  const [stage, setStage] = useState<AuthStage>("intro");
  const [form, setForm] = useState(EMPTY_FORM);
  const [error, setError] = useFormError();
  // The address that a link for a new password went to: the field may be changed meanwhile.
  const [linkSentTo, setLinkSentTo] = useState("");
  const [newcomer, setNewcomer] = useState<CurrentUser | null>(null);
  // Whether a guest has begun the questions on this device: then the registration is the last of their steps.
  const [hasDraft, setHasDraft] = useState(false);
  // The new user still has to answer questions or grant permissions.
  const [isOnboarding, setIsOnboarding] = useState(false);
  const [signUp, setSignUp] = useState(createSignUp);

  const updateForm = (change: Partial<AuthForm>) => {
    // Too late for a registration in flight: a corrected address would show, but the account gets the old one.
    const isTooLate = isSigningIn.get() && stage === "register";
    if (!isTooLate) setForm((current) => ({ ...current, ...change }));
  };

  const openStage = (next: AuthStage) => {
    setHasDraft(readOnboardingDraft() !== null);
    setError("");
    setLinkSentTo("");
    setStage(next);
  };

  /** Only one at a time, however often a key or button is pressed. */
  const attempt = async (signIn: () => Promise<boolean>) => {
    if (isSigningIn.get()) return;
    setError("");
    try {
      await runSignIn(signIn);
    } catch (failure) {
      setError(authErrorMessage(failure, t));
    }
  };

  const submitLogin = () => {
    if (!form.identifier.trim() || !form.password) return setError(t("app.auth.errors.fillAll"));
    return attempt(async () => {
      forgetPendingPrivacyAcceptance();
      if (await signInWithPassword(form)) {
        router.push(TWO_FACTOR);
        return false;
      }
      const isHome = await finishLoginAtHome(client);
      await requestPostLoginPermissions();
      return isHome;
    });
  };

  const finishSignIn = async (): Promise<CurrentUser> => {
    const user = await finishLogin(client);
    if (!user.id) throw new Error(t("app.auth.errors.socialSessionMissing"));
    return user;
  };

  /** Goes home without the pages that follow a registration: for existing accounts, and for new ones by a provider. */
  const goHomeDirectly = async (user: CurrentUser): Promise<boolean> => {
    const isHome = openHome(user);
    await sendConsent();
    if (stage === "register" && !user.onboardingCompleted) void finishPermissionsAfterSignUp();
    await requestPostLoginPermissions();
    return isHome;
  };

  const signInWithProvider = (provider: "google") =>
    attempt(async () => {
      // Only on the registration page the consent was given by this person. Otherwise somebody else has left it.
      if (stage !== "register") forgetPendingPrivacyAcceptance();
      try {
        if ((await nativeSocialSignIn(provider)) === NATIVE_SIGN_IN_CANCELED) return false;
        return await goHomeDirectly(await finishSignIn());
      } catch (failure) {
        console.warn("[native-login] sign-in failed:", provider, describeAuthError(failure));
        throw failure;
      }
    });

  const submitRegistration = () =>
    attempt(async () => {
      const mayBeOlder = await signUp(form);
      const user = await finishSignIn();
      // An older account has answered the questions already, and would get its answers overwritten.
      if (mayBeOlder && (user.onboardingCompleted || user.role !== "client")) return goHomeDirectly(user);
      await sendConsent();
      void finishPermissionsAfterSignUp();
      setNewcomer(user);
      setIsOnboarding(user.role === "client");
      return true;
    });

  const submitForgotten = () => {
    if (!isValidEmail(form.email)) return setError(t("app.auth.errors.invalidEmail"));
    return attempt(async () => {
      await requestPasswordReset(form.email);
      setLinkSentTo(form.email);
      return false;
    });
  };

  const finishQuestions = () => {
    setIsOnboarding(false);
    clearOnboardingDraft();
  };

  const previousStages: Partial<Record<AuthStage, AuthStage>> = {
    register: hasDraft ? "questions" : "login",
    login: "intro",
    loginEmail: "login",
    forgot: "login",
  };
  const goBack = () => openStage(previousStages[stage] ?? stage);
  useBackKey(isFocused && !newcomer && stage in previousStages, () => {
    if (!isSigningIn.get()) goBack();
    return true;
  });

  const signOut = async () => {
    await endSession(client);
    // The next user must not find the password, nor the registration of an account that was signed out.
    setForm(EMPTY_FORM);
    setSignUp(createSignUp);
    openStage("intro");
  };

  return {
    stage,
    openStage,
    goBack,
    hasDraft,
    /** "Register" leads to the questions, or straight to the registration if they were begun before. */
    openRegistration: () => openStage(readOnboardingDraft() ? "register" : "questions"),
    form,
    updateForm,
    error,
    linkSentTo,
    newcomer,
    isOnboarding,
    finishQuestions,
    submitLogin,
    signInWithProvider,
    submitRegistration,
    submitForgotten,
    signOut,
  };
}
