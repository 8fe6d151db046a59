export const googleSignInAvailable = false;
export const CANCELED = "canceled";

export const chooseGoogleAccount = async (): Promise<{ idToken: string | null } | typeof CANCELED> => {
  throw new Error("The browser has no accounts of the phone");
};

export const forgetGoogleAccount = async (): Promise<void> => undefined;
