import { useEffect, useState } from "react";
import { View } from "react-native";
import { localizedName } from "@/domain/replies";
import type { SessionRoutine } from "@/domain/training/session";
import { useClientUserScope } from "@/hooks/core/user-scope";
import { type BegunSession, beginSession } from "@/hooks/training/session-draft";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { PageShownContext } from "@/ui/page-shown";
import { Sheet } from "@/ui/sheet/Sheet";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import type { WorkoutSessionOutcome } from "./outcome";
import { RunningSession, type RunningSessionProps } from "./RunningSession";
import { SessionFooter } from "./SessionFooter";
import { SessionHeader } from "./SessionHeader";
import { useScreenWakeLock } from "./use-screen-wake-lock";

export interface WorkoutSessionSheetProps {
  open: boolean;
  /** Leaves the workout; its sets are kept. */
  onClose: () => void;
  /** One day of a plan. */
  routine: SessionRoutine | null;
  onFinished: (outcome: WorkoutSessionOutcome) => void;
}

const NO_ROUTINE: SessionRoutine = {};

/** The page of a workout in progress: one day of a plan, set by set. */
export function WorkoutSessionSheet({ open, routine, ...props }: WorkoutSessionSheetProps) {
  const { shown, opening } = useRetainedValue(open && (routine ?? NO_ROUTINE));
  return shown && <SessionPage key={opening} open={open} routine={shown} {...props} />;
}

type SessionPageProps = WorkoutSessionSheetProps & { routine: SessionRoutine };

function SessionPage({ open, routine, onClose, onFinished }: SessionPageProps) {
  const { t, locale } = useI18n();
  const { userId } = useClientUserScope();
  const [isSaving, setIsSaving] = useState(false);
  const [isLeaving, setIsLeaving] = useState(false);
  useScreenWakeLock(open);
  const title = localizedName(routine.name, locale) || t("app.workout.defaultName");
  // Not while the page closes: the question would stay open.
  const askToLeave = () => setIsLeaving(open);

  return (
    <Sheet screen open={open} locked={isSaving} onClose={onClose}>
      <SessionHeader title={title} disabled={isSaving} onBack={askToLeave} />
      {/* The page may close by itself: then everything open on top of it closes, too. */}
      <PageShownContext value={open}>
        {userId ? (
          <Session
            open={open}
            clientId={userId}
            routine={routine}
            title={title}
            onSaving={setIsSaving}
            onLeave={onClose}
            onFinished={onFinished}
          />
        ) : (
          <LoadingSession onLeave={onClose} />
        )}
      </PageShownContext>
      <ConfirmDialog
        open={open && isLeaving}
        title={t("app.workoutSession.leave.title")}
        body={t("app.workoutSession.leave.body")}
        cancelLabel={t("app.workoutSession.leave.stay")}
        confirmLabel={t("app.workoutSession.leave.confirm")}
        onCancel={() => setIsLeaving(false)}
        onConfirm={() => {
          setIsLeaving(false);
          onClose();
        }}
      />
    </Sheet>
  );
}

/** A retry after a render error mounts this again, and continues from the draft. */
function Session(props: Omit<RunningSessionProps, "begun">) {
  const begun = useBegunSession(props.clientId, props.routine);
  return begun ? <RunningSession {...props} begun={begun} /> : <LoadingSession onLeave={props.onLeave} />;
}

/** The workout from its draft, or else as planned; null until it is loaded. */
function useBegunSession(clientId: string, routine: SessionRoutine): BegunSession | null {
  const [begun, setBegun] = useState<BegunSession | null>(null);
  useEffect(() => {
    let isWanted = true;
    void beginSession({ clientId, routine }).then((session) => {
      if (isWanted) setBegun(session);
    });
    return () => {
      isWanted = false;
    };
  }, [clientId, routine]);
  return begun;
}

function LoadingSession({ onLeave }: { onLeave: () => void }) {
  const { t } = useI18n();
  return (
    <>
      <View className="flex-1 items-center justify-center">
        <Text tone="secondary">{t("app.workoutSession.loading")}</Text>
      </View>
      <SessionFooter
        startedAt={null}
        volumeKg={0}
        loggedSets={0}
        plannedSets={0}
        isSaving={false}
        onFinish={onLeave}
      />
    </>
  );
}
