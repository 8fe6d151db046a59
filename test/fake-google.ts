// The phone's Google sign-in for tests. What the person does next is set with `nextGoogleChoice`.
type Choice = { type: "cancelled" } | { type: "success"; data: { idToken: string | null } } | Error;

let next: Choice = { type: "cancelled" };
export const nextGoogleChoice = (choice: Choice): void => {
  next = choice;
};

export const statusCodes = { SIGN_IN_CANCELLED: "12501" };
export const isErrorWithCode = (error: unknown): boolean => error instanceof Error && "code" in error;

let isConfigured = false;

export const GoogleSignin = {
  configure: () => {
    isConfigured = true;
  },
  hasPlayServices: async () => true,
  signIn: async () => {
    if (next instanceof Error) throw next;
    return next;
  },
  // RNGoogleSigninModule.java: fails before `configure`.
  signOut: async () => {
    if (!isConfigured) throw new Error("apiClient is null - call configure() first");
    return null;
  },
};
