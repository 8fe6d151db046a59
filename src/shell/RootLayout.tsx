import { Stack } from "expo-router";
import * as SplashScreen from "expo-splash-screen";
import { useEffect } from "react";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { KeyboardProvider } from "react-native-keyboard-controller";
import { SafeAreaProvider } from "react-native-safe-area-context";
import {
  cacheMediaUrl,
  getCachedMediaBlobUrl,
  isCacheableMediaUrl,
  resolveMediaUrl,
} from "@/data/device/media-cache";
import { outboxWritten } from "@/data/device/outbox";
import { ADMIN_HOME } from "@/data/device/role-destinations";
import { saveQueryCache } from "@/data/server/query-persister";
import { goToPreviousPage } from "@/frame/navigation";
import { I18nProvider } from "@/i18n/provider";
import { onBrowserBack } from "@/platform/browser-back";
import { beforeRestart } from "@/platform/lifecycle/restart";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { LaunchSplashOverlay } from "@/ui/brand/LaunchSplashOverlay";
import { setMediaCache } from "@/ui/images/media-cache";
import { AppToaster } from "@/ui/notices/AppToaster";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { AppErrorBoundary } from "./AppErrorBoundary";
import { AppQueryProvider } from "./AppQueryProvider";
import { AppServices } from "./AppServices";
import { useAppFonts } from "./fonts";
import { RouteTracker } from "./RouteTracker";

beforeRestart(saveQueryCache);
beforeRestart(outboxWritten);
// Here, because with inline requires `navigation.ts` itself isn't evaluated before its first use.
onBrowserBack(goToPreviousPage);
setMediaCache({ cacheMediaUrl, getCachedMediaBlobUrl, isCacheableMediaUrl, resolveMediaUrl });

const SCREENS = {
  headerShown: false,
  // Android doesn't mirror the animation for right-to-left languages.
  animation: isRtlLayout ? "slide_from_left" : "slide_from_right",
  contentStyle: { backgroundColor: "transparent" },
} as const;

const WORKSPACES = Object.keys(ADMIN_HOME);

export function RootLayout() {
  const ready = useAppFonts();

  useEffect(() => {
    if (ready) SplashScreen.hideAsync().catch(() => undefined);
  }, [ready]);

  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <KeyboardProvider>
        <SafeAreaProvider>
          {/* Hydrates the query cache while the fonts are still loading. */}
          <AppQueryProvider>{ready ? <App /> : null}</AppQueryProvider>
        </SafeAreaProvider>
      </KeyboardProvider>
    </GestureHandlerRootView>
  );
}

const App = () => (
  <I18nProvider>
    <ThemeProvider>
      <AppErrorBoundary>
        <SheetHost>
          <RouteTracker />
          <AppServices />
          <Stack screenOptions={SCREENS}>
            {/* Each workspace has only one instance, in which a tapped notification opens its screen. */}
            {WORKSPACES.map((workspace) => (
              <Stack.Screen
                key={workspace}
                name={`${workspace}/[page]`}
                dangerouslySingular={() => workspace}
              />
            ))}
          </Stack>
        </SheetHost>
        <AppToaster />
        <LaunchSplashOverlay />
      </AppErrorBoundary>
    </ThemeProvider>
  </I18nProvider>
);
