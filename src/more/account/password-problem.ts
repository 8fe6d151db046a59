import { MIN_PASSWORD } from "@/auth/auth-form";
import type { TextKey } from "@/i18n/translate";

export interface PasswordChange {
  current: string;
  next: string;
  confirmation: string;
}

/** The first error in a change of password, or null. Passwords count as typed, with every space. */
export function passwordProblem({ current, next, confirmation }: PasswordChange): TextKey | null {
  if (!current) return "app.dialog.changePassword.currentRequired";
  if (next.length < MIN_PASSWORD) return "app.auth.errors.passwordTooShort";
  if (confirmation !== next) return "app.auth.errors.passwordsDoNotMatch";
  return next === current ? "app.dialog.changePassword.sameAsCurrent" : null;
}
