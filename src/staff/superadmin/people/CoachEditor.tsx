import type { DirectoryCoach } from "@/domain/staff/records";
import { useRecordForm } from "@/hooks/record-form";
import { useSaCompanies } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import { Checkbox } from "@/ui/Checkbox";
import { SelectField } from "@/ui/forms/SelectField";
import { Field, Label } from "@/ui/staff/Field";
import { TextField } from "@/ui/TextField";
import { canSaveAccount, PasswordField } from "../../directory/AccountFields";
import { ContactFields } from "../../directory/ContactFields";
import { EditorSheet } from "../../directory/EditorSheet";
import type { EditorProps } from "../../directory/use-directory";
import { useSaving } from "../../directory/use-saving";
import { emptiedAsNull } from "./emptied";
import { useAccountSaving } from "./use-account-saving";

const formOf = (coach: DirectoryCoach) => ({
  name: coach.name ?? "",
  email: coach.email ?? "",
  phone: coach.phone ?? "",
  specialization: coach.specialization ?? "",
  bio: coach.bio ?? "",
  companyId: coach.company?.id ?? "",
  isCompanyOwner: Boolean(coach.isCompanyOwner),
  password: "",
});

/** The companies to choose from. The coach's own is included, even before the list is loaded. */
function useCompanyChoice(own: DirectoryCoach["company"]) {
  const { t } = useI18n();
  const { rows: companies } = useSaCompanies({ isWhole: true });
  const isListed = !own || companies.some(({ id }) => id === own.id);
  return [
    { value: "", label: t("sa.coachList.noCompany") },
    ...(isListed ? companies : [own, ...companies]).map(({ id = "", name }) => ({
      value: id,
      label: name ?? "",
    })),
  ];
}

/** Makes a coach's account with its profile, or changes them. */
export function CoachEditor({ record: coach, ...sheet }: EditorProps<DirectoryCoach>) {
  const { t } = useI18n();
  const isNew = coach === null;
  const form = useRecordForm(coach && formOf(coach), formOf({}));
  const { fields, change } = form;
  const accounts = useAccountSaving();
  const { isSaving, save } = useSaving(sheet);
  const companies = useCompanyChoice(coach?.company);

  /**
   * An owner starts in the workspace of their company. Without a company that would be empty, so this ends the
   * ownership.
   */
  const chooseCompany = (companyId: string) => {
    if (!companyId) return change({ companyId, isCompanyOwner: false });
    // Going back from "No company" to the stored company restores the ownership.
    const isBack = !fields.companyId && companyId === coach?.company?.id;
    change({ companyId, ...(isBack && { isCompanyOwner: Boolean(coach.isCompanyOwner) }) });
  };

  const send = () =>
    form.send({
      make: ({ name, email, password, ...profile }) =>
        accounts.make({ name, email, password, role: "coach" }, { ...emptiedAsNull(profile), role: "coach" }),
      change: ({ name, email, password, ...profile }) =>
        accounts.change(coach?.id ?? "", {
          ...(name !== undefined && { name }),
          ...(email !== undefined && { email }),
          password,
          ...emptiedAsNull(profile),
        }),
    });
  return (
    <EditorSheet
      {...sheet}
      full
      title={t(isNew ? "sa.coachList.newCoach" : "sa.coachList.editCoach")}
      canSave={canSaveAccount(fields, isNew)}
      isChanged={form.isChanged}
      isSaving={isSaving}
      onSave={() => save(send)}
    >
      <ContactFields fields={fields} change={change} nameLabel={t("adminx.coachName")} />
      <TextField
        label={t("sa.coachList.specialization")}
        value={fields.specialization}
        onChangeText={(specialization) => change({ specialization })}
      />
      <TextField label={t("sa.coachList.bio")} value={fields.bio} onChangeText={(bio) => change({ bio })} />
      <SelectField
        label={t("users.colCompany")}
        value={fields.companyId}
        onChange={chooseCompany}
        options={companies}
      />
      <Field>
        <Label>{t("sa.coachList.owner")}</Label>
        <Checkbox
          checked={fields.isCompanyOwner}
          onChange={(isCompanyOwner) => change({ isCompanyOwner })}
          // An older record may have an owner without a company: that can still be corrected.
          disabled={!fields.companyId && !fields.isCompanyOwner}
          label={t("sa.coachList.ownerHint")}
        />
      </Field>
      <PasswordField fields={fields} change={change} isNew={isNew} />
    </EditorSheet>
  );
}
