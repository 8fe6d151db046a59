import type { ReactNode } from "react";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import type { Company } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useCompanyBilling } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { Text } from "@/ui/Text";

export type StoredCompany = Company & { id: string };

const isStored = (company: Company | null): company is StoredCompany => Boolean(company?.id);

/** Renders a page once the company's record is loaded. */
export function CompanyRecord({ children }: { children: (company: StoredCompany) => ReactNode }) {
  const { t } = useI18n();
  const query = useCompanyBilling();
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ query });
  const company = unwrap(query.data);
  const failure = failureText(query.error, t("company.settings.about.loadError"));
  if (isFailed) return <LoadFailed text={failure} onRetry={() => void retry()} retrying={isRetrying} />;
  if (isUnknown) return <AdminScreenFallback />;
  if (!isStored(company)) return <Text tone="secondary">{t("adminx.noRecords")}</Text>;
  return (
    <>
      {query.error ? (
        <Text role="alert" tone="inherit" className="text-14 text-m-error">
          {failure}
        </Text>
      ) : null}
      {children(company)}
    </>
  );
}
