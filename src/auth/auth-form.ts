import type { TextKey } from "@/i18n/translate";

export type AuthStage = "intro" | "questions" | "register" | "login" | "loginEmail" | "forgot";

/** The input. All stages share it, so that it survives a change between them. */
export interface AuthForm {
  name: string;
  /** User name or e-mail address. */
  identifier: string;
  email: string;
  password: string;
}

export const EMPTY_FORM: AuthForm = { name: "", identifier: "", email: "", password: "" };

export interface FormProps {
  form: AuthForm;
  updateForm: (change: Partial<AuthForm>) => void;
}

export const MIN_PASSWORD = 8;

/** Checks only what every address has: the e-mail will show whether it exists. */
export function isValidEmail(email: unknown): boolean {
  const text = String(email ?? "");
  return text.includes("@") && text.includes(".");
}

/** The first reason why no account can be created from this input; null if there is none. */
export function registrationProblem({ name, email, password }: AuthForm): TextKey | null {
  if (name.trim().length < 2) return "app.auth.errors.nameTooShort";
  if (!isValidEmail(email)) return "app.auth.errors.invalidEmail";
  return password.length < MIN_PASSWORD ? "app.auth.errors.passwordTooShort" : null;
}
