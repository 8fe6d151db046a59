import { Tabs } from "expo-router";
import { forwardRef } from "react";
import { Easing, View } from "react-native";
import { ScreenContext, type ScreenProps } from "react-native-screens";
import { CLIENT_TABS } from "@/data/device/role-destinations";
import { PageLayer } from "@/frame/page/PageLayer";
import { useShellFacts } from "@/frame/shell-context";
import { AppSheets } from "./AppSheets";
import { AthleteGate } from "./AthleteGate";
import { ShellProvider } from "./ShellProvider";
import { ShellTabBar } from "./ShellTabBar";
import { ForgottenWorkoutQuestion, IncomingMessageBanner, usePreloadTabs } from "./screens";

const TABS = {
  headerShown: false,
  animation: "fade",
  transitionSpec: { animation: "timing", config: { duration: 280, easing: Easing.out(Easing.cubic) } },
  sceneStyle: { backgroundColor: "transparent" },
} as const;

/**
 * Keeps hidden tabs laid out. The navigation's own view has `display: none` on Android: React Native then clones all
 * views of a hidden tab whenever the visible one's layout changes.
 */
const TabView = forwardRef<View, ScreenProps>(({ style, children }, ref) => (
  <View ref={ref} style={style}>
    {children}
  </View>
));

/** The client's part of the app: the gate, the tabs behind it, and what opens over them. */
export function AthleteLayout() {
  usePreloadTabs();
  return (
    <AthleteGate>
      {(signOut) => (
        <ShellProvider onLogout={() => void signOut()}>
          <View className="flex-1 bg-m-bg">
            <ScreenContext value={TabView}>
              <Tabs
                screenOptions={TABS}
                detachInactiveScreens={false}
                screenLayout={({ children }) => <PageLayer>{children}</PageLayer>}
                tabBar={({ state }) => <ShellTabBar state={state} />}
              >
                {CLIENT_TABS.map((tab) => (
                  <Tabs.Screen key={tab} name={tab} />
                ))}
              </Tabs>
            </ScreenContext>
            <ForgottenWorkoutQuestion />
            <AppSheets />
            <ShellMessageBanner />
          </View>
        </ShellProvider>
      )}
    </AthleteGate>
  );
}

/** Only for clients with a coach. Others find a company's messages in the chat. */
function ShellMessageBanner() {
  const { hasCoach } = useShellFacts();
  return <IncomingMessageBanner enabled={hasCoach} />;
}
