import {
  DEFAULT_PROGRESS_SECTION,
  normalizeProgressSection,
  type ProgressSection,
} from "@/domain/day/progress-sections";
import { useI18n } from "@/i18n/provider";
import { ProgressShell } from "@/progress/ProgressShell";
import { AdminButton } from "@/ui/staff/AdminButton";
import { useDisclosure } from "@/ui/use-disclosure";
import { setAdminRouteParams, useAdminRouteParams } from "../../frame/route-params";
import { CoachProgressLogDialog } from "./CoachProgressLogDialog";

interface CoachClientProgressProps {
  clientId: string;
  /** Nothing more can be logged. */
  readOnly?: boolean;
}

/** A client's progress. The URL stores which section is open. */
export function CoachClientProgress({ clientId, readOnly = false }: CoachClientProgressProps) {
  const { t } = useI18n();
  const section = normalizeProgressSection(useAdminRouteParams().section);
  const { isOpen: isLogging, open: log, close: closeLog } = useDisclosure();
  const show = (chosen: ProgressSection) => {
    const next = normalizeProgressSection(chosen);
    if (next === section) return;
    setAdminRouteParams({
      client: clientId,
      tab: "progress",
      section: next === DEFAULT_PROGRESS_SECTION ? undefined : next,
    });
  };
  return (
    <>
      <ProgressShell
        clientId={clientId}
        variant="coach"
        section={section}
        onSectionChange={show}
        headerAction={
          readOnly ? null : (
            <AdminButton
              variant="tonal"
              size="sm"
              startIcon="ph-plus"
              className="self-start"
              onPress={() => log(true)}
            >
              {t("progress.metrics.logEntry")}
            </AdminButton>
          )
        }
      />
      <CoachProgressLogDialog clientId={clientId} open={isLogging} onClose={closeLog} />
    </>
  );
}
