import { useFocusEffect } from "expo-router";
import { type ReactNode, type Ref, useCallback, useImperativeHandle, useRef } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ClientTab } from "@/data/device/role-destinations";
import { GlassCardProvider } from "@/ui/GlassCardProvider";
import { useGrowthOfLetters } from "@/ui/room-for-letters";
import { useScrollEnd } from "@/ui/scroll-end";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { AppNavbar } from "./AppNavbar";
import { OfflineBanner } from "./OfflineBanner";
import { TabGlassBackdrop } from "./TabGlassBackdrop";
import { useTabBarClearance } from "./tab-bar-place";

/** What grows there with the letters: the banner's line, and the names to choose from that may stand below it … */
const BANNER_AND_NAMES = 34;
/** … and the title above, which has some air. */
const UP_TO_TITLE = 40;

export interface AthleteTabScrollProps {
  tabId: ClientTab;
  children?: ReactNode;
  refreshing?: boolean;
  /** Someone pulls the page down. Without it, the page can't be pulled. */
  onRefresh?: () => void;
  showOfflineBanner?: boolean;
  ref?: Ref<ScrollView | null>;
}

/** The page that every tab stands in: the header, the connection's banner, and what the tab shows. */
export function AthleteTabScroll({
  tabId,
  children,
  refreshing = false,
  onRefresh,
  showOfflineBanner = true,
  ref,
}: AthleteTabScrollProps) {
  const { top } = useSafeAreaInsets();
  const clearance = useTabBarClearance();
  const { palette } = useAppTheme();
  const page = useRef<ScrollView>(null);
  useImperativeHandle<ScrollView | null, ScrollView | null>(ref, () => page.current, []);

  // What large letters need is kept free also without the banner: it moves nothing when it comes.
  const bannerRoom = useGrowthOfLetters(UP_TO_TITLE);
  // The head of the Day tab has two lines, and no air below them.
  const bannerRise = tabId === "day" ? undefined : BANNER_AND_NAMES;

  // A tab is always entered at its top.
  useFocusEffect(
    useCallback(() => {
      const left = page.current;
      return () => left?.scrollTo({ y: 0, animated: false });
    }, []),
  );

  // Long lists on a tab draw their rows as their end comes near.
  const { children: content, ...watched } = useScrollEnd({
    children: (
      <>
        <AppNavbar tabId={tabId} />
        <View className="px-16" style={{ paddingTop: showOfflineBanner ? bannerRoom : 0 }}>
          {showOfflineBanner ? <OfflineBanner rise={bannerRise} /> : null}
          <GlassCardProvider>{children}</GlassCardProvider>
        </View>
      </>
    ),
  });

  return (
    <View className="flex-1 bg-m-bg" style={{ paddingTop: top }}>
      <TabGlassBackdrop />
      <ScrollView
        {...watched}
        ref={page}
        className="flex-1"
        contentContainerStyle={{ paddingBottom: clearance }}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        refreshControl={
          onRefresh ? (
            <RefreshControl
              refreshing={refreshing}
              onRefresh={onRefresh}
              colors={[palette.primary]}
              tintColor={palette.primary}
            />
          ) : undefined
        }
      >
        {content}
      </ScrollView>
    </View>
  );
}
