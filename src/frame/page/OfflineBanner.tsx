import { View, type ViewProps } from "react-native";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { useOnlineStatus } from "@/hooks/online-status";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { useFontScaleGrowth } from "@/ui/font-scaling";
import { useIsNoticeShown } from "@/ui/notices/shown-notices";
import { Text } from "@/ui/Text";
import { useOutboxState } from "./use-outbox-state";

const COLORS = {
  warning: { box: "border-notice-warning-border bg-notice-warning", ink: "text-notice-warning-ink" },
  info: { box: "border-notice-info-border bg-notice-info", ink: "text-notice-info-ink" },
} as const;

/** How far the banner overlaps what is above it. */
const OVERLAP = 10;
/** The height of its line in Arabic. */
const BANNER_LINE = 20;

interface PillProps extends Pick<ViewProps, "className" | "style"> {
  color: keyof typeof COLORS;
  children: string;
}

function Pill({ color, className, style, children }: PillProps) {
  const { box, ink } = COLORS[color];
  // A notice would leave only its lower half visible.
  const isCovered = useIsNoticeShown();
  return (
    <View
      accessibilityLiveRegion="polite"
      className={cn("rounded-full border py-2", box, className)}
      style={[style, { opacity: isCovered ? 0 : 1 }]}
    >
      <Text
        tone="inherit"
        staysOneLine
        // On a narrow phone the text needs the full width even before letters count as large.
        adjustsFontSizeToFit
        minimumFontScale={1}
        className={cn("text-center text-11", ink)}
      >
        {children}
      </Text>
    </View>
  );
}

/** For a header: only says that the connection is missing, at about the same width with any system font size. */
export function HeaderOfflineBadge({ className }: { className?: string }) {
  const { t } = useI18n();
  if (useOnlineStatus()) return null;
  return (
    <Pill color="warning" className={cn("max-w-72 px-8", className)}>
      {t("offline.badge")}
    </Pill>
  );
}

interface OfflineBannerProps {
  /**
   * How much higher the banner lies if letters are twice as large: by as much as it grows, so that it covers no more
   * below.
   */
  rise?: number;
  className?: string;
}

/**
 * Says that the connection is missing, and what is still queued. Since it comes and goes by itself, it overlaps the
 * content instead of moving it under a finger.
 */
export function OfflineBanner({ rise = BANNER_LINE, className }: OfflineBannerProps) {
  const { t } = useI18n();
  const isOnline = useOnlineStatus();
  const { count, isFlushing } = useOutboxState();
  const risen = useFontScaleGrowth(rise);

  const text = () => {
    if (isFlushing) return t("offline.syncing");
    if (isOnline) return count === 0 ? null : t("offline.pendingSync", { count });
    if (count > 0) return t("offline.bannerWithPending", { count });
    // In device-only mode nothing will be sent.
    return t(isLocalStorageMode() ? "offline.badge" : "offline.banner");
  };
  const shown = text();
  if (shown === null) return null;

  return (
    <View pointerEvents="none" className={cn("z-1 h-0", className)}>
      <Pill
        color={isOnline || isFlushing ? "info" : "warning"}
        className="absolute max-w-full self-center px-12"
        style={{ top: -OVERLAP - risen }}
      >
        {shown}
      </Pill>
    </View>
  );
}
