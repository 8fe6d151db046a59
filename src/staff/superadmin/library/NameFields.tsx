import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";

interface Names {
  nameEn: string;
  nameAr: string;
  nameDe: string;
}

interface NameFieldsProps {
  fields: Names;
  change: (typed: Partial<Names>) => void;
}

const LANGUAGES = [
  ["nameEn", "EN"],
  ["nameAr", "AR"],
  ["nameDe", "DE"],
] as const;

/** The names of a library record in each language. */
export function NameFields({ fields, change }: NameFieldsProps) {
  const { t } = useI18n();
  return LANGUAGES.map(([field, language]) => (
    <TextField
      key={field}
      label={`${t("adminx.name")} (${language})`}
      value={fields[field]}
      onChangeText={(text) => change({ [field]: text })}
      autoComplete="off"
    />
  ));
}
