import { View } from "react-native";
import {
  type HistorySession,
  type HistorySet,
  MEDAL_BRONZE,
  MEDAL_GOLD,
  MEDAL_SILVER,
  type MedalMetric,
  type MedalsBySetKey,
  type SetMedal,
} from "@/domain/training/exercise-statistics";
import { displayWeight, longDateTime, setSummary, workoutInitials } from "@/domain/training/history-format";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";

const MEDAL_COLORS: Record<number, string> = {
  [MEDAL_GOLD]: "#E7B416",
  [MEDAL_SILVER]: "#9AA3AD",
  [MEDAL_BRONZE]: "#C3743E",
};

const MEDAL_NAMES: Record<MedalMetric, TextKey> = {
  oneRepMax: "mobile.exerciseDetail.medalOneRepMax",
  weightKg: "mobile.exerciseDetail.medalWeight",
  volumeKg: "mobile.exerciseDetail.medalVolume",
  reps: "mobile.exerciseDetail.medalReps",
};

const NO_MEDALS: readonly SetMedal[] = [];

// The three columns, the same in the titles and in every row.
const NUMBER = "w-52";
const SUMMARY = "min-w-0 flex-1";
const ONE_REP_MAX = "w-52 items-end";

interface SetRowProps {
  set: HistorySet;
  medals: readonly SetMedal[];
  isShaded: boolean;
  isImperial: boolean;
}

function SetRow({ set, medals, isShaded, isImperial }: SetRowProps) {
  const { t } = useI18n();
  const hasGold = medals.some(({ rank }) => rank === MEDAL_GOLD);
  return (
    <View className={cn("flex-row items-center gap-8 px-12 py-10", isShaded && "bg-surface-2")}>
      <Num className={cn("font-bold text-14", NUMBER)}>{set.number}</Num>
      <View className={cn("gap-4", SUMMARY)}>
        <Text className="font-medium text-14">
          {setSummary(set, isImperial, t("mobile.exerciseDetail.medalReps"))}
        </Text>
        {medals.length > 0 ? (
          <View className="flex-row flex-wrap gap-x-10 gap-y-2">
            {medals.map(({ metric, rank }) => (
              <View key={metric} className="flex-row items-center gap-4">
                <Icon n="ph-trophy" s={14} color={MEDAL_COLORS[rank]} />
                <Text variant="caption" tone="secondary">
                  {t(MEDAL_NAMES[metric])}
                </Text>
              </View>
            ))}
          </View>
        ) : null}
      </View>
      <View className={ONE_REP_MAX}>
        <Num className={cn("text-14", hasGold ? "font-bold" : "font-medium")}>
          {set.oneRepMax ? displayWeight(set.oneRepMax, isImperial) : "–"}
        </Num>
      </View>
    </View>
  );
}

interface SessionBlockProps {
  session: HistorySession;
  medalsBySetKey: MedalsBySetKey;
  isImperial: boolean;
}

/** One workout with all that was done of the exercise. */
export function SessionBlock({ session, medalsBySetKey, isImperial }: SessionBlockProps) {
  const { t, locale } = useI18n();
  const name = session.workoutName || t("mobile.exerciseDetail.workoutFallback");
  const title = "font-medium text-11 text-ink-2 uppercase";
  return (
    <View className="gap-10 border-border border-b pb-16">
      <View className="flex-row items-center gap-12">
        <View className="size-44 items-center justify-center rounded-12 bg-brand-tint">
          <Text tone="brand" className="font-bold text-15">
            {workoutInitials(name)}
          </Text>
        </View>
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-bold text-15">
            {name}
          </Text>
          <Text variant="body-sm" tone="secondary" numberOfLines={1}>
            {longDateTime(session.date, locale)}
          </Text>
        </View>
      </View>
      <View className="flex-row gap-8 px-12">
        <Text tone="inherit" className={cn(title, NUMBER)}>
          {t("mobile.exerciseDetail.set")}
        </Text>
        <Text tone="inherit" className={cn(title, SUMMARY)}>
          {t("mobile.exerciseDetail.weightAndReps")}
        </Text>
        <View className={ONE_REP_MAX}>
          <Text tone="inherit" className={title}>
            1RM
          </Text>
        </View>
      </View>
      <View className="overflow-hidden rounded-12 border border-border bg-surface">
        {session.sets.map((set, index) => (
          <SetRow
            key={set.key}
            set={set}
            medals={medalsBySetKey.get(set.key) ?? NO_MEDALS}
            isShaded={index % 2 === 1}
            isImperial={isImperial}
          />
        ))}
      </View>
    </View>
  );
}
