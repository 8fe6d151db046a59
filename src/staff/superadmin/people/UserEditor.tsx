import type { DirectoryUser } from "@/domain/staff/records";
import { useRecordForm } from "@/hooks/record-form";
import { useI18n } from "@/i18n/provider";
import { SelectField } from "@/ui/forms/SelectField";
import { canSaveAccount, PasswordField } from "../../directory/AccountFields";
import { ContactFields } from "../../directory/ContactFields";
import { EditorSheet } from "../../directory/EditorSheet";
import type { EditorProps } from "../../directory/use-directory";
import { useSaving } from "../../directory/use-saving";
import { useAdminAccount } from "../../frame/admin-account";
import { useAccountSaving } from "./use-account-saving";

const ROLES = ["client", "coach", "superadmin"] as const;

const formOf = ({ name, email, role }: DirectoryUser) => ({
  name: name ?? "",
  email: email ?? "",
  role: (role || "client") as string,
  password: "",
});

/** Makes an account, or changes its name, address, role and password. */
export function UserEditor({ record: user, ...sheet }: EditorProps<DirectoryUser>) {
  const { t } = useI18n();
  const isNew = user === null;
  const form = useRecordForm(user && formOf(user), formOf({}));
  const { fields, change } = form;
  const accounts = useAccountSaving();
  const { isSaving, save } = useSaving(sheet);
  const me = useAdminAccount().user?.id;
  return (
    <EditorSheet
      {...sheet}
      title={t(isNew ? "users.newUser" : "edit")}
      canSave={canSaveAccount(fields, isNew)}
      isChanged={form.isChanged}
      isSaving={isSaving}
      onSave={() =>
        save(() =>
          form.send({ make: accounts.make, change: (changes) => accounts.change(user?.id ?? "", changes) }),
        )
      }
    >
      <ContactFields fields={fields} change={change} nameLabel={t("users.colUser")} />
      <SelectField
        label={t("common.role")}
        value={fields.role}
        onChange={(role) => change({ role })}
        options={ROLES.map((role) => ({ value: role as string, label: t(`adminx.${role}`) }))}
        // Superadmins can't change their own role: nobody might be left to undo that.
        disabled={!isNew && user.id === me}
      />
      <PasswordField fields={fields} change={change} isNew={isNew} />
    </EditorSheet>
  );
}
