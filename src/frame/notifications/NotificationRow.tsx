import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { InboxNotification } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START, isRtlLayout } from "@/platform/text/layout-direction";
import { cn } from "@/ui/cn";
import { IconButton } from "@/ui/IconButton";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { textDirectionFor } from "./notification-actions";
import { StopOffersButton } from "./StopOffersButton";
import { isUnread } from "./unread";

const MADE_AT = { day: "numeric", month: "short", hour: "2-digit", minute: "2-digit" } as const;

interface NotificationRowProps {
  notification: InboxNotification;
  onOpen: () => void;
  onDelete: () => void;
}

export function NotificationRow({ notification, onOpen, onDelete }: NotificationRowProps) {
  const { t, locale } = useI18n();
  const { title, body, createdAt, type } = notification;
  const madeAt = parseTimestamp(createdAt);
  const date = madeAt && dateFormatFor(locale, MADE_AT).format(madeAt);
  const unread = isUnread(notification);
  const direction = textDirectionFor(body);
  return (
    <View className="flex-row items-start gap-4 py-4">
      <View className="min-w-0 flex-1">
        <Pressable
          className="flex-row gap-12 py-8"
          pressScale="none"
          accessibilityLabel={title ?? undefined}
          accessibilityValue={spokenValue(unread && t("notifications.inbox.unread"), body, date)}
          onPress={onOpen}
        >
          <View className={cn("mt-6 size-8 rounded-full", unread ? "bg-m-primary" : "bg-transparent")} />
          <View className="min-w-0 flex-1 gap-2">
            <Text className={cn("text-14", unread ? "font-semibold" : "font-medium")}>{title}</Text>
            {body ? (
              <Text
                tone="secondary"
                className="text-13"
                style={
                  direction && {
                    writingDirection: direction,
                    textAlign: isRtlLayout ? ALIGN_TO_START : "left",
                  }
                }
              >
                {body}
              </Text>
            ) : null}
            {date ? (
              <Text tone="secondary" className="text-12">
                {date}
              </Text>
            ) : null}
          </View>
        </Pressable>
        {type === "company_offer" ? <StopOffersButton /> : null}
      </View>
      <RowName value={title}>
        <IconButton
          n="ph-trash"
          s={18}
          accessibilityLabel={t("notifications.inbox.delete")}
          onPress={onDelete}
        />
      </RowName>
    </View>
  );
}
