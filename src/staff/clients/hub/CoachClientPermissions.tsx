import { failureText } from "@/data/device/failure-text";
import { statsPayload } from "@/domain/replies";
import {
  CLIENT_PERMISSION_KEYS,
  type ClientPermissions,
  DEFAULT_CLIENT_PERMISSIONS,
} from "@/domain/staff/client-permissions";
import { useQueryStatus } from "@/hooks/query-status";
import { useClientPermissions, useSetClientPermissions } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { Panel } from "@/ui/staff/Panel";
import { ToggleRow } from "@/ui/staff/ToggleRow";
import { Text } from "@/ui/Text";

/** What a client may do without their coach. Each change is saved at once. */
export function CoachClientPermissions({ clientId }: { clientId: string }) {
  const { t } = useI18n();
  const query = useClientPermissions(clientId);
  const { failures, isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ query });
  const set = useSetClientPermissions({
    onSuccess: () => toast.success(t("coach.permissions.saved")),
    onError: () => toast.error(t("coach.permissions.saveFail")),
  });

  if (isFailed)
    return (
      <LoadFailed
        text={failureText(failures.query, t("coach.permissions.loadError"))}
        onRetry={() => void retry()}
        retrying={isRetrying}
      />
    );
  if (isUnknown)
    return (
      <>
        <AdminSkeleton height={56} />
        <AdminSkeleton height={56} />
        <AdminSkeleton height={56} />
      </>
    );
  const permissions: ClientPermissions = { ...DEFAULT_CLIENT_PERMISSIONS, ...statsPayload(query.data) };
  return (
    <Panel title={t("coach.permissions.title")}>
      <Text className="text-13 text-m-muted">{t("coach.permissions.subtitle")}</Text>
      {CLIENT_PERMISSION_KEYS.map((key) => (
        <ToggleRow
          key={key}
          label={t(`coach.permissions.${key}`)}
          hint={t(`coach.permissions.${key}Desc`)}
          checked={permissions[key]}
          disabled={set.isPending}
          // Only the first tap may be the second half of a double tap on what led here. Later ones are intended, also
          // to undo a change.
          isIrreversible={set.isIdle}
          onChange={(isAllowed) => set.mutate({ clientId, [key]: isAllowed })}
        />
      ))}
    </Panel>
  );
}
