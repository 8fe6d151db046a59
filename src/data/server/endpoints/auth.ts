// Ready for use: no screen needs it yet.

import { body, post } from "./row";

/** Accounts before there is a session. Signing in itself is `authClient`'s. */
export const auth = {
  checkEmail: post("/auth/check-email", (email: string) => ({ email })),
  registerCompany: post("/auth/register-company", body),
  registerCoach: post("/auth/register-coach", body),
};
