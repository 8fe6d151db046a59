import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { Checkbox } from "@/ui/Checkbox";

interface AllDaysBoxProps {
  label: TextKey;
  checked: boolean;
  /** The meal is planned for every day, so there is no choice. */
  isForEveryDay: boolean;
  onChange: (checked: boolean) => void;
}

/** Asks whether a change to a meal applies to the whole week. */
export function AllDaysBox({ label, checked, isForEveryDay, onChange }: AllDaysBoxProps) {
  const { t } = useI18n();
  return (
    <Checkbox
      label={t(label)}
      checked={checked || isForEveryDay}
      disabled={isForEveryDay}
      onChange={onChange}
      className="self-start py-4"
    />
  );
}
