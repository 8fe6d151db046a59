import { isBillOpen } from "@/domain/bills";
import { asArray } from "@/domain/replies";
import { useMyBills, usePaymentsLive } from "@/hooks/billing";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { MoreRow } from "../MoreRow";
import { MoreSection } from "../MoreSection";

/**
 * The way to the client's bills, if there are any. It is also shown if they couldn't be loaded, which the list
 * explains.
 */
export function PaymentsSection({ onOpenBills }: { onOpenBills: () => void }) {
  const { t } = useI18n();
  const isLive = usePaymentsLive();
  const list = useMyBills({ enabled: isLive });
  const bills = asArray(list.data);
  const { isFailed } = useQueryStatus({ list });
  if (!isLive || (bills.length === 0 && !isFailed)) return null;
  const count = bills.filter(isBillOpen).length;
  return (
    <MoreSection title={t("mobile.billPayment.listTitle")}>
      <MoreRow
        icon="ph-receipt"
        title={t("mobile.billPayment.listTitle")}
        value={count > 0 ? t("mobile.billPayment.openCount", { count }) : undefined}
        onPress={onOpenBills}
        divider={false}
      />
    </MoreSection>
  );
}
