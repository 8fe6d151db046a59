import { View } from "react-native";
import { formatDuration } from "@/domain/training/workout-format";
import { useRestTimer } from "@/hooks/training/rest-timer";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { useBackKey } from "@/ui/back-key";
import { IconButton } from "@/ui/IconButton";
import { NO_NOTICE_ROOM, useNoticeInsets } from "@/ui/notices/notice-insets";
import { Text } from "@/ui/Text";

/** How far the back button reaches in, with the page's margin. */
const WITH_TITLE = { start: 56, end: 0 };

interface SessionHeaderProps {
  title: string;
  /** Called by the back button and the back key. */
  onBack: () => void;
  disabled: boolean;
}

/** A back button, and the workout's name or the running rest. */
export function SessionHeader({ title, onBack, disabled }: SessionHeaderProps) {
  const { t } = useI18n();
  useBackKey(true, () => {
    if (!disabled) onBack();
    return true;
  });
  return (
    <View className="min-h-56 flex-row items-center gap-8 pb-8">
      <IconButton
        n="ph-caret-left"
        mirrorInRtl
        className="bg-m-action"
        iconClassName="text-m-text"
        accessibilityLabel={t("common.back")}
        disabled={disabled}
        onPress={onBack}
      />
      <View className="min-w-0 flex-1 items-center">
        <RestOrTitle title={title} />
      </View>
      <View className="size-40" />
    </View>
  );
}

/** A component of its own, so that nothing else re-renders with the rest timer. A press ends the rest. */
function RestOrTitle({ title }: { title: string }) {
  const { t } = useI18n();
  const rest = useRestTimer();
  const isResting = rest.status === "running";
  useNoticeInsets(isResting ? NO_NOTICE_ROOM : WITH_TITLE);
  if (!isResting)
    return (
      <Text numberOfLines={1} accessibilityRole="header" className="text-center font-bold text-18">
        {title}
      </Text>
    );
  const left = formatDuration(rest.remainingSeconds);
  return (
    <Button
      variant="contained"
      startIcon="ph-timer"
      className="rounded-full"
      accessibilityLabel={`${t("app.workoutSession.rest")} ${left}, ${t("app.workoutSession.skipRest")}`}
      onPress={rest.skip}
    >
      {left}
    </Button>
  );
}
