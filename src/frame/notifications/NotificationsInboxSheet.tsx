import { useI18n } from "@/i18n/provider";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { useClosesWithPage } from "../page/use-closes-with-page";
import { NotificationList } from "./NotificationList";

interface InboxSheetProps {
  open: boolean;
  onClose: () => void;
  isStaff?: boolean;
}

/** The inbox alone, for clients and staff. */
export function NotificationsInboxSheet({ open, onClose, isStaff }: InboxSheetProps) {
  const { t } = useI18n();
  useClosesWithPage({ open, onClose });
  return (
    <Sheet open={open} onClose={onClose} tall>
      <SheetHead title={t("notifications.inbox.title")} onClose={onClose} />
      <NotificationList enabled={open} maxItems={50} isStaff={isStaff} onNavigate={onClose} />
    </Sheet>
  );
}
