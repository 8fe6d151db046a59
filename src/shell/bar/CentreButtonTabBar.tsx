import { StyleSheet, View } from "react-native";
import type { ClientTab } from "@/data/device/role-destinations";
import { BAR_HEIGHT, CENTRE_WIDTH, useBarPlace } from "@/frame/page/tab-bar-place";
import { TABS_BASE } from "@/frame/shell-state";
import { useI18n } from "@/i18n/provider";
import { overlayShadow } from "@/ui/shadows";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { BarDim } from "./BarDim";
import { IconTabLink } from "./IconTabLink";
import { MarkAddButton } from "./MarkAddButton";
import type { BarTabId } from "./tab-icons";

export interface CentreButtonTabBarProps {
  activeTab: ClientTab;
  onTabPress: (tab: BarTabId) => void;
  isFabMenuOpen: boolean;
  onFabPress: () => void;
  onFabClose: () => void;
}

const HALF = Math.floor(TABS_BASE.length / 2);
const GROUPS = [TABS_BASE.slice(0, HALF), TABS_BASE.slice(HALF)];

const LAYOUT = { height: BAR_HEIGHT, gap: CENTRE_WIDTH, borderWidth: StyleSheet.hairlineWidth };

/** Two groups of tabs with the round button between them, floating above the page. */
export function CentreButtonTabBar({
  activeTab,
  onTabPress,
  isFabMenuOpen,
  onFabPress,
  onFabClose,
}: CentreButtonTabBarProps) {
  const { t } = useI18n();
  const isDark = useIsDark();
  const { offset } = useBarPlace();
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel={t("app.shell.tabsNav")}
      className="absolute inset-x-16 flex-row rounded-full border-border bg-surface px-4"
      style={[LAYOUT, { bottom: offset }, overlayShadow(isDark)]}
    >
      {GROUPS.map((tabs) => (
        <View key={tabs[0]?.id} className="flex-1 flex-row">
          {tabs.map(({ id }) => (
            <IconTabLink
              key={id}
              tab={id}
              isActive={activeTab === id}
              label={t(`app.shell.tabs.${id}`)}
              isDark={isDark}
              onPress={() => onTabPress(id)}
            />
          ))}
        </View>
      ))}
      <BarDim isOpen={isFabMenuOpen} onPress={onFabClose} />
      {activeTab === "messages" ? null : (
        <View pointerEvents="box-none" className="absolute inset-0 items-center justify-center">
          <View className="items-center" style={{ width: CENTRE_WIDTH }}>
            <MarkAddButton
              isOpen={isFabMenuOpen}
              onPress={onFabPress}
              label={t("app.shell.logTooltip")}
              isDark={isDark}
            />
          </View>
        </View>
      )}
    </View>
  );
}
