import { useState } from "react";
import { useExit } from "@/frame/use-sign-out";
import { useDeleteOwnCompany } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { CompanyDeleteDialog } from "@/ui/staff/CompanyDeleteDialog";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import type { StoredCompany } from "./CompanyRecord";

/**
 * Deletes the company. Its owner's account is deleted, too, so this signs out, even if the page has been left by then.
 */
export function DeleteCompany({ company }: { company: StoredCompany }) {
  const { t } = useI18n();
  const [isAsked, setIsAsked] = useState(false);
  const { mutate, isPending } = useDeleteOwnCompany({ onSuccess: useExit(), tellFailure: true });
  return (
    <Panel title={t("company.settings.about.dangerHeading")}>
      <Text tone="secondary" className="text-14">
        {t("company.settings.about.dangerHint")}
      </Text>
      <AdminButton variant="destructive" startIcon="ph-trash" onPress={() => setIsAsked(true)}>
        {t("company.settings.about.deleteCompany")}
      </AdminButton>
      <CompanyDeleteDialog
        company={company}
        open={isAsked}
        onClose={() => setIsAsked(false)}
        onConfirm={(confirmName) => mutate({ id: company.id, confirmName })}
        isDeleting={isPending}
      />
    </Panel>
  );
}
