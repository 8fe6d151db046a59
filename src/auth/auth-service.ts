import { isLostConnection, isUnauthorizedError } from "@/data/device/failure-kinds";
import { authClient } from "@/data/server/auth-client";
import { isTaken } from "./auth-error-message";
import type { AuthForm } from "./auth-form";

/** The service returns refusals as values, and throws lost connections. This throws both. */
async function dataOrThrow<Data>(answer: Promise<{ data: Data; error: unknown }>): Promise<Data> {
  const { data, error } = await answer;
  if (error) throw error;
  return data;
}

const normalized = (name: string) => name.trim().toLowerCase();

/** Returns whether a second factor is still needed; otherwise the session exists. */
export async function signInWithPassword({ identifier, password }: AuthForm): Promise<boolean> {
  const name = normalized(identifier);
  const data: object | null = name.includes("@")
    ? await dataOrThrow(authClient.signIn.email({ email: name, password }))
    : await dataOrThrow(authClient.signIn.username({ username: name, password }));
  return data !== null && "twoFactorRedirect" in data && data.twoFactorRedirect === true;
}

interface NewAccount {
  email: string;
  password: string;
}

/**
 * The registration of one page. It creates an account, or completes the one that an earlier try has created, if a later
 * step failed or the response got lost. The password is the latest one in the form. Returns whether the account may be
 * an older one of the same person.
 */
export function createSignUp() {
  let created: (NewAccount & { mayBeOlder: boolean }) | null = null;
  let unanswered: readonly NewAccount[] = [];

  /**
   * Whether the existing account is this person's: then the password fits. A refused try is forgotten, so that nobody
   * can go on guessing.
   */
  const canSignIn = async (form: AuthForm, tried: NewAccount): Promise<boolean> => {
    try {
      if (!(await signInWithPassword({ ...form, identifier: tried.email }))) return true;
    } catch (failure) {
      if (isLostConnection(failure)) throw failure;
      if (!isUnauthorizedError(failure)) return false;
    }
    unanswered = unanswered.filter((other) => other !== tried);
    return false;
  };

  return async (form: AuthForm): Promise<boolean> => {
    const { name, password } = form;
    const email = normalized(form.email);
    if (created?.email === email) {
      if (created.password !== password)
        await changePassword({ currentPassword: created.password, newPassword: password });
      created = { ...created, password };
      return created.mayBeOlder;
    }
    const tried = unanswered.find((other) => other.email === email && other.password === password);
    try {
      await dataOrThrow(authClient.signUp.email({ email, password, name: name.trim() }));
      created = { email, password, mayBeOlder: false };
    } catch (failure) {
      if (isLostConnection(failure) && !tried) unanswered = [...unanswered, { email, password }];
      if (!tried || !isTaken(failure) || !(await canSignIn(form, tried))) throw failure;
      created = { email, password, mayBeOlder: true };
    }
    return created.mayBeOlder;
  };
}

interface PasswordChange {
  currentPassword: string;
  newPassword: string;
}

/** New passwords whose responses got lost: each may be the current one now. */
let lost: { current: string; next: readonly string[] } | null = null;

/**
 * Changes the password. Other sessions stay signed in. After a lost response it also checks whether the new password is
 * already the current one.
 */
export async function changePassword({ currentPassword, newPassword }: PasswordChange): Promise<void> {
  const changeFrom = (password: string): Promise<unknown> =>
    dataOrThrow(authClient.changePassword({ currentPassword: password, newPassword })).then(
      () => null,
      (error: unknown) => error ?? new Error(),
    );
  const earlier = lost?.current === currentPassword ? lost.next : [];
  let refusal: unknown = null;
  for (const password of [currentPassword, ...earlier]) {
    let failure = await changeFrom(password);
    if (isLostConnection(failure)) {
      const second = await changeFrom(newPassword);
      const next = isLostConnection(second) ? [...earlier, newPassword] : earlier;
      lost = second && next.length > 0 ? { current: currentPassword, next } : null;
      if (second) throw failure;
      failure = null;
    }
    if (!failure) {
      lost = null;
      return;
    }
    refusal ??= failure;
  }
  throw refusal;
}

const isTooBusy = (status: number) => status === 429 || status >= 500;

/** Requests a link for a new password. The result doesn't reveal whether the address is known. */
export async function requestPasswordReset(email: string): Promise<void> {
  const { error } = await authClient.requestPasswordReset({
    email: normalized(email),
    redirectTo: "/auth/reset-password",
  });
  if (error && isTooBusy(error.status)) throw error;
}

export const verifyCode = (answer: { code: string; trustDevice: boolean }): Promise<unknown> =>
  dataOrThrow(authClient.twoFactor.verifyTotp(answer));

export const resetPassword = (change: { newPassword: string; token: string }): Promise<unknown> =>
  dataOrThrow(authClient.resetPassword(change));
