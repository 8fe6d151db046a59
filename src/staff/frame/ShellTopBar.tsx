import { type ReactNode, useEffect, useState } from "react";
import { View } from "react-native";
import { HeaderOfflineBadge } from "@/frame/page/OfflineBanner";
import { useI18n } from "@/i18n/provider";
import { moveScreenReaderToPage } from "@/platform/accessibility/screen-reader";
import { cn } from "@/ui/cn";
import { useFontScaledSize } from "@/ui/font-scaling";
import { IconButton } from "@/ui/IconButton";
import { useNoticeInsets } from "@/ui/notices/notice-insets";
import { AdminButton } from "@/ui/staff/AdminButton";
import { GLASS_CIRCLE_CLASSES } from "@/ui/staff/glass-classes";
import { Text } from "@/ui/Text";
import { AdminAvatarMenu, type AdminAvatarMenuProps } from "./AdminAvatarMenu";
import { useAdminAccount } from "./admin-account";
import {
  type AdminHeaderSlots,
  useAdminHeaderActionSlot,
  useAdminImmersiveState,
  useAdminSubpageActionState,
  useAdminSubpageState,
} from "./header-slots";
import { ReportButton } from "./ReportButton";

const CIRCLE = { size: 42, className: GLASS_CIRCLE_CLASSES, iconClassName: "text-m-text" } as const;
/** The least space on either side of the title, which is centred if it is short enough. */
const SIDE = 64;
const MARGIN = 16;

interface TopBarProps extends AdminAvatarMenuProps {
  onOpenMenu: () => void;
}

/** The bar over a staff screen, with the drawer's button and the avatar menu, or with a back button on a subpage. */
export function ShellTopBar(props: TopBarProps) {
  const isImmersive = useAdminImmersiveState();
  const subpage = useAdminSubpageState();
  const title = subpage?.title;
  // Opening or leaving a subpage unmounts the pressed button: move the screen reader to the new heading.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page has its title
  useEffect(() => () => void moveScreenReaderToPage(), [title]);
  if (isImmersive) return null;
  return subpage ? <BackBar subpage={subpage} /> : <MenuBar {...props} />;
}

/** The two lines of a title, in Arabic. */
const TITLE = 50;

/** The title is positioned absolutely, so the bar needs a height of its own. */
const Bar = ({ children }: { children: ReactNode }) => (
  <View
    className="flex-row items-center justify-between gap-10 px-16"
    style={{ height: useFontScaledSize(TITLE, 56) }}
  >
    {children}
  </View>
);

function MenuBar({ onOpenMenu, ...menu }: TopBarProps) {
  const { t } = useI18n();
  const action = useAdminHeaderActionSlot();
  const { user } = useAdminAccount();
  const [endWidth, setEndWidth] = useState(0);
  useNoticeInsets({ start: MARGIN + CIRCLE.size, end: MARGIN + endWidth });
  return (
    <Bar>
      <View pointerEvents="none" className="absolute inset-0 items-center justify-center">
        <HeaderOfflineBadge />
      </View>
      <IconButton
        {...CIRCLE}
        n="ph-menu"
        accessibilityLabel={t("mobile.staff.openNavigation")}
        onPress={onOpenMenu}
      />
      <View
        onLayout={({ nativeEvent }) => setEndWidth(nativeEvent.layout.width)}
        className="shrink flex-row items-center gap-10"
      >
        {action}
        {user?.role === "superadmin" ? (
          <View className={cn(GLASS_CIRCLE_CLASSES, "size-42")}>
            <ReportButton className="bg-transparent" />
          </View>
        ) : null}
        <AdminAvatarMenu {...menu} />
      </View>
    </Bar>
  );
}

function BackBar({ subpage }: { subpage: NonNullable<AdminHeaderSlots["subpage"]> }) {
  const { t } = useI18n();
  const slot = useAdminHeaderActionSlot();
  const action = useAdminSubpageActionState();
  const hasAction = Boolean(action ?? slot);
  const [endWidth, setEndWidth] = useState(0);
  // A notice may cover the badge, which hides meanwhile.
  useNoticeInsets({ start: MARGIN + CIRCLE.size, end: hasAction ? MARGIN + endWidth : 0 });
  return (
    <Bar>
      <View pointerEvents="none" className="absolute inset-0 flex-row items-center">
        <View className="grow basis-0" style={{ minWidth: SIDE }} />
        <View className="shrink items-center">
          <Text accessibilityRole="header" staysOneLine className="font-semibold text-17">
            {subpage.title}
          </Text>
          <View className="max-w-full flex-row items-center gap-6">
            {subpage.subtitle ? (
              <Text tone="secondary" staysOneLine className="shrink text-12">
                {subpage.subtitle}
              </Text>
            ) : null}
            {hasAction ? <HeaderOfflineBadge /> : null}
          </View>
        </View>
        <View className="grow basis-0" style={{ minWidth: Math.max(SIDE, endWidth + 24) }} />
      </View>
      <IconButton
        {...CIRCLE}
        n="ph-caret-left"
        mirrorInRtl
        accessibilityLabel={t("app.sheet.back")}
        onPress={subpage.onBack}
      />
      <View onLayout={({ nativeEvent }) => setEndWidth(nativeEvent.layout.width)}>
        {action ? (
          <AdminButton size="sm" variant="tonal" startIcon={action.icon} onPress={action.onPress}>
            {action.label}
          </AdminButton>
        ) : (
          (slot ?? <HeaderOfflineBadge />)
        )}
      </View>
    </Bar>
  );
}
