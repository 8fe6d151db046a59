import { assignmentStatusVariant, formatAssignmentStatus } from "@/domain/staff/client-texts";
import { useI18n } from "@/i18n/provider";
import { Badge } from "@/ui/staff/Badge";

/** The status of a client's coaching. */
export function StatusBadge({ status }: { status: string }) {
  const { t } = useI18n();
  return <Badge variant={assignmentStatusVariant(status)}>{formatAssignmentStatus(status, t)}</Badge>;
}
