import { bodyPartLabelKey } from "@/domain/training/exercise-taxonomy";
import type { TrainingPosterState } from "@/domain/training/training-poster";
import { useOnlineStatus } from "@/hooks/online-status";
import { useI18n } from "@/i18n/provider";
import { type Translate, translate } from "@/i18n/translate";
import { PosterCard } from "@/ui/poster/PosterCard";
import { PosterMetaRow } from "@/ui/poster/PosterMetaRow";
import { POSTER_MUTED } from "@/ui/poster/palette";
import { PosterButton, PosterSecondaryLink } from "@/ui/poster/poster-buttons";
import { Text } from "@/ui/Text";
import { OfflineBadge } from "./OfflineBadge";

interface PosterActions {
  onStartWorkout: () => void;
  onSwitchProgram: () => void;
  onLogActivity: () => void;
  onViewSummary: () => void;
  onTrainAgain: () => void;
  onBuildWorkout: () => void;
  onAskCoach: () => void;
}

interface NextWorkoutPosterProps extends PosterActions {
  poster: TrainingPosterState;
  hasCoach: boolean;
  /** The workout is being fetched, to start it. */
  isStarting?: boolean;
  /** The card continues below the poster. */
  hasFlatBottom?: boolean;
}

const MOST_MUSCLES = 2;

/** The muscles that a workout trains most, else its name. */
function subjectOf(poster: TrainingPosterState, t: Translate, joiner: string): string {
  if (!("muscleGroups" in poster)) return "";
  const names = poster.muscleGroups.slice(0, MOST_MUSCLES).map((group) => t(bodyPartLabelKey(group)));
  return names.join(joiner) || poster.fallbackTitle;
}

/** The large and the small heading, and what a screen reader says for both. */
function headingsOf(poster: TrainingPosterState, t: Translate) {
  const joined = (parts: readonly string[], by: string) => parts.filter(Boolean).join(by);
  if (poster.kind === "noPlan") {
    const title = t("app.train.poster.noPlanTitle");
    return { title, eyebrow: "", spoken: title };
  }
  const day = t("app.train.poster.dayLabel", { day: poster.dayNumber });
  if (poster.kind === "rest") {
    const title = t("app.train.poster.restTitle");
    const eyebrow = joined([day, t("app.train.poster.recoveryLabel")], " · ");
    return { title, eyebrow, spoken: joined([eyebrow, title], ", ") };
  }
  const title = subjectOf(poster, t, t("app.train.poster.titleJoiner"));
  if (poster.kind === "done") {
    const eyebrow = joined([t("app.train.poster.doneLabel"), day], " · ");
    return { title, eyebrow, spoken: joined([eyebrow, title], ", ") };
  }
  const { minutes, exerciseCount } = poster;
  // Most days of a program are named by their number, many in English whatever the app's language. Such a name is left
  // out.
  const inEnglish = translate("en", "app.train.poster.dayLabel", { day: poster.dayNumber });
  const sessionName = [day, inEnglish].includes(poster.sessionName) ? "" : poster.sessionName;
  return {
    title,
    eyebrow: joined([day, sessionName], " · "),
    spoken: joined(
      [
        day,
        sessionName,
        subjectOf(poster, t, t("app.train.poster.spokenJoiner")),
        minutes ? t("app.train.poster.minutesSpoken", { count: minutes }) : "",
        t("app.day.exerciseCount", { count: exerciseCount }),
      ],
      ", ",
    ),
  };
}

/** What today holds: a workout, one that is done, a rest, or a plan to be made. */
export function NextWorkoutPoster({
  poster,
  hasCoach,
  hasFlatBottom = false,
  ...actions
}: NextWorkoutPosterProps) {
  const { t } = useI18n();
  const isOnline = useOnlineStatus();
  const { title, eyebrow, spoken } = headingsOf(poster, t);
  return (
    <PosterCard
      bigNumber={poster.kind === "noPlan" ? null : poster.dayNumber}
      numberTone={poster.kind === "done" ? "brand" : "default"}
      badge={isOnline ? null : <OfflineBadge />}
      eyebrow={eyebrow}
      title={title}
      accessibilityLabel={spoken}
      contentKey={poster.kind}
      actionsGap={poster.kind === "done" ? 10 : undefined}
      hasFlatBottom={hasFlatBottom}
      actions={<PosterButtons poster={poster} hasCoach={hasCoach} {...actions} />}
    >
      {poster.kind === "workout" ? <WorkoutFigures poster={poster} /> : null}
      {poster.kind === "rest" ? (
        <Text variant="caption" tone="inherit" className="mt-4" style={{ color: POSTER_MUTED }}>
          {t("app.train.poster.restSuggestion")}
        </Text>
      ) : null}
    </PosterCard>
  );
}

function WorkoutFigures({ poster }: { poster: Extract<TrainingPosterState, { kind: "workout" }> }) {
  const { t } = useI18n();
  const { minutes, exerciseCount, setCount } = poster;
  const items = [
    ...(minutes ? [{ value: minutes, label: t("app.train.poster.minutesShort") }] : []),
    { value: exerciseCount, label: t("app.train.poster.exercisesLabel", { count: exerciseCount }) },
    ...(setCount > 0
      ? [{ value: setCount, label: t("app.train.poster.setsLabel", { count: setCount }) }]
      : []),
  ];
  return <PosterMetaRow items={items} />;
}

function PosterButtons({
  poster,
  hasCoach,
  isStarting,
  ...on
}: Omit<NextWorkoutPosterProps, "hasFlatBottom">) {
  const { t } = useI18n();
  const continueButton = (
    <PosterButton
      appearance="brand"
      isOneOfTwo={poster.kind === "done"}
      iconName="ph-play"
      loading={isStarting}
      label={t("app.library.routine.status.continue")}
      onPress={on.onStartWorkout}
    />
  );
  switch (poster.kind) {
    case "workout":
      return (
        <>
          {poster.isInProgress ? (
            continueButton
          ) : (
            <PosterButton
              appearance="brand"
              iconName="ph-play"
              loading={isStarting}
              label={t("app.train.letsGetMoving")}
              onPress={on.onStartWorkout}
            />
          )}
          <PosterSecondaryLink
            label={t(hasCoach ? "app.train.poster.viewPlan" : "app.train.poster.editPlan")}
            onPress={on.onSwitchProgram}
          />
        </>
      );
    case "done":
      return (
        <>
          <PosterButton
            appearance="outline"
            isOneOfTwo
            label={t("app.train.poster.viewSummary")}
            onPress={on.onViewSummary}
          />
          {poster.isInProgress ? (
            continueButton
          ) : (
            <PosterButton
              appearance="brand"
              isOneOfTwo
              iconName="ph-arrow-clockwise"
              label={t("app.train.poster.trainAgain")}
              onPress={on.onTrainAgain}
            />
          )}
        </>
      );
    case "rest":
      return (
        <PosterButton
          appearance="dark"
          label={t("app.train.poster.logActivity")}
          onPress={on.onLogActivity}
        />
      );
    case "noPlan":
      return (
        <>
          <PosterButton
            appearance="brand"
            label={t("app.train.poster.buildWorkout")}
            onPress={on.onBuildWorkout}
          />
          {hasCoach ? (
            <PosterSecondaryLink label={t("app.train.poster.askCoach")} onPress={on.onAskCoach} />
          ) : null}
        </>
      );
  }
}
