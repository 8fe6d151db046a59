import type { ReactNode } from "react";
import { View } from "react-native";
import { clientForLabel, formatAssignmentStatus } from "@/domain/staff/client-texts";
import { displayName } from "@/domain/staff/coach-client";
import type { ClientToday, CoachClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { ProgressAvatar } from "@/ui/staff/board/ProgressAvatar";
import { Text } from "@/ui/Text";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";
import { FollowUpButton } from "./FollowUpButton";
import { TodayStrip } from "./TodayStrip";

interface CoachClientHubHeaderProps {
  client: CoachClient;
  status: string;
  /** Null until the client's day is loaded. */
  today: ClientToday | null;
  isLoading: boolean;
  /** Placeholder for the day until then. */
  fallback?: ReactNode;
  canBookFollowUp: boolean;
  onMessage?: () => void;
  onBookFollowUp: () => void;
  onOpenSession: () => void;
}

const PICTURE = 88;
const DOTS: Readonly<Record<string, string>> = {
  active: "bg-success",
  paused: "bg-warning",
  pending: "bg-warning",
};

function Person({
  client,
  status,
  percent,
}: {
  client: CoachClient;
  status: string;
  percent?: number | null;
}) {
  const { t } = useI18n();
  const isDark = useIsDark();
  const hasPercent = typeof percent === "number";
  const label = [
    displayName(client) || t("chat.clientFallback"),
    formatAssignmentStatus(status, t),
    ...(hasPercent ? [t("coach.clientHub.todayProgress", { percent })] : []),
  ];
  return (
    <View accessible accessibilityLabel={label.join(", ")} className="mb-8">
      <ProgressAvatar
        uri={client.image}
        name={displayName(client)}
        size={PICTURE}
        progress={percent}
        color={semanticColor("success", isDark)}
        textClassName="font-bold text-brand-text"
      />
      <View
        className={cn(
          "absolute end-6 bottom-8 size-22 rounded-full border-4 border-m-bg",
          DOTS[status] ?? "bg-ink-3",
        )}
      />
      {hasPercent ? (
        <View className="absolute inset-x-0 -bottom-8 items-center">
          <View className="rounded-full border-2 border-m-bg bg-success px-8 py-2">
            <Text
              tone="inherit"
              className="font-bold text-12 text-white dark:text-m-bg"
            >{`${percent}%`}</Text>
          </View>
        </View>
      ) : null}
    </View>
  );
}

/** How a client is doing today, and what to do next about them. */
export function CoachClientHubHeader({
  client,
  status,
  today,
  isLoading,
  fallback,
  canBookFollowUp,
  onMessage,
  onBookFollowUp,
  onOpenSession,
}: CoachClientHubHeaderProps) {
  const { t } = useI18n();
  const since = clientForLabel(today?.clientSince, t);
  const next = today?.nextSession ?? null;
  const lacksFollowUp = today !== null && !next;
  return (
    <View className="items-center gap-12">
      <Person client={client} status={status} percent={today?.percentDone} />
      <View className="w-full items-center gap-2">
        <Text accessibilityRole="header" numberOfLines={1} className="text-center font-bold text-24">
          {displayName(client) || t("chat.clientFallback")}
        </Text>
        {/* Here and below a blank reserves the line, so that nothing moves when the day has loaded. */}
        {since || isLoading ? <Text className="text-13 text-m-muted">{since ?? "\u00a0"}</Text> : null}
      </View>
      {today ? <TodayStrip today={today} /> : fallback}
      {onMessage || canBookFollowUp ? (
        <View className="w-full gap-10">
          {canBookFollowUp ? (
            <View aria-hidden={!lacksFollowUp} className="flex-row items-center justify-center gap-6">
              {lacksFollowUp ? <Icon n="ph-warning" s={16} className="text-warning" /> : null}
              <Text className="shrink text-13 text-m-muted">
                {lacksFollowUp ? t("coach.clientHub.noFollowUp") : "\u00a0"}
              </Text>
            </View>
          ) : null}
          <View className="flex-row gap-10">
            {onMessage ? (
              <Pressable
                pressScale="button"
                onPress={onMessage}
                className="min-h-48 min-w-0 flex-1 flex-row items-center justify-center gap-8 rounded-full bg-m-primary px-16"
              >
                <Icon n="ph-chat-circle-dots" s={20} className="text-m-on-primary" />
                <Text tone="inherit" numberOfLines={1} className="shrink font-bold text-14 text-m-on-primary">
                  {t("coach.clientHub.message")}
                </Text>
              </Pressable>
            ) : null}
            {canBookFollowUp ? (
              <FollowUpButton
                next={next}
                isKnown={today !== null}
                onBook={onBookFollowUp}
                onOpenSession={onOpenSession}
              />
            ) : null}
          </View>
        </View>
      ) : null}
    </View>
  );
}
