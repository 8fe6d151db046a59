import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { activeWorkoutSessionPayload } from "@/domain/training/active-plan";
import { sessionMinutes } from "@/domain/training/session-muscles";
import { sessionPicture } from "@/domain/training/session-picture";
import { sessionHistoryRows } from "@/domain/training/session-summary";
import { trainingDayDisplayName } from "@/domain/training/training-form";
import { hasBeenFetched } from "@/hooks/query-status";
import { useRecentWorkouts } from "@/hooks/training/recent-workouts";
import { useWorkoutPlansSelection } from "@/hooks/training/workout-plans-selection";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { SessionThumbnail } from "@/ui/SessionThumbnail";
import { Text } from "@/ui/Text";
import { WorkoutPlanDayList } from "./WorkoutPlanDayList";

type StartPayload = NonNullable<ReturnType<typeof activeWorkoutSessionPayload>>;

export interface WorkoutPlansCardProps {
  /** By default today. */
  preferredIso?: DayKey | null;
  /** How many exercises a day lists; null for all. */
  previewCount?: number | null;
  lockToPreferredDay?: boolean;
  onStart?: (routine: StartPayload) => void;
  onOpenTemplates?: (routineId: string | null) => void;
  onQuickCreate?: (start: "quick") => void;
  showStart?: boolean;
  /** Without the list of days. */
  compact?: boolean;
  emptyLabel?: string;
  className?: string;
  hasCoach?: boolean;
  onChatCoach?: () => void;
}

/** The weekly workout that a client follows: one press trains its day. Without one it says how to get one. */
export function WorkoutPlansCard({
  preferredIso,
  previewCount = null,
  lockToPreferredDay = false,
  compact = false,
  className,
  ...props
}: WorkoutPlansCardProps) {
  const selection = useWorkoutPlansSelection({ preferredIso, previewCount, lockToPreferredDay });
  if (!selection.hasPlans)
    // "No plan" only once the routines are loaded.
    return hasBeenFetched(selection.routinesQuery) ? <NoPlanCard className={className} {...props} /> : null;
  return (
    <Card className={cn("gap-16 p-16", className)}>
      <PlanHead selection={selection} compact={compact} {...props} />
      {compact ? null : (
        <WorkoutPlanDayList plan={selection.planSlide} onActiveDayChange={selection.handleActiveDayChange} />
      )}
    </Card>
  );
}

interface PlanHeadProps
  extends Pick<WorkoutPlansCardProps, "onStart" | "showStart" | "compact" | "hasCoach"> {
  selection: ReturnType<typeof useWorkoutPlansSelection>;
}

function PlanHead({ selection, compact, hasCoach, showStart = true, onStart }: PlanHeadProps) {
  const { t, locale } = useI18n();
  const { activeRoutine, activeDay } = selection;
  const [last] = sessionHistoryRows(useRecentWorkouts(1).logs, { limit: 1 });
  const rows = activeDay?.exercises ?? [];
  const isStartable = showStart && onStart !== undefined && rows.length > 0;
  const start = () => {
    const payload = activeWorkoutSessionPayload(activeRoutine, activeDay?.dayOfWeek);
    if (payload) onStart?.(payload);
  };
  const count = compact
    ? t("app.day.sessionMeta", { count: rows.length, minutes: sessionMinutes(null, rows.length) ?? 20 })
    : t("app.day.exerciseCount", { count: rows.length });
  const lastName =
    last && (tField(last.name, locale) || (last.date && dateFormatFor(locale, {}).format(last.date)));
  return (
    <Pressable
      disabled={!isStartable}
      onPress={start}
      className={cn("flex-row items-center gap-12", !isStartable && "opacity-80")}
    >
      <SessionThumbnail {...sessionPicture(rows)} size={48} />
      <View className="min-w-0 flex-1">
        <Text tone="secondary" className="text-12">
          {t(hasCoach ? "app.day.sessionAssignedByCoach" : "app.day.todaysSession")}
        </Text>
        <Text numberOfLines={1} className="font-bold text-16">
          {tField(activeRoutine?.name, locale) || t("app.workout.defaultName")}
        </Text>
        {activeDay ? (
          <Text tone="secondary" numberOfLines={1} className="text-13">
            {`${trainingDayDisplayName(activeDay.dayOfWeek, activeRoutine?.sessionNames, t)} · ${count}`}
          </Text>
        ) : null}
        {last ? (
          <Text tone="secondary" numberOfLines={1} className="text-13">
            {t("app.workout.lastSession", { date: lastName || "" })}
          </Text>
        ) : null}
      </View>
      {isStartable ? <Icon n="ph-play" s={22} className="text-brand-text" /> : null}
    </Pressable>
  );
}

function NoPlanCard({
  emptyLabel,
  className,
  hasCoach = false,
  onChatCoach,
  onQuickCreate,
  onOpenTemplates,
}: WorkoutPlansCardProps) {
  const { t } = useI18n();
  const button = (iconName: IconName, label: string, onPress: () => void) => (
    <Button variant="contained" size="large" fullWidth startIcon={iconName} onPress={onPress}>
      {label}
    </Button>
  );
  const waysToOwnPlan = () => {
    if (onQuickCreate)
      return button("ph-plus", t("app.library.quick.newWorkout"), () => onQuickCreate("quick"));
    return (
      onOpenTemplates && button("ph-plus", t("app.fitness.createOrGenerate"), () => onOpenTemplates(null))
    );
  };
  return (
    <Card className={cn("gap-12 p-16", className)}>
      <View className="gap-4">
        <Text variant="h6" accessibilityRole="header">
          {emptyLabel || t(hasCoach ? "app.day.noWorkoutPlan" : "app.fitness.noPlanYet")}
        </Text>
        <Text variant="body-sm" tone="secondary">
          {t(hasCoach ? "app.day.noWorkoutPlanCoachHint" : "app.fitness.createOrGenerateHint")}
        </Text>
      </View>
      {hasCoach
        ? onChatCoach && button("ph-message-square", t("app.day.messageCoach"), onChatCoach)
        : waysToOwnPlan()}
    </Card>
  );
}
