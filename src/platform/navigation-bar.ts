import { requireOptionalNativeModule } from "expo";

interface NavigationBar {
  setStyle: (buttons: "light" | "dark") => Promise<void>;
}

/**
 * Colours the strip with the phone's own buttons. Asked directly: the package's component leaves out what it has said
 * before, also when Android has made the app a new window since.
 */
export function colorNavigationBar(isDark: boolean): void {
  requireOptionalNativeModule<NavigationBar>("ExpoNavigationBar")
    ?.setStyle(isDark ? "light" : "dark")
    // The app is on its way out and has no window.
    .catch(() => undefined);
}
