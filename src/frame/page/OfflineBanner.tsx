import { View } from "react-native";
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
export const BANNER_LINE = 20;

interface OfflineBannerProps {
  /** For places where nothing is queued: only says that the connection is missing. */
  isBrief?: boolean;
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
export function OfflineBanner({ isBrief = false, rise = BANNER_LINE, className }: OfflineBannerProps) {
  const { t } = useI18n();
  const isOnline = useOnlineStatus();
  const { count, isFlushing } = useOutboxState();
  const risen = useFontScaleGrowth(rise);
  // A notice would leave only its lower half visible.
  const isCovered = useIsNoticeShown();

  const text = () => {
    if (isBrief) return isOnline ? null : t("offline.badge");
    if (isFlushing) return t("offline.syncing");
    if (isOnline) return count === 0 ? null : t("offline.pendingSync", { count });
    if (count > 0) return t("offline.bannerWithPending", { count });
    // In device-only mode nothing will be sent.
    return t(isLocalStorageMode() ? "offline.badge" : "offline.banner");
  };
  const shown = text();
  if (shown === null) return null;

  const { box, ink } = COLORS[isOnline || isFlushing ? "info" : "warning"];
  return (
    <View pointerEvents="none" className={cn("z-1 h-0", className)}>
      <View
        accessibilityLiveRegion="polite"
        className={cn("absolute max-w-full self-center rounded-full border px-12 py-2", box)}
        style={{ top: -OVERLAP - risen, opacity: isCovered ? 0 : 1 }}
      >
        <Text
          tone="inherit"
          staysOneLine
          // On a narrow phone the text needs the full width even before letters count as large.
          adjustsFontSizeToFit
          minimumFontScale={1}
          className={cn("text-center text-11", ink)}
        >
          {shown}
        </Text>
      </View>
    </View>
  );
}
