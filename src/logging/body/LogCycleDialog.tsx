import { View } from "react-native";
import { useUpsertDailyLog } from "@/hooks/day/daily-logs";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ToggleGroup } from "@/ui/forms/ToggleGroup";
import { LoadFailed } from "@/ui/LoadFailed";
import { lockedWhile } from "@/ui/locked-while";
import { Switch } from "@/ui/Switch";
import { Text } from "@/ui/Text";
import { BodyDialogHead } from "./BodyDialogHead";
import { FLOWS, useCycleForm } from "./use-cycle-form";
import { useSaveNotices } from "./use-save-notices";

/** Whether today belongs to a period, and how strong it is. */
export function LogCycleDialog({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  const form = useCycleForm();
  const upsert = useUpsertDailyLog(useSaveNotices("cycle"));
  const periodToday = t("app.dialog.cycle.periodToday");

  return (
    <View {...lockedWhile(upsert.isPending)} className="gap-16">
      <BodyDialogHead icon="ph-drop-cycle" title={t("app.dialog.cycle.title")} />
      {form.hasFailed ? (
        <LoadFailed text={t("app.logSheet.feel.loadFailed")} onRetry={form.readAgain} className="py-0" />
      ) : null}
      <View className="min-h-44 flex-row items-center justify-between gap-12">
        <Text className="flex-1 text-16">{periodToday}</Text>
        <Switch checked={form.period} onChange={form.choosePeriod} accessibilityLabel={periodToday} />
      </View>
      {form.period ? (
        <View className="gap-8">
          <Text variant="caption" tone="secondary">
            {t("app.dialog.cycle.flowLabel")}
          </Text>
          <ToggleGroup
            options={FLOWS.map((flow) => ({ value: flow, label: t(`app.dayMetrics.cycleFlow.${flow}`) }))}
            value={form.flow}
            onChange={form.chooseFlow}
          />
        </View>
      ) : null}
      <Text tone="secondary" className="text-13">
        {t("app.dialog.cycle.privacy")}
      </Text>
      <View className="gap-10">
        <Button
          variant="contained"
          size="large"
          fullWidth
          loading={upsert.isPending || form.isReading}
          disabled={!form.canSave}
          onPress={() => upsert.mutate(form.update(), { onSuccess: onClose })}
        >
          {t("app.dialog.common.save")}
        </Button>
        <Button color="inherit" fullWidth disabled={upsert.isPending} onPress={onClose}>
          {t("app.dialog.common.cancel")}
        </Button>
      </View>
    </View>
  );
}
