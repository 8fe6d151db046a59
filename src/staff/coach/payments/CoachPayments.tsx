import { useState } from "react";
import type { CoachPackage } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { CoachLibraryHeaderAction } from "@/ui/staff/lists/CoachLibraryHeaderAction";
import { FilterChips } from "@/ui/staff/lists/FilterChips";
import { PageHeader } from "@/ui/staff/PageHeader";
import { useOpened } from "@/ui/use-opened";
import { BillsPanel } from "../../bills/BillsPanel";
import { BankDetailsCard } from "./BankDetailsCard";
import { PackageEditor } from "./PackageEditor";
import { PackagesTab } from "./PackagesTab";

/** What a coach sells, the bills for it, and the account that the money goes to. */
export function CoachPayments() {
  const { t } = useI18n();
  const [tab, setTab] = useState<"packages" | "bills">("packages");
  const [editing, setEditing] = useState<{ edited: CoachPackage | null } | null>(null);
  const { shown, opening } = useOpened(editing);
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
            onClick={() => setEditing({ edited: null })}
            leading={tabs}
          />
          <PackagesTab onEdit={(edited) => setEditing({ edited })} />
        </>
      ) : (
        <>
          {tabs}
          <BankDetailsCard />
          <BillsPanel />
        </>
      )}
      {shown ? (
        <PackageEditor
          key={opening}
          open={editing !== null}
          onClose={() => setEditing(null)}
          edited={shown.edited}
        />
      ) : null}
    </>
  );
}
