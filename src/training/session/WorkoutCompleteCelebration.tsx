import { useState } from "react";
import { useWindowDimensions, View } from "react-native";
import Animated, { ZoomIn } from "react-native-reanimated";
import { useI18n } from "@/i18n/provider";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { random } from "@/platform/random";
import { AppModal } from "@/ui/AppModal";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { withAlpha } from "@/ui/theme/color-math";
import { CONFETTI_COLORS, SCRIM_COLOR } from "@/ui/theme/palettes";
import { ConfettiPiece, type FallingPiece } from "./ConfettiPiece";

interface CelebrationProps {
  open: boolean;
  setCount: number;
  durationLabel: string;
  busy: boolean;
  onFinish: () => void;
  onKeepGoing: () => void;
}

const PIECES = 70;
const ZOOM = ZoomIn.duration(420);

const makePiece = (pieceIndex: number): FallingPiece => ({
  pieceIndex,
  leftPercent: random() * 100,
  delayMilliseconds: random() * 600,
  durationMilliseconds: 1800 + random() * 1400,
  driftPixels: (random() - 0.5) * 160,
  rotationDegrees: 360 + random() * 720,
  widthPixels: 6 + random() * 6,
  heightPixels: 10 + random() * 8,
  color: CONFETTI_COLORS[pieceIndex % CONFETTI_COLORS.length] ?? "",
});

/** The last set is done: a card to finish with, under falling confetti. */
export function WorkoutCompleteCelebration({
  open,
  setCount,
  durationLabel,
  busy,
  onFinish,
  onKeepGoing,
}: CelebrationProps) {
  const { t } = useI18n();
  const isMotionReduced = useReducedMotion();
  return (
    <AppModal open={open} animation="fade" onBack={onKeepGoing}>
      <View
        accessibilityViewIsModal
        accessibilityLabel={t("app.workoutSession.completeTitle")}
        className="flex-1 items-center justify-center overflow-hidden px-24"
        style={{ backgroundColor: withAlpha(SCRIM_COLOR, 0.62) }}
      >
        {open && !isMotionReduced ? <Confetti /> : null}
        <Animated.View entering={ZOOM} style={{ width: "100%", maxWidth: 360 }}>
          <View className="items-center gap-8 rounded-24 bg-m-paper p-24">
            <View className="mb-8 size-72 items-center justify-center rounded-full bg-m-primary">
              <Icon n="ph-trophy" s={36} className="text-m-on-primary" />
            </View>
            <Text accessibilityRole="header" className="text-center font-extrabold text-24">
              {t("app.workoutSession.completeTitle")}
            </Text>
            <Text tone="secondary" className="text-center text-16">
              {t("app.workoutSession.completeBody", {
                sets: setCount,
                count: setCount,
                duration: durationLabel,
              })}
            </Text>
            <Button
              isIrreversible
              variant="contained"
              size="large"
              fullWidth
              disabled={busy}
              className="mt-12 rounded-full"
              onPress={onFinish}
            >
              {t(busy ? "app.workoutSession.saving" : "app.workoutSession.finish")}
            </Button>
            <Button fullWidth disabled={busy} labelClassName="text-m-muted" onPress={onKeepGoing}>
              {t("app.workoutSession.keepGoing")}
            </Button>
          </View>
        </Animated.View>
      </View>
    </AppModal>
  );
}

/** A new shower for each celebration. */
function Confetti() {
  const { height } = useWindowDimensions();
  const [pieces] = useState(() => Array.from({ length: PIECES }, (_, index) => makePiece(index)));
  return (
    <View pointerEvents="none" aria-hidden className="absolute inset-0">
      {pieces.map((piece) => (
        <ConfettiPiece key={piece.pieceIndex} piece={piece} screenHeight={height} />
      ))}
    </View>
  );
}
