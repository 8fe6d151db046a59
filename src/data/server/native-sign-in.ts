import {
  CANCELED,
  chooseGoogleAccount,
  forgetGoogleAccount,
  googleSignInAvailable,
} from "@/platform/google-sign-in";
import { PRODUCTION_API_ORIGIN } from "@/platform/server-origin";
import { authClient } from "./auth-client";
import { describeAuthError } from "./describe-auth-error";
import { withTimeout } from "./exchange";
import { enablePushNotifications } from "./push";

const PROVIDERS = { google: "Google", apple: "Apple" } as const;
type Provider = keyof typeof PROVIDERS;

/** The person closed the provider's dialog: a result, not an error. */
export const NATIVE_SIGN_IN_CANCELED = CANCELED;
export const SOCIAL_SIGN_IN_FAILED = "SOCIAL_SIGN_IN_FAILED";
export const SOCIAL_SIGN_IN_NOT_CONFIGURED = "SOCIAL_SIGN_IN_NOT_CONFIGURED";

export const SOCIAL_FAILURE_REASONS = {
  accountNotLinked: "accountNotLinked",
  appNotRegistered: "appNotRegistered",
  sessionNotSaved: "sessionNotSaved",
  providerFailed: "providerFailed",
  serverRejected: "serverRejected",
} as const;
type Reason = keyof typeof SOCIAL_FAILURE_REASONS;

const NOT_REGISTERED = /developer_error|\b10\b|invalid.?client|audience/i;
const NOT_LINKED = /account not linked|not linked|already exist/i;

const SIGN_OUT_TIMEOUT_MS = 3000;

const SERVER = new URL(PRODUCTION_API_ORIGIN).host;

// Ready for use: no screen needs it yet.
export const isNativeSocialAvailable = (): boolean => googleSignInAvailable;
export const isGoogleSignInConfigured = (): boolean => googleSignInAvailable;
// Ready for use: no screen needs it yet.
export const isAppleSignInAvailable = async (): Promise<boolean> => false;

/** A sign-in that a provider, the phone or our server refused. Screens have a text for each reason. */
export class SocialSignInError extends Error {
  readonly code: string = SOCIAL_SIGN_IN_FAILED;
  readonly provider: string;
  readonly reason: Reason;

  constructor(provider: Provider, detail: string, reason: Reason = "providerFailed") {
    super(`${PROVIDERS[provider]} sign-in failed: ${detail || "no reason given"}`);
    this.provider = PROVIDERS[provider];
    this.reason = reason;
  }
}

class SocialSignInNotConfigured extends SocialSignInError {
  override readonly code = SOCIAL_SIGN_IN_NOT_CONFIGURED;
}

const isProvider = (name: string): name is Provider => Object.hasOwn(PROVIDERS, name);

/** The ID token of an account chosen on the phone; null if none was chosen. */
async function tokenFrom(provider: Provider): Promise<string | null> {
  if (provider !== "google" || !googleSignInAvailable)
    throw new SocialSignInNotConfigured(provider, "not offered here");
  const choice = await chooseGoogleAccount().catch((error) => {
    const detail = describeAuthError(error);
    throw new SocialSignInError(
      provider,
      detail,
      NOT_REGISTERED.test(detail) ? "appNotRegistered" : "providerFailed",
    );
  });
  if (choice === CANCELED) return null;
  if (!choice.idToken) throw new SocialSignInError(provider, "no ID token");
  return choice.idToken;
}

/** Signs in with an account of the phone; false for an unknown provider. */
export async function nativeSocialSignIn(name: string): Promise<boolean | typeof NATIVE_SIGN_IN_CANCELED> {
  if (!isProvider(name)) return false;
  const token = await tokenFrom(name);
  if (token === null) return NATIVE_SIGN_IN_CANCELED;

  const { error } = await answered(authClient.signIn.social({ provider: name, idToken: { token } }));
  if (error) {
    const detail = describeAuthError(error);
    throw new SocialSignInError(
      name,
      `${SERVER} rejected it: ${detail}`,
      NOT_LINKED.test(detail) ? "accountNotLinked" : "serverRejected",
    );
  }
  // The server's approval isn't enough: reading the session back shows whether it was stored.
  const session = await answered(authClient.getSession());
  if (session.error) {
    const detail = `reading the session failed: ${describeAuthError(session.error)}`;
    throw new SocialSignInError(name, detail, "sessionNotSaved");
  }
  if (!session.data?.user)
    throw new SocialSignInError(name, `${SERVER} did not keep the session cookie`, "sessionNotSaved");
  return true;
}

/** Links an account of the phone, so that the signed-in user can sign in with it. */
export async function linkNativeSocialAccount(name: string): Promise<true | typeof NATIVE_SIGN_IN_CANCELED> {
  if (!isProvider(name)) throw new Error(`Unknown sign-in provider: ${name}`);
  const token = await tokenFrom(name);
  if (token === null) return NATIVE_SIGN_IN_CANCELED;
  const { error } = await answered(authClient.linkSocial({ provider: name, idToken: { token } }));
  if (!error) return true;
  throw Object.assign(new Error(describeAuthError(error) || "linking failed"), { code: error.code });
}

interface Refusal {
  code?: string;
  message?: string;
  status?: number;
}

/** An unreachable service rejects the call; here that becomes an `error`, like a refusal. */
const answered = <Data>(
  answer: Promise<{ data: Data; error: Refusal | null }>,
): Promise<{ data: Data | null; error: Refusal | null }> => answer.catch((error) => ({ data: null, error }));

/** Signs out of the phone's Google account, so that the next person chooses their own. */
export async function signOutOfNativeProviders(): Promise<void> {
  await withTimeout(SIGN_OUT_TIMEOUT_MS, forgetGoogleAccount()).catch(() => undefined);
}

/** Asks for the notification permission right after a sign-in. */
export async function requestPostLoginPermissions(): Promise<void> {
  try {
    await enablePushNotifications();
  } catch (error) {
    console.error("[native-login] push permission failed:", error);
  }
}
