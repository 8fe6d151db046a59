import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { dayNumber } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { localizedName } from "@/domain/replies";
import { sessionTotals } from "@/domain/training/set-maths";
import { workoutMoment } from "@/domain/training/workout-day";
import { useClientUserScope } from "@/hooks/core/user-scope";
import { type ForgottenWorkout, findForgottenWorkout } from "@/hooks/training/forgotten-workout";
import { useI18n } from "@/i18n/provider";
import { onAppEvent } from "@/platform/events";
import { type DayKey, dayKeyOf, today } from "@/platform/today";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { useIsCovered, useOnceUncovered } from "@/ui/sheet/SheetHost";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { useRetainedValue } from "@/ui/use-retained-value";
import { useFinishWorkout } from "./use-finish-workout";

/**
 * Asks about an unfinished workout of an earlier day: about one at most each time the app is opened or somebody signs
 * in, and about each once a day.
 */
export function ForgottenWorkoutQuestion() {
  const client = useQueryClient();
  const { userId } = useClientUserScope();
  const isCovered = useIsCovered();
  const [asked, setAsked] = useState<ForgottenWorkout | null>(null);
  const { shown, opening } = useRetainedValue(asked);
  /** The day on which each was asked about last. */
  const askedOn = useRef(new Map<string, DayKey>());
  // "owed" as long as something covers the tabs, such as a workout that was left open overnight.
  const question = useRef<"none" | "owed" | "asked">("none");

  const askIfDue = useEffectEvent(async () => {
    if (!userId || question.current !== "owed" || isCovered()) return;
    question.current = "asked";
    const found = await findForgottenWorkout(client, userId, (key) => askedOn.current.get(key) !== today());
    if (isCovered()) question.current = "owed";
    else if (found) setAsked(found);
    else question.current = "none";
  });
  useOnceUncovered(() => void askIfDue());
  const startVisit = useEffectEvent(() => {
    // Browsers report one return twice.
    if (question.current === "asked") return;
    question.current = "owed";
    void askIfDue();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: signing in starts a visit as well
  useEffect(() => {
    startVisit();
    return onAppEvent("focus", startVisit);
  }, [userId]);

  const close = () => {
    if (asked) askedOn.current.set(asked.key, today());
    question.current = "none";
    setAsked(null);
  };
  return shown && <Question key={opening} open={asked !== null} workout={shown} onClose={close} />;
}

interface QuestionProps {
  open: boolean;
  workout: ForgottenWorkout;
  onClose: () => void;
}

function Question({ open, workout, onClose }: QuestionProps) {
  const { t, locale } = useI18n();
  const touches = usePointerEventsOnceSeen();
  const { clientId, routine, trained, draft } = workout;
  const title = localizedName(routine.name, locale) || t("app.workout.defaultName");
  const store = useFinishWorkout({ clientId, routine, title, draft });
  const { loggedSets, plannedSets } = sessionTotals(trained.exercises);
  const moment = workoutMoment(trained.startedAt, trained.lastTickAt);
  return (
    <ConfirmDialog
      open={open}
      title={t("app.workoutSession.forgotten.title", { day: dayName(moment, locale) })}
      body={title}
      details={t("app.workoutSession.setsDone", { done: loggedSets, total: plannedSets })}
      cancelLabel={t("mobile.unsaved.discard")}
      confirmLabel={t("common.save")}
      touches={touches}
      onConfirm={() => {
        onClose();
        void store(trained);
      }}
      onCancel={() => {
        onClose();
        void draft.finish();
      }}
      onDismiss={onClose}
    />
  );
}

/** "Thursday", or "12 March" from a week on, when the weekday alone would be ambiguous. */
function dayName(moment: Date, locale: string): string {
  const isThisWeek = dayNumber(today()) - dayNumber(dayKeyOf(moment)) < 7;
  return dateFormatFor(locale, isThisWeek ? { weekday: "long" } : { day: "numeric", month: "long" }).format(
    moment,
  );
}
