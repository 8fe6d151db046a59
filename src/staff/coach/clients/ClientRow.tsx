import { View } from "react-native";
import { formatAssignmentStatus } from "@/domain/staff/client-texts";
import { displayName, statusOf } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { spokenValue } from "@/ui/spoken-value";
import { ProgressAvatar } from "@/ui/staff/board/ProgressAvatar";
import { Text } from "@/ui/Text";
import { rosterColors } from "@/ui/theme/palettes";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { needsAttention } from "./roster";

export interface RosterActions {
  onView: (client: CoachClient) => void;
  onMessage: (client: CoachClient) => void;
}

interface ClientRowProps {
  client: CoachClient;
  unreadCount: number;
  canMessage: boolean;
  isFirst: boolean;
  actions: RosterActions;
}

function useRingColor(client: CoachClient): string {
  const { attention, inactive, onTrack } = rosterColors(useIsDark());
  const status = statusOf(client);
  if (needsAttention(client) || status === "paused" || status === "pending") return attention;
  return status === "inactive" ? inactive : onTrack;
}

/** One client of the coach's list. */
export function ClientRow({ client, unreadCount, canMessage, isFirst, actions }: ClientRowProps) {
  const { t } = useI18n();
  const color = useRingColor(client);
  const { name, image, complianceRate: rate } = client;
  const status = needsAttention(client)
    ? t("coach.roster.needsAttention")
    : formatAssignmentStatus(statusOf(client), t);
  const hasRate = rate !== null && rate !== undefined;
  const unread = unreadCount > 0 && `${t("mobile.staff.roster.unreadMessages")}: ${unreadCount}`;
  const view = () => actions.onView(client);
  return (
    <View className={cn("flex-row items-center pe-8", !isFirst && "border-border border-t")}>
      <Pressable
        pressScale="none"
        accessibilityLabel={displayName(client)}
        accessibilityValue={spokenValue(hasRate && `${rate}%`, status, unread)}
        onPress={view}
        className="-outline-offset-2 min-h-64 min-w-0 flex-1 flex-row items-center gap-12 py-8 ps-12 active:bg-m-action"
      >
        <View accessible accessibilityLabel={hasRate ? `${status} ${rate}%` : status}>
          <ProgressAvatar
            uri={image}
            name={name}
            size={38}
            progress={rate}
            color={color}
            textClassName="text-brand-text"
          />
        </View>
        <View className="min-w-0 flex-1 gap-2">
          <Text numberOfLines={1} className="font-semibold text-15">
            {displayName(client) || "—"}
          </Text>
          <Text numberOfLines={1} className="text-13 text-m-muted">
            {hasRate ? `${rate}% · ${status}` : status}
          </Text>
        </View>
        {unread ? (
          <View className="min-w-22 items-center rounded-full bg-m-primary px-6 py-2">
            <Text className="font-semibold text-12 text-m-on-primary">{unreadCount}</Text>
          </View>
        ) : null}
      </Pressable>
      <RowName value={displayName(client)}>
        {canMessage ? (
          <IconButton
            n="ph-chat-circle-dots"
            iconClassName="text-m-text"
            accessibilityLabel={t("coach.roster.message")}
            onPress={() => actions.onMessage(client)}
          />
        ) : null}
        <IconButton
          n="ph-arrow-right"
          mirrorInRtl
          iconClassName="text-m-text"
          accessibilityLabel={t("coach.clientList.viewDetails")}
          onPress={view}
        />
      </RowName>
    </View>
  );
}
