import { useState } from "react";
import { pushRecentActivityId } from "@/data/device/recent-activities";
import { type Activity, activityNameKey } from "@/domain/day/activities";
import type { DailyLogUpsert } from "@/domain/day/records";
import { useUpsertDailyLog } from "@/hooks/day/daily-logs";
import { useI18n } from "@/i18n/provider";
import { isoNow } from "@/platform/clock";
import { randomId } from "@/platform/random";
import { today } from "@/platform/today";
import { isSavedOffline } from "@/sync/queued-write-result";
import { toast } from "@/ui/notices/toast";

interface Effort {
  durationMin: number;
  kcal: number;
}

/** Adds an activity to today. */
export function useLogActivity({ id, met }: Activity, onSaved: () => void) {
  const { t } = useI18n();
  const [tried, setTried] = useState<DailyLogUpsert | null>(null);
  const write = useUpsertDailyLog({
    tellFailure: "app.logSheet.activity.saveError",
    onSuccess: (answer, { activityLog }) => {
      pushRecentActivityId(id);
      const name = t(activityNameKey(id));
      if (isSavedOffline(answer)) toast.success(t("offline.queuedToast"), { description: name });
      else toast.success(t("app.logSheet.activity.saved", { name, kcal: Number(activityLog?.kcal) }));
    },
  });

  const save = ({ durationMin, kcal }: Effort) => {
    const last = tried?.activityLog;
    // A retry reuses the idempotency key: the first try may have arrived after all, and the activity would count twice.
    const update =
      tried && last?.durationMin === durationMin && last.kcal === kcal
        ? tried
        : {
            date: today(),
            activityLog: {
              id,
              nameKey: activityNameKey(id),
              met,
              durationMin,
              kcal,
              loggedAt: isoNow(),
            },
            idempotencyKey: randomId("activity"),
          };
    setTried(update);
    write.mutate(update, { onSuccess: onSaved });
  };
  return { save, isSaving: write.isPending };
}
