import { useState } from "react";
import { View } from "react-native";
import { type HistorySession, setMedals } from "@/domain/training/exercise-statistics";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { HistoryEmptyState } from "./HistoryEmptyState";
import { SessionBlock } from "./SessionBlock";

/** Sessions are large: a few of them fill the screen. */
const SESSIONS_AT_ONCE = 6;

interface ExerciseHistoryTabProps {
  /** Newest first. */
  sessions: readonly HistorySession[];
  isImperial: boolean;
}

/** Every workout with the exercise. */
export function ExerciseHistoryTab({ sessions, isImperial }: ExerciseHistoryTabProps) {
  const { t } = useI18n();
  const [isNewestFirst, setIsNewestFirst] = useState(true);
  // Over all sessions, in either order.
  const medals = setMedals(sessions);
  const listed = isNewestFirst ? sessions : sessions.toReversed();
  const count = useIncrementalRowCount(listed.length, isNewestFirst ? "newest" : "oldest", SESSIONS_AT_ONCE);
  if (sessions.length === 0) return <HistoryEmptyState />;
  return (
    <View className="gap-16">
      <Pressable
        pressScale="button"
        onPress={() => setIsNewestFirst(!isNewestFirst)}
        className="min-h-44 flex-row items-center gap-6 self-start rounded-full bg-surface-2 px-16"
      >
        <Icon n="ph-caret-up-down" s={18} />
        <Text className="font-medium text-14">
          {t(isNewestFirst ? "mobile.exerciseDetail.sortNewest" : "mobile.exerciseDetail.sortOldest")}
        </Text>
      </Pressable>
      {listed.slice(0, count).map((session) => (
        <SessionBlock key={session.id} session={session} medalsBySetKey={medals} isImperial={isImperial} />
      ))}
    </View>
  );
}
