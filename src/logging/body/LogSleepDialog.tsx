import { SLEEP_GOAL_HOURS } from "@/domain/day/goals";
import { numberOrZero } from "@/domain/numbers";
import { unwrap } from "@/domain/replies";
import { useDailyLog, useUpsertDailyLog } from "@/hooks/day/daily-logs";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { NumericEntryDialog } from "./NumericEntryDialog";
import { useSaveNotices } from "./use-save-notices";

const QUARTER_HOUR = 0.25;
const COLORS = { deep: "#7C3AED", bright: "#D2AEFF" };

/** The hours slept last night, on a dial that begins at what is logged already. */
export function LogSleepDialog({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  const upsert = useUpsertDailyLog(useSaveNotices("sleep"));
  const date = useToday();
  const day = unwrap(useDailyLog({ date }).data);
  const inHoursAndMinutes = (value: number) => {
    const minutes = Math.round(value * 60);
    return t("app.day.sleepDurationValue", { hours: Math.floor(minutes / 60), minutes: minutes % 60 });
  };
  return (
    <NumericEntryDialog
      icon="ph-moon"
      dialog="sleep"
      minimum={0}
      maximum={14}
      dial={{
        initialValue: numberOrZero(day?.lifestyleMetrics?.sleepHours) || SLEEP_GOAL_HOURS,
        step: QUARTER_HOUR,
        colors: COLORS,
        formatValue: inHoursAndMinutes,
      }}
      isPending={upsert.isPending}
      onSave={(sleepHours) => upsert.mutate({ date, sleepHours }, { onSuccess: onClose })}
      onClose={onClose}
    />
  );
}
