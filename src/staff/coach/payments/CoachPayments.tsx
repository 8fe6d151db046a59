import { useState } from "react";
import type { CoachPackage } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { CoachLibraryHeaderAction } from "@/ui/staff/lists/CoachLibraryHeaderAction";
import { FilterChips } from "@/ui/staff/lists/FilterChips";
import { PageHeader } from "@/ui/staff/PageHeader";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { BillsPanel } from "../../bills/BillsPanel";
import { BankDetailsCard } from "./BankDetailsCard";
import { PackageEditor } from "./PackageEditor";
import { PackagesTab } from "./PackagesTab";

/** What a coach sells, the bills for it, and the account that the money goes to. */
export function CoachPayments() {
  const { t } = useI18n();
  const [tab, setTab] = useState<"packages" | "bills">("packages");
  const {
    opened: editing,
    open: edit,
    close: closeEditor,
  } = useDisclosure<{ edited: CoachPackage | null }>();
  const { shown, opening } = useRetainedValue(editing);
  const tabs = (
    <FilterChips
      options={[
        { value: "packages", label: t("coach.payments.packages") },
        { value: "bills", label: t("billing.bills.tab") },
      ]}
      value={tab}
      onChange={setTab}
    />
  );
  return (
    <>
      <PageHeader subtitle={t("coach.payments.intro")} />
      {tab === "packages" ? (
        <>
          <CoachLibraryHeaderAction
            icon="ph-plus"
            label={t("coach.payments.newPackage")}
            hint={t("coach.payments.newPackageHint")}
            onClick={() => edit({ edited: null })}
            leading={tabs}
          />
          <PackagesTab onEdit={(edited) => edit({ edited })} />
        </>
      ) : (
        <>
          {tabs}
          <BankDetailsCard />
          <BillsPanel />
        </>
      )}
      {shown ? (
        <PackageEditor key={opening} open={editing !== null} onClose={closeEditor} edited={shown.edited} />
      ) : null}
    </>
  );
}
