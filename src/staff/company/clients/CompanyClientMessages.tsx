import { useIsFocused } from "expo-router";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { personAsReader, readerOf } from "@/domain/messages/records";
import { unwrap } from "@/domain/replies";
import { displayName } from "@/domain/staff/coach-client";
import type { CompanyClient } from "@/domain/staff/records";
import { useCompanyClientConversation } from "@/hooks/messages/conversations";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { ChatThread } from "@/messages/chat/ChatThread";
import { useIsAppVisible } from "@/platform/lifecycle/visibility";
import { Icon } from "@/ui/Icon";
import { LoadFailed } from "@/ui/LoadFailed";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { useAdminAccount } from "../../frame/admin-account";

interface CompanyClientMessagesProps {
  client: CompanyClient;
  companyName: string | null | undefined;
}

const POLL_MS = 15_000;

/**
 * The company's own chat with a client. An owner who also coaches the client has only one chat with them, which is
 * shown here, too.
 */
export function CompanyClientMessages({ client, companyName }: CompanyClientMessagesProps) {
  const { t } = useI18n();
  const me = useAdminAccount().user?.id ?? "";
  const isInView = [useIsFocused(), useIsAppVisible()].every(Boolean);
  const conversationQuery = useCompanyClientConversation(client.id);
  const queryStatus = useQueryStatus({ conversationQuery });
  const conversation = unwrap(conversationQuery.data);
  const name = displayName(client) || t("chat.clientFallback");
  const isShared = conversation !== null && !conversation.companyId;

  return (
    <Panel flush className="h-560 gap-0">
      <View className="flex-row items-center gap-10 border-m-divider border-b px-16 py-12">
        <Icon n="ph-buildings" s={18} className="text-m-muted" />
        <Text className="min-w-0 flex-1 text-13 text-m-muted">
          {isShared
            ? t("company.clientDetail.messagesSharedNote", { name })
            : t("company.clientDetail.messagesNote", { company: companyName || t("adminx.company"), name })}
        </Text>
      </View>
      <ChatThread
        conversation={conversation}
        reader={conversation ? readerOf(conversation) : personAsReader(client.id ?? "")}
        me={me}
        isInView={isInView}
        pollMs={POLL_MS}
        askAnew={conversationQuery.refetch}
        isQuiet
        emptyIcon="ph-chat-circle-dots"
        emptyText={t("company.clientDetail.messagesEmpty", { name })}
        composer={{
          placeholder: t("app.messages.inputPlaceholderNamed", { name }),
          bottomInset: false,
        }}
      >
        {queryStatus.isFailed ? (
          <LoadFailed
            text={failureText(conversationQuery.error, t("company.clientDetail.messagesOpenError"))}
            onRetry={() => void queryStatus.retry()}
            retrying={queryStatus.isRetrying}
          />
        ) : (
          <Text tone="secondary" className="text-center">
            {t("loading")}
          </Text>
        )}
      </ChatThread>
    </Panel>
  );
}
