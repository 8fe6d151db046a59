import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState, useSyncExternalStore } from "react";
import { View } from "react-native";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import {
  readKeepWeekOffline,
  subscribeKeepWeekOffline,
  writeKeepWeekOffline,
} from "@/data/device/keep-week-offline";
import { requestOutboxFlush } from "@/data/device/outbox";
import { PROGRAM_PUSH_ENDED_EVENT, pushPrograms } from "@/data/device/programs/mirror";
import { countUnsentPrograms } from "@/data/device/programs/unsent";
import { useOutboxState } from "@/frame/page/use-outbox-state";
import {
  type BucketId,
  clearAllOfflineData,
  clearStorageBucket,
  getStorageBreakdown,
  OFFLINE_PENDING,
  type StorageBreakdown,
} from "@/hooks/storage/offline-storage";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { onAppEvent } from "@/platform/events";
import { Button } from "@/ui/Button";
import { LoadFailed } from "@/ui/LoadFailed";
import { MoreToggleRow } from "@/ui/MoreToggleRow";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { BucketRow } from "./BucketRow";
import { ConfirmPanel } from "./ConfirmPanel";
import { SHOWN_BUCKETS } from "./StorageBar";
import { StorageUsageCard } from "./StorageUsageCard";

/** The storage sizes, measured when the sheet opens and after each clearing, but not in between. */
function useBreakdown() {
  const [breakdown, setBreakdown] = useState<StorageBreakdown | null>(null);
  const [isReading, setIsReading] = useState(true);
  // If measuring fails, the last result stays.
  const read = () =>
    getStorageBreakdown()
      .then(setBreakdown, () => undefined)
      .finally(() => setIsReading(false));
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each opening
  useEffect(() => void read(), []);
  return { breakdown, isReading, readAgain: read };
}

/** The number of unsynced programs. They aren't part of the outbox. */
function useUnsentPrograms(): number {
  const [count, setCount] = useState(0);
  useEffect(() => {
    const read = () => void countUnsentPrograms().then(setCount, () => undefined);
    read();
    return onAppEvent(PROGRAM_PUSH_ENDED_EVENT, read);
  }, []);
  return count;
}

type Question = BucketId | "all";

/** The data that the app keeps for offline use, and how to sync or clear them. */
export function StorageSheetBody() {
  const { t } = useI18n();
  const client = useQueryClient();
  const { count: queued, isFlushing } = useOutboxState();
  const programs = useUnsentPrograms();
  const count = queued + programs;
  const [isPushing, setIsPushing] = useState(false);
  const { breakdown, isReading, readAgain } = useBreakdown();
  const [busy, setBusy] = useState(false);
  const [question, setQuestion] = useState<Question | null>(null);
  const keepsWeek = useSyncExternalStore(subscribeKeepWeekOffline, readKeepWeekOffline);

  const syncNow = async () => {
    if (isBrowserOffline()) return void toast.error(t("app.logSheet.storage.syncOffline"));
    requestOutboxFlush();
    if (programs === 0) return;
    setIsPushing(true);
    await pushPrograms();
    setIsPushing(false);
  };
  const runClear = async (clear: () => Promise<void>, done: TextKey) => {
    setBusy(true);
    try {
      await clear();
      toast.success(t(done));
      setQuestion(null);
      await readAgain();
    } catch (error) {
      const isPending = (error as Error | null)?.message === OFFLINE_PENDING;
      toast.error(t(isPending ? "app.logSheet.storage.clearBlocked" : "app.logSheet.storage.clearFailed"));
    } finally {
      setBusy(false);
    }
  };

  return (
    <View className="gap-16 pb-16">
      <Text tone="secondary" className="text-14">
        {t("app.logSheet.storage.intro")}
      </Text>
      {/* On narrow phones the button stands below: beside it, long words would break. */}
      <View className="flex-row flex-wrap items-center gap-12 rounded-16 border border-border p-16">
        <View className="min-w-160 flex-1">
          <Text className="font-semibold text-15">{t("app.logSheet.storage.syncTitle")}</Text>
          <Text tone="secondary" className="text-13">
            {count > 0
              ? t("app.logSheet.storage.pendingCount", { count })
              : t("app.logSheet.storage.syncUpToDate")}
          </Text>
        </View>
        <Button
          size="small"
          variant="outlined"
          disabled={busy || count === 0}
          loading={(isFlushing || isPushing) && count > 0}
          onPress={syncNow}
        >
          {t("app.logSheet.storage.syncNow")}
        </Button>
      </View>
      {breakdown ? (
        <>
          <StorageUsageCard {...breakdown} />
          <View className="gap-4">
            {SHOWN_BUCKETS.map((bucket) => (
              <BucketRow
                key={bucket.id}
                bucket={bucket}
                // Sent since the sizes were measured.
                bytes={bucket.id === "outbox" && queued === 0 ? 0 : breakdown.buckets[bucket.id]}
                busy={busy}
                isAsking={question === bucket.id}
                onAsk={() => setQuestion(question === bucket.id ? null : bucket.id)}
                onClear={() =>
                  runClear(() => clearStorageBucket(bucket.id, client), "app.logSheet.storage.clearedToast")
                }
              />
            ))}
          </View>
        </>
      ) : isReading ? (
        <Text tone="secondary" className="py-24 text-center text-14">
          {t("loading")}
        </Text>
      ) : (
        <LoadFailed text={t("app.logSheet.storage.sizesFailed")} onRetry={readAgain} />
      )}
      <MoreToggleRow
        label={t("app.logSheet.storage.keepWeek")}
        description={t("app.logSheet.storage.keepWeekSub")}
        pressed={keepsWeek}
        onToggle={() => writeKeepWeekOffline(!keepsWeek)}
      />
      {question === "all" ? (
        <ConfirmPanel
          message={t("app.logSheet.storage.clearAllConfirm")}
          confirmLabel={t("app.logSheet.storage.clearAll")}
          busy={busy}
          className="bg-m-error/10"
          onCancel={() => setQuestion(null)}
          onConfirm={() =>
            runClear(() => clearAllOfflineData(client), "app.logSheet.storage.clearedAllToast")
          }
        />
      ) : (
        <Button
          variant="contained"
          color="error"
          fullWidth
          disabled={busy || isReading}
          onPress={() => setQuestion("all")}
        >
          {t("app.logSheet.storage.clearAll")}
        </Button>
      )}
    </View>
  );
}
