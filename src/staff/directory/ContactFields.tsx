import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";

interface Contact {
  name: string;
  email: string;
  /** Without it there is no line for it. */
  phone?: string;
}

interface ContactFieldsProps {
  fields: Contact;
  change: (typed: Partial<Contact>) => void;
  nameLabel: string;
}

/** Name, e-mail and phone of a person or company. */
export function ContactFields({ fields, change, nameLabel }: ContactFieldsProps) {
  const { t } = useI18n();
  return (
    <>
      <TextField
        label={nameLabel}
        value={fields.name}
        onChangeText={(name) => change({ name })}
        autoComplete="off"
      />
      <TextField
        label={t("users.colEmail")}
        value={fields.email}
        onChangeText={(email) => change({ email })}
        keyboardType="email-address"
        autoCapitalize="none"
        autoComplete="off"
        isLeftToRight
      />
      {fields.phone === undefined ? null : (
        <TextField
          label={t("adminx.phone")}
          value={fields.phone}
          onChangeText={(phone) => change({ phone })}
          keyboardType="phone-pad"
          autoComplete="off"
          isLeftToRight
        />
      )}
    </>
  );
}
