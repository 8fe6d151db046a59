import { useI18n } from "@/i18n/provider";
import { SearchInput } from "@/ui/staff/SearchInput";

interface SupplementSearchInputProps {
  value: string;
  onChange: (text: string) => void;
}

export function SupplementSearchInput({ value, onChange }: SupplementSearchInputProps) {
  const { t } = useI18n();
  return (
    <SearchInput
      value={value}
      onChange={onChange}
      placeholder={t("coach.planSupplements.searchPlaceholder")}
    />
  );
}
