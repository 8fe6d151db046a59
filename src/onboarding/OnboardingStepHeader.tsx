import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { IconButton } from "@/ui/IconButton";
import { NO_NOTICE_ROOM, useNoticeInsets } from "@/ui/notices/notice-insets";
import { LocaleSwitcher } from "@/ui/sign-in/LocaleSwitcher";
import { StepProgress } from "./StepProgress";

interface OnboardingStepHeaderProps {
  backLabel: string;
  onBack: () => void;
  canGoBack: boolean;
  busy?: boolean;
  progressLabel: string;
  progressPercent: number;
}

/** The back button, the progress and the language. */
export function OnboardingStepHeader({
  backLabel,
  onBack,
  canGoBack,
  busy = false,
  progressLabel,
  progressPercent,
}: OnboardingStepHeaderProps) {
  const insets = useSafeAreaInsets();
  useNoticeInsets(NO_NOTICE_ROOM);
  return (
    <View className="flex-row items-center gap-12 px-12 pb-8" style={{ paddingTop: insets.top + 8 }}>
      <IconButton
        countsEachTap
        glyph="ArrowBack"
        s={24}
        size={40}
        mirrorInRtl
        accessibilityLabel={backLabel}
        aria-hidden={!canGoBack}
        disabled={busy || !canGoBack}
        onPress={onBack}
        // It keeps its place, so that the bar doesn't jump.
        style={canGoBack ? undefined : { opacity: 0 }}
      />
      <StepProgress label={progressLabel} percent={progressPercent} />
      <LocaleSwitcher />
    </View>
  );
}
