import {
  COACH_SPECIALIZATION_KEYS,
  parseSpecializationKeys,
  type SpecializationKey,
  specializationLabel,
} from "@/domain/staff/coach-specialization";
import { useI18n } from "@/i18n/provider";
import { MultiValueInput } from "@/ui/staff/MultiValueInput";

interface CoachSpecializationSelectProps {
  /** As it is stored: keys in one text, or an older free text. */
  value: string;
  onChange: (value: string) => void;
}

/** Selects a coach's specialisations. */
export function CoachSpecializationSelect({ value, onChange }: CoachSpecializationSelectProps) {
  const { t } = useI18n();
  return (
    <MultiValueInput
      value={parseSpecializationKeys(value)}
      options={COACH_SPECIALIZATION_KEYS}
      onChange={(keys) => onChange(keys.join(", "))}
      placeholder={t("coachProfile.selectSports")}
      getOptionLabel={(key) => specializationLabel(t, key as SpecializationKey)}
      allowFreeText={false}
    />
  );
}
