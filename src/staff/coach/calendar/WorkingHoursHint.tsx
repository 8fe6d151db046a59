import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { statusTones } from "@/ui/theme/palettes";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { startOfSlot } from "./appointments";

interface WorkingHoursHintProps {
  /** The working hours of the chosen day, such as "09:00-12:00". */
  slots: readonly string[];
  onPickTime: (time: string) => void;
  onEditHours: () => void;
}

/** Says when the coach works on the day of an appointment. It may lie outside these hours all the same. */
export function WorkingHoursHint({ slots, onPickTime, onEditHours }: WorkingHoursHintProps) {
  const { t } = useI18n();
  const { background, color, accent } = statusTones(useIsDark()).amber;
  if (slots.length === 0)
    return (
      <Pressable
        onPress={onEditHours}
        className="min-h-44 flex-row items-center gap-8 rounded-12 px-12"
        style={{ backgroundColor: background }}
      >
        <Icon n="ph-clock" s={18} color={accent} />
        <Text tone="inherit" className="shrink font-medium text-14" style={{ color }}>
          {t("mobile.coachMobile.dayClosed")}
        </Text>
      </Pressable>
    );
  return (
    <View className="flex-row flex-wrap items-center gap-8">
      <Text tone="secondary" className="text-13">
        {t("mobile.coachMobile.yourHours")}
      </Text>
      {slots.map((slot) => {
        const start = startOfSlot(slot);
        return <Chip key={slot} label={slot} onPress={start ? () => onPickTime(start) : undefined} />;
      })}
    </View>
  );
}
