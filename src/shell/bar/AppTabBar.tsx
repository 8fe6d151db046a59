import { useWindowDimensions, View } from "react-native";
import type { ClientTab } from "@/data/device/role-destinations";
import { useBarPlace } from "@/frame/page/tab-bar-place";
import { feedback } from "@/ui/feedback";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { CentreButtonTabBar } from "./CentreButtonTabBar";
import { RadialFabMenu } from "./RadialFabMenu";
import { TabBarContentFade } from "./TabBarContentFade";
import type { BarTabId } from "./tab-icons";
import { useFabMenuItems } from "./use-fab-menu-items";

export interface AppTabBarProps {
  activeTab: ClientTab;
  goTab: (tab: BarTabId) => void;
  isFabMenuOpen: boolean;
  onFabPress: () => void;
  onFabClose: () => void;
}

/** The client's tab bar. It covers the whole screen, but takes touches only where it shows something. */
export function AppTabBar({ activeTab, goTab, isFabMenuOpen, onFabPress, onFabClose }: AppTabBarProps) {
  const isDark = useIsDark();
  const { width } = useWindowDimensions();
  const { centerBottom, fadeHeight } = useBarPlace();
  const items = useFabMenuItems();

  const pressTab = (tab: BarTabId) => {
    feedback("select");
    if (isFabMenuOpen) onFabClose();
    goTab(tab);
  };

  return (
    <View pointerEvents="box-none" className="absolute inset-0">
      <TabBarContentFade height={fadeHeight} isDark={isDark} />
      <RadialFabMenu
        open={isFabMenuOpen}
        onClose={onFabClose}
        items={items}
        anchor={{ centerX: width / 2, centerBottom }}
      />
      <CentreButtonTabBar
        activeTab={activeTab}
        onTabPress={pressTab}
        isFabMenuOpen={isFabMenuOpen}
        onFabPress={onFabPress}
        onFabClose={onFabClose}
      />
    </View>
  );
}
