import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Select } from "@/ui/forms/Select";
import { ToggleRow } from "@/ui/staff/ToggleRow";
import { Text } from "@/ui/Text";
import { type DayHours, endsTooEarly, hourText } from "./working-hours";

const HOURS = Array.from({ length: 25 }, (_, hour) => ({ value: hour, label: hourText(hour) }));

interface HourSelectProps {
  value: number;
  onChange: (hour: number) => void;
  label: string;
}

/** Chooses a whole hour. */
export const HourSelect = ({ value, onChange, label }: HourSelectProps) => (
  <Select
    value={value}
    options={HOURS}
    onChange={onChange}
    title={label}
    accessibilityLabel={label}
    className="min-h-44 min-w-96 justify-between rounded-12 bg-m-action px-14"
    textClassName="font-semibold text-15"
  />
);

interface HoursGroupProps {
  label: string;
  hours: DayHours;
  onChange: (change: Partial<DayHours>) => void;
}

/** Whether and when a coach works on some days of the week. */
export function HoursGroup({ label, hours, onChange }: HoursGroupProps) {
  const { t } = useI18n();
  return (
    <View className="gap-8">
      <ToggleRow label={label} checked={hours.open} onChange={(open) => onChange({ open })} />
      {hours.open ? (
        <View className="flex-row items-center gap-10">
          <HourSelect
            label={`${label} ${t("coach.availability.start")}`}
            value={hours.startHour}
            onChange={(startHour) => onChange({ startHour })}
          />
          <Text tone="secondary">{t("coach.availability.to")}</Text>
          <HourSelect
            label={`${label} ${t("coach.availability.end")}`}
            value={hours.endHour}
            onChange={(endHour) => onChange({ endHour })}
          />
        </View>
      ) : (
        <Text tone="secondary" className="text-14">
          {t("coach.availability.closed")}
        </Text>
      )}
      {endsTooEarly(hours) ? (
        <Text role="alert" className="self-end text-13 text-m-error">
          {t("coach.availability.endAfterStart")}
        </Text>
      ) : null}
    </View>
  );
}
