import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { ClientToday } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface FollowUpButtonProps {
  next: ClientToday["nextSession"];
  /** Booking is disabled until it is known whether a check-in is booked already. */
  isKnown: boolean;
  onBook: () => void;
  onOpenSession: () => void;
}

const PILL = "min-h-48 min-w-0 flex-row items-center justify-center gap-8 rounded-full border px-12";
const SHARE = { flexGrow: 1.35, flexShrink: 1, flexBasis: 0 };

/** Leads to the next check-in, or to booking one. */
export function FollowUpButton({ next, isKnown, onBook, onOpenSession }: FollowUpButtonProps) {
  const { t, locale } = useI18n();
  const at = parseTimestamp(next?.scheduledAt);
  if (!next)
    return (
      <Pressable
        pressScale="button"
        disabled={!isKnown}
        onPress={onBook}
        className={`${PILL} border-warning bg-warning/16`}
        style={SHARE}
      >
        <Icon n="ph-calendar-blank" s={20} className="text-warning" />
        <Text numberOfLines={1} className="shrink font-bold text-14">
          {t("coach.clientHub.bookFollowUp")}
        </Text>
      </Pressable>
    );
  const day = at ? dateFormatFor(locale, { day: "numeric", month: "short" }).format(at) : "—";
  const time = at ? dateFormatFor(locale, { hour: "2-digit", minute: "2-digit" }).format(at) : "—";
  const moment = `${day} · ${time}`;
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={`${t("coach.clientHub.nextFollowUp")}: ${moment}`}
      onPress={onOpenSession}
      className={`${PILL} border-m-divider bg-m-paper`}
      style={SHARE}
    >
      <Icon n="ph-calendar-check" s={20} className="text-m-text" />
      <View className="min-w-0 shrink">
        <Text numberOfLines={1} className="text-11 text-m-muted">
          {t("coach.clientHub.nextFollowUp")}
        </Text>
        <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.85} className="font-bold text-13">
          {moment}
        </Text>
      </View>
    </Pressable>
  );
}
