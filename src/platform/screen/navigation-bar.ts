import { requireOptionalNativeModule } from "expo";

interface NavigationBar {
  setStyle: (buttons: "light" | "dark") => Promise<void>;
}

/**
 * Sets the colour of the system's navigation buttons. Calls the native module directly: the package's component skips
 * repeated values, even if Android has recreated the window since.
 */
export function colorNavigationBar(isDark: boolean): void {
  requireOptionalNativeModule<NavigationBar>("ExpoNavigationBar")
    ?.setStyle(isDark ? "light" : "dark")
    // The app is closing and has no window.
    .catch(() => undefined);
}
