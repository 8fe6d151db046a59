import type { DirectoryCompany } from "@/domain/staff/records";
import { useRecordForm } from "@/hooks/record-form";
import { useCreateSaCompany, useUpdateSaCompany } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";
import { ContactFields } from "../../directory/ContactFields";
import { EditorSheet } from "../../directory/EditorSheet";
import type { EditorProps } from "../../directory/use-directory";
import { useSaving } from "../../directory/use-saving";
import { emptiedAsNull } from "./emptied";

const formOf = (company: DirectoryCompany) => ({
  name: company.name ?? "",
  email: company.email ?? "",
  phone: company.phone ?? "",
  address: company.address ?? "",
  logoUrl: company.logoUrl ?? "",
});

/** Creates a company, or changes its name and contact details. */
export function CompanyEditor({ record: company, ...sheet }: EditorProps<DirectoryCompany>) {
  const { t } = useI18n();
  const form = useRecordForm(company && formOf(company), formOf({}));
  const { fields, change } = form;
  const create = useCreateSaCompany();
  const update = useUpdateSaCompany();
  const { isSaving, save } = useSaving(sheet);

  const send = () =>
    form.send({
      make: (all) => create.mutateAsync(emptiedAsNull(all)),
      change: (changes) => update.mutateAsync({ id: company?.id ?? "", ...emptiedAsNull(changes) }),
    });
  return (
    <EditorSheet
      {...sheet}
      full
      title={t(company ? "adminx.editCompany" : "adminx.newCompany")}
      canSave={fields.name.trim() !== ""}
      isChanged={form.isChanged}
      isSaving={isSaving}
      onSave={() => save(send)}
    >
      <ContactFields fields={fields} change={change} nameLabel={t("users.colCompany")} />
      <TextField
        label={t("adminx.address")}
        value={fields.address}
        onChangeText={(address) => change({ address })}
        autoComplete="off"
      />
      <TextField
        label={t("adminx.logoUrl")}
        value={fields.logoUrl}
        onChangeText={(logoUrl) => change({ logoUrl })}
        placeholder="https://"
        keyboardType="url"
        autoCapitalize="none"
        autoCorrect={false}
        isLeftToRight
      />
    </EditorSheet>
  );
}
