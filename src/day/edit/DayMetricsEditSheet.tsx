import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import {
  type DayMetricId,
  type DayMetricPreferences,
  isDayMetricAllowedForGender,
} from "@/domain/day/day-metrics";
import { useSaveDayMetricPreferences } from "@/hooks/day/day-metric-preferences";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { MetricRow } from "./MetricRow";
import { isMovable, type MetricChange, moved, withMetric } from "./metric-draft";

interface DayMetricsEditSheetProps {
  open: boolean;
  onClose: () => void;
  /** Null until loaded. */
  preferences: DayMetricPreferences | null;
  isReading: boolean;
  onReadAgain: () => unknown;
  hasCoach?: boolean;
  gender?: string | null;
  /** Always shown, at fixed positions. */
  pinnedMetricIds?: readonly DayMetricId[];
}

/** Which metrics the day shows, in which order, and which of them the coach may see. */
export function DayMetricsEditSheet({ open, ...form }: DayMetricsEditSheetProps) {
  const { t } = useI18n();
  const { opening } = useRetainedValue(open);
  const saving = useSaveDayMetricPreferences({
    onSuccess: () => toast.success(t("app.dayMetrics.edit.saved")),
    onError: (error) => toast.error(failureText(error, t("app.dayMetrics.edit.saveError"))),
  });
  // Locked while saving: reopened before the response, it would show the previous choice, and the next save would
  // restore that.
  return (
    <Sheet open={open} onClose={form.onClose} locked={saving.isPending} tall>
      <MetricsForm key={opening} {...form} saving={saving} />
    </Sheet>
  );
}

interface MetricsFormProps extends Omit<DayMetricsEditSheetProps, "open"> {
  saving: ReturnType<typeof useSaveDayMetricPreferences>;
}

function MetricsForm({
  onClose,
  preferences,
  isReading,
  onReadAgain,
  hasCoach = false,
  gender = null,
  pinnedMetricIds: pinned = [],
  saving: { mutate, isPending },
}: MetricsFormProps) {
  const { t } = useI18n();
  // Null until the first change, so that newly loaded preferences are shown, but never replace a choice.
  const [draft, setDraft] = useState<DayMetricPreferences | null>(null);
  const shown = draft ?? preferences;
  if (!shown)
    return (
      <>
        <SheetHead title={t("app.dayMetrics.edit.title")} onClose={onClose} />
        {isReading ? (
          <Skeleton height={320} />
        ) : (
          <LoadFailed text={t("app.dayMetrics.edit.loadError")} onRetry={onReadAgain} />
        )}
      </>
    );

  const change = (next: MetricChange) => setDraft((before) => next(before ?? shown));
  // After a failure the draft stays: with the previous choice in its place, a retry would save that and report success.
  const save = () => mutate(shown, { onSuccess: onClose });

  const listed = shown.order.filter((id) => isDayMetricAllowedForGender(id, gender));
  const movable = listed.filter((id) => !pinned.includes(id));
  const rows = (ids: readonly DayMetricId[]) =>
    ids.map((id, index) => (
      <MetricRow
        key={id}
        metricId={id}
        isPinned={!isMovable(id, { pinned, gender })}
        isFirst={index === 0}
        isLast={index === ids.length - 1}
        isVisible={shown.visible.includes(id)}
        isShared={shown.sharedWithCoach.includes(id)}
        hasCoach={hasCoach}
        hasBorder={index < ids.length - 1}
        onToggleVisible={(isIn) => change((all) => ({ ...all, visible: withMetric(all.visible, id, isIn) }))}
        onToggleShared={(isIn) =>
          change((all) => ({ ...all, sharedWithCoach: withMetric(all.sharedWithCoach, id, isIn) }))
        }
        onMove={(step) =>
          change((all) => ({ ...all, order: moved(all.order, id, step, { pinned, gender }) }))
        }
      />
    ));

  return (
    <>
      <SheetHead
        title={t("app.dayMetrics.edit.title")}
        onClose={onClose}
        isUnsaved={draft !== null && !isPending}
      />
      <Text tone="secondary" className="pb-12 text-14">
        {t(hasCoach ? "app.dayMetrics.edit.introCoach" : "app.dayMetrics.edit.intro")}
      </Text>
      {hasCoach ? (
        <View className="mb-12 border-border border-b">
          {rows(listed.filter((id) => pinned.includes(id)))}
        </View>
      ) : null}
      {rows(movable)}
      <SheetFooter>
        <Button variant="contained" size="large" fullWidth disabled={isPending} onPress={save}>
          {t(isPending ? "loading" : "app.dialog.common.save")}
        </Button>
      </SheetFooter>
    </>
  );
}
