import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { muscleGroupsLine, sessionMinutes, sessionMuscleGroups } from "@/domain/training/session-muscles";
import { sessionPicture } from "@/domain/training/session-picture";
import { useShellActions } from "@/frame/shell-context";
import { useNextSession } from "@/hooks/training/next-session";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Skeleton } from "@/ui/forms/Skeleton";
import { Icon } from "@/ui/Icon";
import { LoadFailed } from "@/ui/LoadFailed";
import { Pressable } from "@/ui/Pressable";
import { SessionFacts } from "@/ui/SessionFacts";
import { SessionThumbnail } from "@/ui/SessionThumbnail";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { useStartFromTab } from "../use-start-from-tab";
import { CaptionRow } from "./CaptionRow";

export interface DaySessionCardProps {
  selectedIso: DayKey;
  /** The coach chooses the program. */
  fromCoach?: boolean;
  headerAction?: ReactNode;
  onSwitchProgram?: () => void;
  footer?: ReactNode;
}

/** The height of a session with its buttons, at the usual font size. */
const SESSION_HEIGHT = 156;

interface WaitingCardProps extends DaySessionCardProps {
  /** Another card may still replace this one. Until that is known, it only fetches its data. */
  isWaiting: boolean;
}

/**
 * The session of a day, or the next one. Renders nothing until it is known which, so that its height doesn't change
 * later.
 */
export function DaySessionCard({ selectedIso, isWaiting, footer = null, ...props }: WaitingCardProps) {
  const { t } = useI18n();
  const { session, isComing: isSessionComing, isFailed, isRetrying, retry } = useNextSession(selectedIso);
  const isComing = isWaiting || isSessionComing;
  const [isSettled, setIsSettled] = useState(false);
  if (!isComing && !isSettled) setIsSettled(true);
  if (isComing && !isSettled) return null;

  const above = () => {
    if (session) return <Session session={session} {...props} />;
    // A placeholder, so that the footer doesn't move.
    if (!footer || !(isComing || isFailed)) return null;
    return (
      <View className="justify-center px-16" style={{ minHeight: SESSION_HEIGHT }}>
        {isFailed ? (
          <LoadFailed text={t("app.day.loadFailed")} onRetry={retry} retrying={isRetrying} />
        ) : (
          <Skeleton height={SESSION_HEIGHT - 32} />
        )}
      </View>
    );
  };
  const head = above();
  if (!head && !footer) return null;
  return (
    <Card>
      {head}
      {head && footer ? <View className="mx-16 h-px bg-border" /> : null}
      {footer ? <View className="p-16">{footer}</View> : null}
    </Card>
  );
}

/** The buttons share the row in proportion to their labels, and wrap on a narrow phone. */
const BUTTON = "grow rounded-full px-10";

interface SessionProps extends Omit<DaySessionCardProps, "selectedIso" | "footer"> {
  session: NonNullable<ReturnType<typeof useNextSession>["session"]>;
}

function Session({ session, fromCoach = false, headerAction, onSwitchProgram }: SessionProps) {
  const { t } = useI18n();
  const { goTab } = useShellActions();
  const { name, exercises, routine, dayIndex, isOfThatDay, isBegun } = session;
  const { start, isStarting } = useStartFromTab("/day", dayIndex);
  const minutes = sessionMinutes(null, exercises.length);
  const caption = t(isOfThatDay ? "app.day.todaysSession" : "app.day.nextSession");
  const muscles = muscleGroupsLine(sessionMuscleGroups(exercises), t);
  const duration = minutes ? t("app.day.aboutMinutes", { minutes }) : "";
  return (
    <>
      <Pressable
        accessibilityLabel={t("app.day.openTraining")}
        accessibilityValue={spokenValue(
          caption,
          fromCoach && t("app.day.fromCoach"),
          name,
          muscles,
          duration,
        )}
        onPress={() => goTab("train")}
        className="-outline-offset-2 flex-row items-center gap-12 px-16 pt-16"
      >
        <SessionThumbnail {...sessionPicture(exercises)} size={48} />
        <View className="min-w-0 flex-1">
          <CaptionRow action={headerAction}>
            <Text tone="secondary" numberOfLines={1} className="text-12">
              {caption}
            </Text>
          </CaptionRow>
          <Text numberOfLines={1} className="font-bold text-16">
            {name}
          </Text>
          <SessionFacts muscles={muscles} duration={duration} />
        </View>
        <Icon glyph="ChevronRightOutlined" s={20} mirrorInRtl className="text-m-muted" />
      </Pressable>
      <View className="flex-row flex-wrap gap-8 p-16">
        {onSwitchProgram && !fromCoach ? (
          <Button
            variant="outlined"
            color="inherit"
            startIcon="ph-arrows-clockwise"
            className={BUTTON}
            onPress={onSwitchProgram}
          >
            {t("app.fitness.switchProgram")}
          </Button>
        ) : null}
        <Button
          variant="contained"
          startIcon="ph-play"
          loading={isStarting}
          className={BUTTON}
          onPress={() => start(routine)}
        >
          {t(isBegun ? "app.library.routine.status.continue" : "app.fitness.startShort")}
        </Button>
      </View>
    </>
  );
}
