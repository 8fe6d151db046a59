import { useEffect, useEffectEvent, useState } from "react";
import { Modal, ScrollView, View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { BrandLockup } from "@/ui/brand/BrandLockup";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { useBlockRestart } from "@/ui/use-block-restart";
import { type AdminNavItem, groupNavItems } from "./nav-items";
import { railColors } from "./rail-colors";

const COMES_MS = 200;
const GOES_MS = 160;
const DISTANCE = 24;

export interface NavDrawerProps {
  open: boolean;
  onClose: () => void;
  nav: readonly AdminNavItem[];
  activeId: string;
  /** How much is new on a screen, by its id. */
  navBadges?: Readonly<Record<string, number>>;
  onNavigate: (id: string) => void;
}

/** All screens of the workspace, over the whole app. */
export function NavDrawer(props: NavDrawerProps) {
  const { open } = props;
  const [isMounted, setIsMounted] = useState(open);
  if (open && !isMounted) setIsMounted(true);
  useBlockRestart(open);
  return isMounted ? <DrawerPage {...props} onGone={() => setIsMounted(false)} /> : null;
}

function DrawerPage({
  open,
  onClose,
  onGone,
  nav,
  activeId,
  navBadges,
  onNavigate,
}: NavDrawerProps & { onGone: () => void }) {
  const { t } = useI18n();
  const { isDark } = useAppTheme();
  const { top, bottom } = useSafeAreaInsets();
  const isReduced = useReducedMotion();
  const colors = railColors(isDark);

  // 0 above its place, 1 there, 2 below it.
  const way = useSharedValue(isReduced ? 1 : 0);
  const leave = useEffectEvent(onGone);
  useEffect(() => {
    if (open) {
      way.set(isReduced ? 1 : withTiming(1, { duration: COMES_MS }));
      return;
    }
    if (!isReduced) way.set(withTiming(2, { duration: GOES_MS }));
    const timer = setTimeout(() => leave(), isReduced ? 0 : GOES_MS);
    return () => clearTimeout(timer);
  }, [open, isReduced, way]);
  const moving = useAnimatedStyle(() => {
    const past = way.get() - 1;
    return { opacity: 1 - Math.abs(past), transform: [{ translateY: DISTANCE * past }] };
  });

  return (
    <Modal
      visible
      transparent
      animationType="none"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <Animated.View
        style={[{ flex: 1, paddingTop: top + 12, backgroundColor: colors.background }, moving]}
        pointerEvents={open ? "auto" : "none"}
      >
        <View className="min-h-44 flex-row items-center justify-between px-20">
          <BrandLockup markSize={36} className="min-w-0 shrink overflow-hidden" />
          <IconButton
            n="ph-x"
            s={20}
            size={42}
            style={{ backgroundColor: colors.soft }}
            accessibilityLabel={t("common.close")}
            onPress={onClose}
          />
        </View>
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerClassName="gap-18 px-12 pt-18"
          contentContainerStyle={{ paddingBottom: bottom + 24 }}
        >
          {groupNavItems(nav).map(({ key, label, items }) => (
            <View key={key} className="gap-4">
              {label ? (
                <Text
                  variant="caption"
                  tone="inherit"
                  accessibilityRole="header"
                  className="px-8 pb-4 uppercase"
                  style={{ color: colors.muted }}
                >
                  {t(label)}
                </Text>
              ) : null}
              {items.map((item) => (
                <NavRow
                  key={item.id}
                  item={item}
                  isActive={item.id === activeId}
                  unread={navBadges?.[item.id] ?? 0}
                  colors={colors}
                  onPress={() => onNavigate(item.id)}
                />
              ))}
            </View>
          ))}
        </ScrollView>
      </Animated.View>
    </Modal>
  );
}

interface NavRowProps {
  item: AdminNavItem;
  isActive: boolean;
  unread: number;
  colors: ReturnType<typeof railColors>;
  onPress: () => void;
}

function NavRow({ item, isActive, unread, colors, onPress }: NavRowProps) {
  const { t } = useI18n();
  const label = t(item.label);
  return (
    <Pressable
      accessibilityLabel={unread > 0 ? `${label}, ${unread}` : label}
      aria-selected={isActive}
      onPress={onPress}
      className="min-h-56 flex-row items-center gap-12 rounded-16 px-8"
      style={isActive ? { backgroundColor: colors.active } : undefined}
    >
      <View
        className="size-36 items-center justify-center rounded-12"
        style={{ backgroundColor: isActive ? colors.activeWash : colors.active }}
      >
        <Icon n={item.icon} s={20} color={isActive ? colors.lime : colors.muted} />
      </View>
      <Text
        tone="inherit"
        numberOfLines={1}
        className={cn("flex-1 text-16", isActive && "font-medium")}
        style={{ color: isActive ? colors.activeInk : colors.text }}
      >
        {label}
      </Text>
      {unread > 0 ? <View className="size-8 rounded-full" style={{ backgroundColor: colors.lime }} /> : null}
      <Icon n="ph-caret-right" s={16} color={colors.faint} mirrorInRtl />
    </Pressable>
  );
}
