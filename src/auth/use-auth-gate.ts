import { useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { useRef, useState } from "react";
import {
  forgetPendingPrivacyAcceptance,
  sendPendingPrivacyAcceptance,
} from "@/data/device/privacy-acceptance";
import { users } from "@/data/server/endpoints/users";
import {
  NATIVE_SIGN_IN_CANCELED,
  nativeSocialSignIn,
  requestPostLoginPermissions,
} from "@/data/server/native-sign-in";
import type { CurrentUser } from "@/domain/records";
import { endSession } from "@/hooks/session";
import { useI18n } from "@/i18n/provider";
import { readOnboardingDraft } from "@/onboarding/draft";
import { arrival, arrive } from "./arrival";
import { authErrorMessage } from "./auth-error-message";
import { type AuthForm, type AuthStage, EMPTY_FORM, isValidEmail } from "./auth-form";
import { requestPasswordReset, signInWithPassword, signUp } from "./auth-service";
import { finishLogin, finishLoginAtHome } from "./finish-login";

const TWO_FACTOR = "/two-factor" as Parameters<typeof router.push>[0];

const sendConsent = () => sendPendingPrivacyAcceptance((version) => users.acceptPrivacyPolicy(version));

/** What the pages of the entry share, and what they can do. */
export function useAuthGate() {
  const { t } = useI18n();
  const client = useQueryClient();
  const [stage, setStage] = useState<AuthStage>("intro");
  const [form, setForm] = useState(EMPTY_FORM);
  const [error, setError] = useState("");
  const [isLinkSent, setIsLinkSent] = useState(false);
  const [newcomer, setNewcomer] = useState<CurrentUser | null>(null);
  const made = useRef<Awaited<ReturnType<typeof signUp>> | null>(null);

  const updateForm = (change: Partial<AuthForm>) => setForm((current) => ({ ...current, ...change }));

  const openStage = (next: AuthStage) => {
    setError("");
    setIsLinkSent(false);
    setStage(next);
  };

  /** One at a time, however often a key or button is pressed. */
  const attempt = async (signIn: () => Promise<boolean>) => {
    if (arrival.get()) return;
    setError("");
    try {
      await arrive(signIn);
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
      const { isHome } = await finishLoginAtHome(client);
      await requestPostLoginPermissions();
      return isHome;
    });
  };

  const signInWithProvider = (provider: "google") =>
    attempt(async () => {
      // Ticked on the registration page, the consent is this person's; anywhere else it was left by somebody.
      if (stage !== "register") forgetPendingPrivacyAcceptance();
      try {
        if ((await nativeSocialSignIn(provider)) === NATIVE_SIGN_IN_CANCELED) return false;
        const { user, isHome } = await finishLoginAtHome(client);
        if (!user.id) throw new Error(t("app.auth.errors.socialSessionMissing"));
        await sendConsent();
        await requestPostLoginPermissions();
        return isHome;
      } catch (failure) {
        console.warn("[native-login] sign-in failed:", provider, failure);
        throw failure;
      }
    });

  const submitRegistration = () =>
    attempt(async () => {
      made.current = await signUp(form, made.current);
      const user = await finishLogin(client);
      await sendConsent();
      setNewcomer(user);
      return true;
    });

  const submitForgotten = () => {
    if (!isValidEmail(form.email)) return setError(t("app.auth.errors.invalidEmail"));
    return attempt(async () => {
      await requestPasswordReset(form.email);
      setIsLinkSent(true);
      return false;
    });
  };

  const signOut = async () => {
    await endSession(client);
    openStage("intro");
  };

  return {
    stage,
    openStage,
    /** Where "Register" leads: whoever has seen the questions goes on to the account. */
    openRegistration: () => openStage(readOnboardingDraft() ? "register" : "questions"),
    form,
    updateForm,
    error,
    isLinkSent,
    newcomer,
    submitLogin,
    signInWithProvider,
    submitRegistration,
    submitForgotten,
    signOut,
  };
}
