import { isLostConnection } from "@/data/device/failure-kinds";
import { authClient } from "@/data/server/auth-client";
import type { AuthForm } from "./auth-form";

/** The service's refusals arrive as values, lost connections as errors; here both are errors. */
async function accepted<Data>(answer: Promise<{ data: Data; error: unknown }>): Promise<Data> {
  const { data, error } = await answer;
  if (error) throw error;
  return data;
}

const cleaned = (name: string) => name.trim().toLowerCase();

/** Answers whether a second factor is still missing; otherwise the session exists. */
export async function signInWithPassword({ identifier, password }: AuthForm): Promise<boolean> {
  const name = cleaned(identifier);
  const data: object | null = name.includes("@")
    ? await accepted(authClient.signIn.email({ email: name, password }))
    : await accepted(authClient.signIn.username({ username: name, password }));
  return data !== null && "twoFactorRedirect" in data && data.twoFactorRedirect === true;
}

interface NewAccount {
  email: string;
  password: string;
}

/**
 * Creates the account, or takes up the one that was created a moment ago when something after it failed. Its
 * password is the one in the form now.
 */
export async function signUp(form: AuthForm, made: NewAccount | null): Promise<NewAccount> {
  const { name, password } = form;
  const email = cleaned(form.email);
  if (made?.email !== email) await accepted(authClient.signUp.email({ email, password, name: name.trim() }));
  else if (made.password !== password)
    await changePassword({ currentPassword: made.password, newPassword: password });
  return { email, password };
}

interface PasswordChange {
  currentPassword: string;
  newPassword: string;
}

/** New passwords of tries whose answers got lost: each may have replaced the one it was to replace. */
let lost: { current: string; next: readonly string[] } | null = null;

/** Other sessions of the same person go on. A lost answer may hide that the new password is the current one by now. */
export async function changePassword({ currentPassword, newPassword }: PasswordChange): Promise<void> {
  const changeFrom = (password: string): Promise<unknown> =>
    accepted(authClient.changePassword({ currentPassword: password, newPassword })).then(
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

/** Asks for a link to a new password. Whether the address is known stays between the service and its owner. */
export async function requestPasswordReset(email: string): Promise<void> {
  const { error } = await authClient.requestPasswordReset({
    email: cleaned(email),
    redirectTo: "/auth/reset-password",
  });
  if (error && isTooBusy(error.status)) throw error;
}

export const verifyCode = (answer: { code: string; trustDevice: boolean }): Promise<unknown> =>
  accepted(authClient.twoFactor.verifyTotp(answer));

export const resetPassword = (change: { newPassword: string; token: string }): Promise<unknown> =>
  accepted(authClient.resetPassword(change));
