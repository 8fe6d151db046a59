import type { CompanyCoach } from "@/domain/staff/records";
import { useRecordForm } from "@/hooks/record-form";
import { useCreateCompanyCoach, useUpdateCompanyCoach } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { Field, Label } from "@/ui/staff/Field";
import { Textarea } from "@/ui/staff/Textarea";
import { canSaveAccount, PasswordField } from "../../directory/AccountFields";
import { ContactFields } from "../../directory/ContactFields";
import { EditorSheet } from "../../directory/EditorSheet";
import type { EditorProps } from "../../directory/use-directory";
import { useSaving } from "../../directory/use-saving";
import { CoachSpecializationSelect } from "./CoachSpecializationSelect";
import { changedCoachBody, coachForm, newCoachBody } from "./coach-form";

/** Adds a coach with an account, or changes one. */
export function CoachEditor({ record: coach, ...sheet }: EditorProps<CompanyCoach>) {
  const { t } = useI18n();
  const isNew = coach === null;
  const form = useRecordForm(coach && coachForm(coach), coachForm());
  const { fields, change } = form;
  const create = useCreateCompanyCoach();
  const update = useUpdateCompanyCoach();
  const { isSaving, save } = useSaving(sheet);

  const send = () =>
    form.send({
      make: (all) => create.mutateAsync(newCoachBody(all)),
      change: (changes) => update.mutateAsync({ id: coach?.id ?? "", ...changedCoachBody(changes) }),
    });

  return (
    <EditorSheet
      {...sheet}
      full
      title={t(isNew ? "company.coachList.newCoach" : "company.coachList.editCoach")}
      canSave={canSaveAccount(fields, isNew)}
      isChanged={form.isChanged}
      isSaving={isSaving}
      onSave={() => save(send)}
    >
      <ContactFields fields={fields} change={change} nameLabel={t("adminx.coachName")} />
      <Field>
        <Label className="text-m-muted">{t("company.coachList.specialization")}</Label>
        <CoachSpecializationSelect
          value={fields.specialization}
          onChange={(specialization) => change({ specialization })}
        />
      </Field>
      <Textarea
        label={t("company.coachList.bio")}
        value={fields.bio}
        onChangeText={(bio) => change({ bio })}
        rows={4}
      />
      <PasswordField fields={fields} change={change} isNew={isNew} />
    </EditorSheet>
  );
}
