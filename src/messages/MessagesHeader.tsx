import { View } from "react-native";
import type { Conversation } from "@/domain/messages/records";
import { HeaderOfflineBadge } from "@/frame/page/OfflineBanner";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import { StepInPlace } from "@/ui/StepInPlace";
import { Text } from "@/ui/Text";
import { ThreadAvatar } from "./ThreadAvatar";
import { ThreadBar } from "./ThreadBar";

interface MessagesHeaderProps {
  /** The list of conversations is shown instead of a single one. */
  isList: boolean;
  conversation: Conversation | undefined;
  name: string;
  onBack: () => void;
  onActions: () => void;
}

export function MessagesHeader({ isList, conversation, name, onBack, onActions }: MessagesHeaderProps) {
  const { t } = useI18n();
  const isCompany = Boolean(conversation?.companyId);
  const subtitle = () => {
    if (!conversation) return t("app.messages.withCoach");
    return t(isCompany ? "app.messages.companyThreadLabel" : "app.messages.onlineNow");
  };
  return (
    <ThreadBar backLabel={t("app.messages.back")} onBack={onBack}>
      <StepInPlace step={isList ? "list" : "conversation"}>
        {isList ? (
          <Text accessibilityRole="header" className="flex-1 font-extrabold text-20">
            {t("app.messages.threadsTitle")}
          </Text>
        ) : (
          <>
            <ThreadAvatar isCompany={isCompany} name={name} size={40} />
            <View className="min-w-0 flex-1">
              <Text accessibilityRole="header" staysOneLine className="font-semibold text-16">
                {name}
              </Text>
              <Text tone="secondary" staysOneLine className="text-12">
                {subtitle()}
              </Text>
            </View>
          </>
        )}
      </StepInPlace>
      <HeaderOfflineBadge className={conversation ? undefined : "me-8"} />
      {conversation ? (
        <IconButton
          n="ph-dots-three"
          size={44}
          s={24}
          iconClassName="text-ink"
          accessibilityLabel={t("app.messages.conversationActions")}
          onPress={onActions}
        />
      ) : null}
    </ThreadBar>
  );
}
