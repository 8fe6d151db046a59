import { useState } from "react";
import type { Conversation } from "@/domain/messages/records";
import { useClosesWithPage } from "@/frame/page/use-closes-with-page";
import { failureText } from "@/hooks/failure-text";
import { useDeleteConversation } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { useOpened } from "@/ui/use-opened";
import { threadDisplayName } from "./chat/thread-name";
import { LeaveCoachSheet } from "./leave/LeaveCoachSheet";
import { ReportConversationSheet } from "./report/ReportConversationSheet";

/** What is open, and for which conversation: it may be gone while that is still shown. */
export interface ConversationAction {
  action: "menu" | "report" | "leave" | "clear";
  conversation: Conversation;
}

interface ConversationActionsProps {
  open: ConversationAction | null;
  onOpen: (next: ConversationAction) => void;
  onClose: () => void;
  /** The conversation is cleared; the answer comes when whoever writes there can go on. */
  onCleared: (conversation: Conversation) => Promise<void>;
}

/** What can be done with a conversation besides writing in it. */
export function ConversationActions({ open, onOpen, onClose: close, onCleared }: ConversationActionsProps) {
  const { t } = useI18n();
  const { shown } = useOpened(open);
  const [isClearing, setIsClearing] = useState(false);
  const { mutateAsync: clear } = useDeleteConversation();
  const action = open?.action;
  useClosesWithPage({ open: action === "menu" || action === "clear", stays: isClearing, onClose: close });

  if (!shown) return null;
  const { conversation } = shown;
  const name = threadDisplayName(conversation, t);
  const isCompany = Boolean(conversation.companyId);
  const next = (chosen: ConversationAction["action"]) => () => onOpen({ action: chosen, conversation });

  const clearChat = async () => {
    setIsClearing(true);
    try {
      await clear(conversation.id);
      await onCleared(conversation);
      close();
      toast.success(t("app.messages.clearSuccess"));
    } catch (error) {
      toast.error(failureText(error, t("app.messages.clearError")));
    }
    setIsClearing(false);
  };

  return (
    <>
      <Menu
        open={action === "menu"}
        onClose={close}
        items={[
          {
            value: "report",
            label: t("app.messages.report.menu"),
            icon: "ph-flag",
            onPress: next("report"),
          },
          ...(isCompany
            ? []
            : [
                {
                  value: "block",
                  label: t("app.messages.blockCoach"),
                  icon: "ph-prohibit" as const,
                  destructive: true,
                  onPress: next("leave"),
                },
              ]),
          {
            value: "clear",
            label: t("app.messages.clearChat"),
            icon: "ph-trash",
            destructive: true,
            onPress: next("clear"),
          },
        ]}
      />
      <ReportConversationSheet
        open={action === "report"}
        onClose={close}
        conversationId={conversation.id}
        reportedName={name}
        isCompanyThread={isCompany}
      />
      {isCompany ? null : <LeaveCoachSheet open={action === "leave"} coachName={name} onClose={close} />}
      <ConfirmDialog
        open={action === "clear"}
        destructive
        title={t("app.messages.clearConfirmTitle")}
        body={t("app.messages.clearConfirmBody", { name })}
        cancelLabel={t("cancel")}
        confirmLabel={t("app.messages.clearChat")}
        busy={isClearing}
        onConfirm={() => void clearChat()}
        onCancel={close}
      />
    </>
  );
}
