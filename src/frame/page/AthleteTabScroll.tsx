import { useFocusEffect } from "expo-router";
import { type ReactNode, type Ref, useCallback, useImperativeHandle, useRef } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ClientTab } from "@/data/device/role-destinations";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { useFontScaleGrowth } from "@/ui/font-scaling";
import { GlassCardProvider } from "@/ui/GlassCardProvider";
import { useScrollEnd } from "@/ui/scroll-end";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { AppNavbar } from "./AppNavbar";
import { OfflineBanner } from "./OfflineBanner";
import { TabGlassBackdrop } from "./TabGlassBackdrop";
import { useTabBarClearance } from "./tab-bar-place";

/** What grows with the letters: the banner's line, and a row of names that may be below it … */
const BANNER_AND_NAMES = 34;
/** … and the title above, which has some space. */
const UP_TO_TITLE = 40;

export interface AthleteTabScrollProps {
  tabId: ClientTab;
  children?: ReactNode;
  refreshing?: boolean;
  /** The user pulls the page down. If missing, the page can't be pulled. */
  onRefresh?: () => void;
  showOfflineBanner?: boolean;
  ref?: Ref<ScrollView | null>;
}

/** The page around every tab: the header, the connection's banner, and the tab's content. */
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

  // The space that large letters need is reserved even without the banner, so that nothing moves when it appears.
  const bannerRoom = useFontScaleGrowth(UP_TO_TITLE);
  // The header of the Day tab has two lines, and no space below them.
  const bannerRise = tabId === "day" ? undefined : BANNER_AND_NAMES;
  // Its line is taller in Arabic, and would lie on the names of Fitness's parts.
  const bannerPlace = isRtlLayout && tabId !== "day" ? "-top-6" : undefined;

  // A tab always opens at its top.
  useFocusEffect(
    useCallback(() => {
      const left = page.current;
      return () => left?.scrollTo({ y: 0, animated: false });
    }, []),
  );

  // Long lists render more rows as their end comes near.
  const { children: content, ...watched } = useScrollEnd({
    children: (
      <>
        <AppNavbar tabId={tabId} />
        <View className="px-16" style={{ paddingTop: showOfflineBanner ? bannerRoom : 0 }}>
          {showOfflineBanner ? <OfflineBanner rise={bannerRise} className={bannerPlace} /> : null}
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
