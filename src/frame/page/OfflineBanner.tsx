import { View } from "react-native";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { useOnlineStatus } from "@/hooks/online-status";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { useGrowthOfLetters } from "@/ui/room-for-letters";
import { Text } from "@/ui/Text";
import { useOutboxState } from "./use-outbox-state";

const COLORS = {
  warning: { box: "border-notice-warning-border bg-notice-warning", ink: "text-notice-warning-ink" },
  info: { box: "border-notice-info-border bg-notice-info", ink: "text-notice-info-ink" },
} as const;

/** How far it reaches up into what stands above. */
const OVERLAP = 10;
/** Its line, in Arabic. */
export const BANNER_LINE = 20;

interface OfflineBannerProps {
  /** Where nothing is sent later by itself: it only says that the connection is missing. */
  isBrief?: boolean;
  /** How much higher it lies with letters of twice their size: as much as it grows, so that it covers no more below. */
  rise?: number;
  className?: string;
}

/**
 * Says that the connection is missing, and what still waits to be sent. It comes and goes by itself, so it lies on the
 * upper edge of what follows and moves nothing under a finger.
 */
export function OfflineBanner({ isBrief = false, rise = BANNER_LINE, className }: OfflineBannerProps) {
  const { t } = useI18n();
  const isOnline = useOnlineStatus();
  const { count, isFlushing } = useOutboxState();
  const risen = useGrowthOfLetters(rise);

  const text = () => {
    if (isBrief) return isOnline ? null : t("offline.badge");
    if (isFlushing) return t("offline.syncing");
    if (isOnline) return count === 0 ? null : t("offline.pendingSync", { count });
    if (count > 0) return t("offline.bannerWithPending", { count });
    // What somebody keeps on this phone alone isn't going anywhere.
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
        style={{ top: -OVERLAP - risen }}
      >
        <Text
          tone="inherit"
          staysOneLine
          // On a narrow phone its words need all the room already before letters count as large.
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
