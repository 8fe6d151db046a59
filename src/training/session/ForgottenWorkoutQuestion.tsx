import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { dayNumber } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { localizedName } from "@/domain/replies";
import { sessionTotals } from "@/domain/training/set-maths";
import { useClientUserScope } from "@/hooks/core/user-scope";
import { type ForgottenWorkout, findForgottenWorkout } from "@/hooks/training/forgotten-workout";
import { useI18n } from "@/i18n/provider";
import { onAppEvent } from "@/platform/events";
import { dayKeyOf, today } from "@/platform/today";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { useIsCovered, useOnceUncovered } from "@/ui/sheet/SheetHost";
import { useOpened } from "@/ui/use-opened";
import { useTouchesOnceSeen } from "@/ui/use-touches-once-seen";
import { useFinishWorkout } from "./use-finish-workout";

/** Asks about a workout of an earlier day that nobody has finished, whenever somebody comes to the tabs. */
export function ForgottenWorkoutQuestion() {
  const client = useQueryClient();
  const { userId } = useClientUserScope();
  const isCovered = useIsCovered();
  const [asked, setAsked] = useState<ForgottenWorkout | null>(null);
  const { shown, opening } = useOpened(asked);
  const [answers, setAnswers] = useState(0);
  // While an answer is carried out, and until the next start for someone who gave none.
  const rests = useRef(false);
  // Somebody came while something lay over the tabs, such as a workout that was left open overnight.
  const isLookOwed = useRef(false);

  const look = useEffectEvent(async () => {
    if (!userId || rests.current) return;
    const found = isCovered() ? null : await findForgottenWorkout(client, userId);
    isLookOwed.current = isCovered();
    if (found && !isLookOwed.current && !rests.current) setAsked(found);
  });
  useOnceUncovered(() => {
    if (isLookOwed.current) void look();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: after an answer there may be another one to ask about
  useEffect(() => {
    void look();
    return onAppEvent("focus", () => void look());
  }, [userId, answers]);

  const close = () => {
    rests.current = true;
    isLookOwed.current = false;
    setAsked(null);
  };
  const carryOut = async (answer: Promise<unknown>) => {
    close();
    const isDone = await answer;
    rests.current = false;
    if (isDone) setAnswers((count) => count + 1);
  };
  return (
    shown && (
      <Question key={opening} open={asked !== null} workout={shown} onAnswer={carryOut} onPutOff={close} />
    )
  );
}

interface QuestionProps {
  open: boolean;
  workout: ForgottenWorkout;
  /** Gets what becomes of it: nothing if the server refuses. */
  onAnswer: (answer: Promise<unknown>) => void;
  onPutOff: () => void;
}

function Question({ open, workout, onAnswer, onPutOff }: QuestionProps) {
  const { t, locale } = useI18n();
  const touches = useTouchesOnceSeen();
  const { clientId, routine, trained, draft } = workout;
  const title = localizedName(routine.name, locale) || t("app.workout.defaultName");
  const store = useFinishWorkout({ clientId, routine, title, draft });
  const { loggedSets, plannedSets } = sessionTotals(trained.exercises);
  return (
    <ConfirmDialog
      open={open}
      title={t("app.workoutSession.forgotten.title", { day: dayName(trained.lastTickAt, locale) })}
      body={title}
      details={t("app.workoutSession.setsDone", { done: loggedSets, total: plannedSets })}
      cancelLabel={t("mobile.unsaved.discard")}
      confirmLabel={t("common.save")}
      touches={touches}
      onConfirm={() => onAnswer(store(trained))}
      onCancel={() => onAnswer(draft.finish().then(() => true))}
      onDismiss={onPutOff}
    />
  );
}

/** "Thursday", and once that could be another one "12 March". */
function dayName(moment: number, locale: string): string {
  const isThisWeek = dayNumber(today()) - dayNumber(dayKeyOf(moment)) < 7;
  return dateFormatFor(locale, isThisWeek ? { weekday: "long" } : { day: "numeric", month: "long" }).format(
    new Date(moment),
  );
}
