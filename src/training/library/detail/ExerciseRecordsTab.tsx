import { View } from "react-native";
import {
  type HistorySession,
  type PersonalRecord,
  personalRecords,
} from "@/domain/training/exercise-statistics";
import { displayWeight, shortDate, weightUnitLabel } from "@/domain/training/history-format";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";
import { HistoryEmptyState } from "./HistoryEmptyState";

interface RecordTileProps {
  iconName: IconName;
  label: string;
  value: string;
  unit: string | null;
  date: Date | null;
}

function RecordTile({ iconName, label, value, unit, date }: RecordTileProps) {
  const { locale } = useI18n();
  return (
    <Card className="min-w-0 flex-1 gap-6 p-14">
      <View className="size-32 items-center justify-center rounded-full bg-brand-tint">
        <Icon n={iconName} s={18} className="text-brand-text" />
      </View>
      <Text variant="label" tone="secondary" numberOfLines={2}>
        {label}
      </Text>
      <View className="mt-auto flex-row items-baseline gap-4">
        <Num numberOfLines={1} adjustsFontSizeToFit className="shrink font-bold text-22">
          {value}
        </Num>
        {unit ? (
          <Num tone="secondary" className="font-medium text-13">
            {unit}
          </Num>
        ) : null}
      </View>
      {/* Keeps its height without a date, so that neighbouring tiles line up. */}
      <Text variant="caption" tone="secondary" className="min-h-16">
        {date ? shortDate(date, locale) : null}
      </Text>
    </Card>
  );
}

interface ExerciseRecordsTabProps {
  /** Newest first. */
  sessions: readonly HistorySession[];
  isImperial: boolean;
}

/** The best that somebody has reached in the exercise. */
export function ExerciseRecordsTab({ sessions, isImperial }: ExerciseRecordsTabProps) {
  const { t } = useI18n();
  const records = personalRecords(sessions);
  if (sessions.length === 0) return <HistoryEmptyState />;

  const weight = (record: PersonalRecord | null) => ({
    value: record ? displayWeight(record.value, isImperial) : "–",
    unit: weightUnitLabel(isImperial),
    date: record?.date ?? null,
  });
  return (
    <View className="gap-12">
      <View className="flex-row gap-12">
        <RecordTile
          iconName="ph-crown-simple"
          label={t("mobile.exerciseDetail.recordOneRepMax")}
          {...weight(records.oneRepMax)}
        />
        <RecordTile
          iconName="ph-barbell"
          label={t("mobile.exerciseDetail.recordWeight")}
          {...weight(records.weightKg)}
        />
      </View>
      <View className="flex-row gap-12">
        <RecordTile
          iconName="ph-chart-bar"
          label={t("mobile.exerciseDetail.recordSetVolume")}
          {...weight(records.volumeKg)}
        />
        <RecordTile
          iconName="ph-lightning"
          label={t("mobile.exerciseDetail.recordReps")}
          value={records.reps ? String(records.reps.value) : "–"}
          unit={null}
          date={records.reps?.date ?? null}
        />
      </View>
      <View className="flex-row gap-12">
        <RecordTile
          iconName="ph-fire"
          label={t("mobile.exerciseDetail.recordSessionVolume")}
          {...weight(records.sessionVolumeKg)}
        />
        <RecordTile
          iconName="ph-calendar-check"
          label={t("mobile.exerciseDetail.recordSessions")}
          value={String(records.sessionCount)}
          unit={null}
          date={null}
        />
      </View>
    </View>
  );
}
