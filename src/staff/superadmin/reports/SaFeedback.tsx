import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { statsPayload } from "@/domain/replies";
import { FEEDBACK_KINDS, type FeedbackKind } from "@/hooks/feedback";
import { useQueryStatus } from "@/hooks/query-status";
import { useResolveFeedback, useSaFeedback } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { PageHeader } from "@/ui/staff/PageHeader";
import { EmptyReportPanel } from "./EmptyReportPanel";
import { FeedbackReport } from "./FeedbackReport";
import { FilterChipRow } from "./FilterChipRow";

const ROLES = ["client", "coach", "superadmin"] as const;

/** Users' feedback about the app, until somebody marks it as done. */
export function SaFeedback() {
  const { t } = useI18n();
  const [kind, setKind] = useState<FeedbackKind | null>(null);
  const [role, setRole] = useState<(typeof ROLES)[number] | null>(null);
  const [openId, setOpenId] = useState<string | null>(null);
  const [confirmingId, setConfirmingId] = useState<string | null>(null);
  const list = useSaFeedback({ ...(kind && { kind }), ...(role && { role }) });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ list });
  const { mutate, isPending } = useResolveFeedback({
    onSuccess: (_, id) => {
      setConfirmingId((confirming) => (confirming === id ? null : confirming));
      setOpenId((open) => (open === id ? null : open));
      toast.success(t("sa.feedback.doneToast"));
    },
    onError: (error) => toast.error(failureText(error, t("sa.feedback.doneFailed"))),
  });
  const { reports = [], unfiltered = 0 } = statsPayload(list.data);

  const cards = () => {
    if (isFailed)
      return (
        <LoadFailed text={t("dataTable.loadFailed")} onRetry={() => void retry()} retrying={isRetrying} />
      );
    if (isUnknown) return <AdminScreenFallback />;
    if (reports.length === 0)
      return <EmptyReportPanel title={t("sa.feedback.emptyTitle")} body={t("sa.feedback.emptyBody")} />;
    return (
      <View className="gap-8">
        {reports.map((report) => (
          <FeedbackReport
            key={report.id}
            report={report}
            isOpen={report.id === openId}
            onToggle={() => setOpenId(report.id === openId ? null : report.id)}
            isConfirming={report.id === confirmingId}
            onConfirming={(confirming) => setConfirmingId(confirming ? report.id : null)}
            isDeleting={isPending}
            onDelete={() => mutate(report.id)}
          />
        ))}
      </View>
    );
  };
  return (
    <>
      <PageHeader subtitle={t("sa.feedback.subtitle", { count: isUnknown ? "—" : unfiltered })} />
      <FilterChipRow
        value={kind}
        onChange={setKind}
        options={[
          { value: null, label: t("sa.feedback.allKinds") },
          ...FEEDBACK_KINDS.map((value) => ({ value, label: t(`feedback.kind.${value}`) })),
        ]}
      />
      <FilterChipRow
        value={role}
        onChange={setRole}
        options={[
          { value: null, label: t("sa.feedback.allRoles") },
          ...ROLES.map((value) => ({ value, label: t(`adminx.${value}`) })),
        ]}
      />
      {cards()}
    </>
  );
}
