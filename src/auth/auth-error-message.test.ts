import { SocialSignInError } from "@/data/server/native-sign-in";
import { RequestError } from "@/data/server/request-error";
import type { Translate } from "@/i18n/translate";
import { authErrorMessage } from "./auth-error-message";

/** Returns the key and its parameters, so that the table doesn't depend on wording. */
const t: Translate = (key, params) => [key, ...Object.values(params ?? {})].join(" ");
const inSeconds = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();
const locked = (lockedUntil?: string | Date) => ({ code: "ACCOUNT_LOCKED", status: 403, lockedUntil });

const TAKEN = "app.auth.errors.emailInUse";
const WRONG = "app.auth.errors.invalidCredentials";
const NO_ANSWER = "mobile.authNetworkError";

it.each([
  [new Error("Network request failed"), NO_ANSWER],
  [new RequestError("Request timed out after 20000 ms", { code: "TIMEOUT" }), NO_ANSWER],
  [{ status: 400, message: "You are offline" }, "You are offline (HTTP 400)"],
  [
    new SocialSignInError("google", "", "accountNotLinked"),
    "mobile.socialSignInErrors.accountNotLinked Google",
  ],
  [{ code: "SOCIAL_SIGN_IN_FAILED", provider: "Google" }, "mobile.socialSignInErrors.providerFailed Google"],
  [{ code: "SOCIAL_SIGN_IN_NOT_CONFIGURED", provider: "Google" }, "mobile.socialSignInUnavailable Google"],
  [locked(inSeconds(30)), "mobile.accountLockedFor 1"],
  [locked(new Date(inSeconds(61))), "mobile.accountLockedFor 2"],
  [locked(inSeconds(-300)), "mobile.accountLockedFor 1"],
  [{ status: 403, error: locked(inSeconds(30)) }, "mobile.accountLockedFor 1"],
  [locked("soon"), "mobile.accountLocked"],
  [locked(), "mobile.accountLocked"],
  [{ code: "TOO_MANY_SIGN_IN_ATTEMPTS", status: 429 }, "mobile.tooManySignInAttempts"],
  [{ status: 429 }, "mobile.tooManyRequests"],
  [{ code: "CONFLICT" }, TAKEN],
  [{ status: 422, message: "User already exists. Use another email." }, TAKEN],
  [{ status: 401, code: "INVALID_USERNAME_OR_PASSWORD", message: "No" }, WRONG],
  [{ status: 401, message: "Invalid email or password" }, WRONG],
  [
    { status: 400, message: "Invalid token", code: "INVALID_TOKEN" },
    "Invalid token (INVALID_TOKEN, HTTP 400)",
  ],
  [{ status: 500, message: "The mill has stopped" }, "The mill has stopped (HTTP 500)"],
  [{ status: 500, statusText: "Internal Server Error" }, NO_ANSWER],
  [new RequestError("API GET /users/me failed (503): down", { status: 503 }), NO_ANSWER],
  [new RequestError("API POST /x failed (409): taken", { status: 409 }), TAKEN],
  [new RequestError("API GET /users/me failed (404): gone", { status: 404 }), WRONG],
  [null, WRONG],
])("%p reads %s", (error, text) => expect(authErrorMessage(error, t)).toBe(text));
