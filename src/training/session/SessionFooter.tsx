import { View } from "react-native";
import { formatDuration, formatKilograms } from "@/domain/training/workout-format";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { HeaderStat } from "./HeaderStat";
import { useSecondsSince } from "./use-seconds-since";

interface SessionFooterProps {
  /** Null until the workout is there. */
  startedAt: number | null;
  volumeKg: number;
  loggedSets: number;
  plannedSets: number;
  isSaving: boolean;
  /** Missing at the last exercise. */
  onNext?: () => void;
  onFinish: () => void;
}

// "Finish workout" replaces "Next exercise". Somebody who pages through the exercises may tap there twice more, half a
// second apart.
const FINISH_ENABLED_AFTER_MS = 1200;

/** The workout's totals, and the button to the next exercise or to the end. */
export function SessionFooter({
  startedAt,
  volumeKg,
  loggedSets,
  plannedSets,
  isSaving,
  onNext,
  onFinish,
}: SessionFooterProps) {
  const { t } = useI18n();
  return (
    // Ignores taps that come too early: while the workout loads, "Finish workout" is in the place of "Next exercise".
    <View className="gap-12 pt-8" pointerEvents={usePointerEventsOnceSeen("")}>
      <View className="flex-row gap-8 rounded-16 bg-m-paper px-8 py-10">
        {startedAt === null ? (
          <HeaderStat label={t("app.workoutSession.duration")} value={formatDuration(0)} />
        ) : (
          <Clock startedAt={startedAt} />
        )}
        <HeaderStat
          label={t("app.workoutSession.volume")}
          value={formatKilograms(volumeKg)}
          unit={t("plans.editor.kgUnit")}
        />
        <HeaderStat label={t("app.workoutSession.setsStat")} value={`${loggedSets} / ${plannedSets}`} />
      </View>
      {onNext ? (
        <Button
          countsEachTap
          variant="contained"
          size="large"
          fullWidth
          className="rounded-full"
          endIcon={<Icon n="ph-arrow-right" s={20} mirrorInRtl />}
          onPress={onNext}
        >
          {t("app.workoutSession.nextExercise")}
        </Button>
      ) : (
        <FinishButton isSaving={isSaving} onFinish={onFinish} />
      )}
    </View>
  );
}

function Clock({ startedAt }: { startedAt: number }) {
  const { t } = useI18n();
  const seconds = useSecondsSince(startedAt);
  return <HeaderStat label={t("app.workoutSession.duration")} value={formatDuration(seconds)} />;
}

function FinishButton({ isSaving, onFinish }: Pick<SessionFooterProps, "isSaving" | "onFinish">) {
  const { t } = useI18n();
  return (
    <View pointerEvents={usePointerEventsOnceSeen("", FINISH_ENABLED_AFTER_MS)}>
      <Button
        isIrreversible
        variant="contained"
        size="large"
        fullWidth
        className="rounded-full"
        startIcon={!isSaving && "ph-check"}
        disabled={isSaving}
        onPress={onFinish}
      >
        {t(isSaving ? "app.workoutSession.saving" : "app.workoutSession.finish")}
      </Button>
    </View>
  );
}
