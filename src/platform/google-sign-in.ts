import { GoogleSignin, isErrorWithCode, statusCodes } from "@react-native-google-signin/google-signin";
import { blockRestartUntilReturn } from "./lifecycle/restart-block";

export const googleSignInAvailable = true;

/** The person closed the dialog. */
export const CANCELED = "canceled";

/** Has to run before any other function of the package, once in each run of the app. */
const configure = () =>
  GoogleSignin.configure({
    webClientId: process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID,
    iosClientId: process.env.EXPO_PUBLIC_GOOGLE_IOS_CLIENT_ID,
    scopes: ["email", "profile"],
  });

/**
 * Lets the user choose a Google account of this phone. Returns the ID token for our server; null if Google gave none.
 */
export async function chooseGoogleAccount(): Promise<{ idToken: string | null } | typeof CANCELED> {
  try {
    configure();
    await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true });
    blockRestartUntilReturn();
    const choice = await GoogleSignin.signIn();
    return choice.type === "cancelled" ? CANCELED : { idToken: choice.data.idToken };
  } catch (error) {
    if (isErrorWithCode(error) && error.code === statusCodes.SIGN_IN_CANCELLED) return CANCELED;
    throw error;
  }
}

/** Forgets the chosen account, so that the next sign-in asks again. */
export async function forgetGoogleAccount(): Promise<void> {
  configure();
  await GoogleSignin.signOut();
}
