import { useI18n } from "@/i18n/provider";
import { PageHeader } from "@/ui/staff/PageHeader";
import { BillsPanel } from "../../bills/BillsPanel";

/** The bills of the company. */
export function CompanyBills() {
  const { t } = useI18n();
  return (
    <>
      <PageHeader subtitle={t("billing.company.subtitle")} />
      <BillsPanel />
    </>
  );
}
