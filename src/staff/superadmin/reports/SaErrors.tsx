import { useState } from "react";
import { View } from "react-native";
import { statsPayload } from "@/domain/replies";
import { useQueryStatus } from "@/hooks/query-status";
import { useClearResolvedSaErrors, useResolveSaError, useSaErrors } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import { Checkbox } from "@/ui/Checkbox";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { PageHeader } from "@/ui/staff/PageHeader";
import { EmptyReportPanel } from "./EmptyReportPanel";
import { ERROR_SOURCES, ErrorReport, type ErrorSource } from "./ErrorReport";
import { FilterChipRow } from "./FilterChipRow";
import { useCopied } from "./use-copied";

/** What has gone wrong in the app and on the server, one entry for each fault. */
export function SaErrors() {
  const { t } = useI18n();
  const [source, setSource] = useState<ErrorSource | null>(null);
  const [showsResolved, setShowsResolved] = useState(false);
  const [openId, setOpenId] = useState<string | null>(null);
  const list = useSaErrors({ ...(source && { source }), ...(showsResolved && { includeResolved: true }) });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ list });
  const resolve = useResolveSaError({ tellFailure: true });
  const clear = useClearResolvedSaErrors({ tellFailure: true });
  const { copiedId, copy } = useCopied();
  const { events = [], unresolved = 0 } = statsPayload(list.data);

  const reports = () => {
    if (isFailed)
      return (
        <LoadFailed text={t("dataTable.loadFailed")} onRetry={() => void retry()} retrying={isRetrying} />
      );
    if (isUnknown) return <AdminScreenFallback />;
    if (events.length === 0)
      return <EmptyReportPanel title={t("sa.errors.emptyTitle")} body={t("sa.errors.emptyBody")} />;
    return (
      <View className="gap-8">
        {events.map((report) => (
          <ErrorReport
            key={report.id}
            report={report}
            isOpen={report.id === openId}
            onToggle={() => setOpenId(report.id === openId ? null : report.id)}
            isResolving={resolve.isPending}
            onResolve={(resolved) => resolve.mutate({ id: report.id, resolved })}
            isCopied={report.id === copiedId}
            onCopy={async (text) => {
              if (!(await copy(report.id, text))) toast.error(t("sa.errors.copyFailed"));
            }}
          />
        ))}
      </View>
    );
  };
  return (
    <>
      <PageHeader
        subtitle={t("sa.errors.subtitle", { count: isUnknown ? "—" : unresolved })}
        action={
          <AdminButton disabled={clear.isPending} onPress={() => clear.mutate()}>
            {t("sa.errors.clearResolved")}
          </AdminButton>
        }
      />
      <FilterChipRow
        value={source}
        onChange={setSource}
        options={[
          { value: null, label: t("sa.errors.allSources") },
          ...ERROR_SOURCES.map((value) => ({ value, label: t(`sa.errors.source.${value}`) })),
        ]}
      />
      <Checkbox checked={showsResolved} onChange={setShowsResolved} label={t("sa.errors.showResolved")} />
      {reports()}
    </>
  );
}
