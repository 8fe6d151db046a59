import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import type { Conversation } from "@/domain/messages/records";
import { useClosesWithPage } from "@/frame/page/use-closes-with-page";
import { useDeleteConversation } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { useRetainedValue } from "@/ui/use-retained-value";
import { threadDisplayName } from "./chat/thread-name";
import { LeaveCoachSheet } from "./leave/LeaveCoachSheet";
import { ReportConversationSheet } from "./report/ReportConversationSheet";

/** The open action, with its conversation: that may be deleted while the action is still shown. */
export interface ConversationAction {
  action: "menu" | "report" | "leave" | "clear";
  conversation: Conversation;
}

interface ConversationActionsProps {
  open: ConversationAction | null;
  onOpen: (next: ConversationAction) => void;
  onClose: () => void;
  /** Called when the conversation has been cleared. Resolves once the user can write there again. */
  onCleared: (conversation: Conversation) => Promise<void>;
}

/** The actions for a conversation: report it, leave the coach, or clear the chat. */
export function ConversationActions({ open, onOpen, onClose: close, onCleared }: ConversationActionsProps) {
  const { t } = useI18n();
  const { shown } = useRetainedValue(open);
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
