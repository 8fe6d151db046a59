import { useUpsertDailyLog } from "@/hooks/day/daily-logs";
import { today } from "@/platform/today";
import { NumericEntryDialog } from "./NumericEntryDialog";
import { useSaveNotices } from "./use-save-notices";

/** The total of today's mindful minutes. */
export function LogMindfulDialog({ onClose }: { onClose: () => void }) {
  const upsert = useUpsertDailyLog(useSaveNotices("mindful"));
  return (
    <NumericEntryDialog
      icon="ph-flower-lotus"
      dialog="mindful"
      minimum={0}
      maximum={240}
      isDecimal={false}
      isPending={upsert.isPending}
      onSave={(minutes) =>
        upsert.mutate({ date: today(), mindfulMinutes: Math.round(minutes) }, { onSuccess: onClose })
      }
      onClose={onClose}
    />
  );
}
