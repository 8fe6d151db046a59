import * as SplashScreen from "expo-splash-screen";
import { installWebCompat } from "@/platform/lifecycle/web-compat";

// Imported before anything else of the app: the device layer has to be ready when the other files load, and the native
// splash stays up until there is something to show.
installWebCompat();
SplashScreen.preventAutoHideAsync().catch(() => undefined);
