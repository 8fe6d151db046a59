import { useState } from "react";
import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { WorkoutLog } from "@/domain/training/records";
import { trainedExercisesOf } from "@/domain/training/session-muscles";
import {
  buildSessionSummary,
  sessionHistoryRows,
  type WorkoutSummaryStats,
} from "@/domain/training/session-summary";
import { logWorkoutDate } from "@/domain/training/set-maths";
import { useRecentWorkouts } from "@/hooks/training/recent-workouts";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { SessionSummaryExercises } from "./summary/SessionSummaryExercises";
import { SessionSummaryHistory } from "./summary/SessionSummaryHistory";
import { SessionSummaryMetrics } from "./summary/SessionSummaryMetrics";
import { WorkoutMuscleMap } from "./summary/WorkoutMuscleMap";

export interface WorkoutSummarySheetProps {
  open: boolean;
  onClose: () => void;
  stats?: WorkoutSummaryStats | null;
  logId?: string | null;
  /** From 1 to 10. */
  rating?: number | null;
  /** The log is queued until there is a connection. */
  offline?: boolean;
}

const FIELDS = ["stats", "logId", "rating", "offline"] as const;
const WORKOUTS = 10;
const WORKOUTS_SHOWN = 4;
const MOMENT = { dateStyle: "medium", timeStyle: "short" } as const;

/** A finished workout: what was trained, in figures and exercise by exercise. */
export function WorkoutSummarySheet({ open, onClose, ...summary }: WorkoutSummarySheetProps) {
  const { t } = useI18n();
  // While the sheet closes, its props may be cleared already.
  const [shown, setShown] = useState(summary);
  if (open && FIELDS.some((field) => summary[field] !== shown[field])) setShown(summary);
  return (
    <Sheet tall open={open} onClose={onClose}>
      <SheetHead onClose={onClose} />
      <Summary {...shown} />
      <SheetFooter>
        <Button variant="contained" size="large" fullWidth className="rounded-full" onPress={onClose}>
          {t("app.workout.summary.done")}
        </Button>
      </SheetFooter>
    </Sheet>
  );
}

function Summary({
  stats = null,
  logId = null,
  rating = null,
  offline = false,
}: Omit<WorkoutSummarySheetProps, "open" | "onClose">) {
  const { t, locale, isRtl } = useI18n();
  const { logs } = useRecentWorkouts(WORKOUTS);
  const { exercises, ...metrics } = buildSessionSummary(stats);
  const moment = parseTimestamp(stats?.workoutDate);
  // A queued workout gets another id on the server, but keeps its date.
  const isThisOne = (log: WorkoutLog) =>
    (logId !== null && log.id === logId) ||
    (moment !== null && logWorkoutDate(log)?.getTime() === moment.getTime());
  const others = sessionHistoryRows(
    logs.filter((log) => !isThisOne(log)),
    { limit: WORKOUTS_SHOWN },
  );
  return (
    <View className="gap-20 pb-12">
      <View className="gap-4">
        <Text
          tone="brand"
          className="font-semibold text-13 uppercase"
          style={{ letterSpacing: isRtl ? 0 : 0.8 }}
        >
          {t("app.workout.summary.sessionComplete")}
        </Text>
        <Text numberOfLines={1} accessibilityRole="header" className="font-extrabold text-26">
          {stats?.title || t("app.workout.defaultName")}
        </Text>
        <Text tone="secondary" className="text-14">
          {moment ? dateFormatFor(locale, MOMENT).format(moment) : t("app.workout.summary.today")}
        </Text>
        {offline ? (
          <View className="mt-4 self-start rounded-full bg-m-action px-10 py-4">
            <Text className="font-medium text-12">{t("app.workout.summary.queued")}</Text>
          </View>
        ) : null}
      </View>
      <WorkoutMuscleMap exercises={trainedExercisesOf(stats?.exercises)} height={200} />
      <SessionSummaryMetrics {...metrics} />
      {rating ? (
        <Text className="text-center font-medium text-15">
          {t("app.workout.summary.ratingLine", { rating })}
        </Text>
      ) : null}
      <SessionSummaryExercises exercises={exercises} />
      <SessionSummaryHistory rows={others} />
    </View>
  );
}
