import { describeAuthError } from "@/data/server/describe-auth-error";
import {
  SOCIAL_FAILURE_REASONS,
  SOCIAL_SIGN_IN_FAILED,
  SOCIAL_SIGN_IN_NOT_CONFIGURED,
} from "@/data/server/native-sign-in";
import { asRecord } from "@/domain/values";
import type { Translate } from "@/i18n/translate";
import { now } from "@/platform/clock";

const NO_ANSWER =
  /network request failed|fetch failed|could not connect|timed out|offline|internet connection|econnrefused|enotfound|aborted/i;
const TAKEN = /already in use|already exists|email already|username is already taken/i;
const WRONG = /invalid (email|username) or password|(incorrect|wrong|invalid) password/i;
const TAKEN_CODES = ["CONFLICT", "USERNAME_IS_ALREADY_TAKEN"];
const WRONG_CODES = ["INVALID_EMAIL_OR_PASSWORD", "INVALID_USERNAME_OR_PASSWORD", "INVALID_PASSWORD"];
const MINUTE_MS = 60_000;

const reasonOf = (reason: unknown): keyof typeof SOCIAL_FAILURE_REASONS =>
  Object.values(SOCIAL_FAILURE_REASONS).find((known) => known === reason) ?? "providerFailed";

function lockedText(lockedUntil: unknown, t: Translate): string {
  // The sign-in library has parsed the server's text into a date.
  const end = lockedUntil instanceof Date ? lockedUntil.getTime() : Date.parse(String(lockedUntil ?? ""));
  if (Number.isNaN(end)) return t("mobile.accountLocked");
  const minutes = Math.max(1, Math.ceil((end - now()) / MINUTE_MS));
  return t("mobile.accountLockedFor", { minutes });
}

const codeOf = (error: unknown): unknown => asRecord(error).code || asRecord(asRecord(error).error).code;

/** There is already an account with this address or name. */
export const isTaken = (error: unknown): boolean =>
  TAKEN_CODES.includes(String(codeOf(error))) || TAKEN.test(describeAuthError(error));

/** The user's text for any error while signing in, registering or changing a password. */
export function authErrorMessage(error: unknown, t: Translate): string {
  const own = asRecord(error);
  const nested = asRecord(own.error);
  const code = codeOf(error);
  const status = Number(own.status || nested.status) || 0;
  const description = describeAuthError(error);
  const provider = String(own.provider ?? "");

  if (!(Number(own.status) > 0) && NO_ANSWER.test(description)) return t("mobile.authNetworkError");
  if (code === SOCIAL_SIGN_IN_NOT_CONFIGURED) return t("mobile.socialSignInUnavailable", { provider });
  if (code === SOCIAL_SIGN_IN_FAILED)
    return t(`mobile.socialSignInErrors.${reasonOf(own.reason)}`, { provider });
  if (code === "ACCOUNT_LOCKED") return lockedText(own.lockedUntil ?? nested.lockedUntil, t);
  if (code === "TOO_MANY_SIGN_IN_ATTEMPTS") return t("mobile.tooManySignInAttempts");
  if (status === 429 || /too many requests/i.test(description)) return t("mobile.tooManyRequests");
  if (isTaken(error)) return t("app.auth.errors.emailInUse");
  if (WRONG_CODES.includes(String(code)) || WRONG.test(description))
    return t("app.auth.errors.invalidCredentials");

  // The wording of our own requests is for logs, not for people.
  const isForLogs = /^API /i.test(description);
  const saidByServer = [own.message, own.error, own.errorMessage].some(Boolean);
  if (status >= 500 && (isForLogs || !saidByServer)) return t("mobile.authNetworkError");
  if (description && !isForLogs) return description;
  return t(description.includes("409") ? "app.auth.errors.emailInUse" : "app.auth.errors.invalidCredentials");
}
