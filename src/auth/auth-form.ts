import type { TextKey } from "@/i18n/translate";

export type AuthStage = "intro" | "questions" | "register" | "login" | "loginEmail" | "forgot";

/** What was typed. All stages share it, so that it survives a change from one to the other. */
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

/** Only what every address has: whether it exists, the mail will show. */
export function isValidEmail(email: unknown): boolean {
  const text = String(email ?? "");
  return text.includes("@") && text.includes(".");
}

/** The first thing that keeps an account from being made of this. */
export function registrationProblem({ name, email, password }: AuthForm): TextKey | null {
  if (name.trim().length < 2) return "app.auth.errors.nameTooShort";
  if (!isValidEmail(email)) return "app.auth.errors.invalidEmail";
  return password.length < MIN_PASSWORD ? "app.auth.errors.passwordTooShort" : null;
}
