import { View } from "react-native";
import Animated, { FadeInDown } from "react-native-reanimated";
import { AppImage } from "@/ui/images/AppImage";
import type { MetricHue } from "@/ui/theme/palettes";
import { DriftingProp, PROP_POSITIONS } from "./DriftingProp";
import { SceneBackdrop } from "./SceneBackdrop";

export const MASCOT_POSES = {
  stand: "/onboarding/mascot-stand.svg",
  wave: "/onboarding/mascot-wave.svg",
  cheer: "/onboarding/mascot-cheer.svg",
  flex: "/onboarding/mascot-flex.svg",
} as const;

export type MascotPose = keyof typeof MASCOT_POSES;

const FULL = { height: 290, mascot: 250, ground: 10, picture: 40 };
const COMPACT = { height: 160, mascot: 128, ground: 6, picture: 30 };

interface OnboardingSceneProps {
  tone?: MetricHue;
  compact?: boolean;
  mascotPose?: MascotPose;
  /** Replaces the mascot. */
  mascotSource?: string | null;
  /** Pictures that float around the mascot, three at most. */
  iconSources?: readonly string[];
  propScale?: number;
}

/** The mascot in its glow. Hidden from screen readers, since it is only decoration. */
export function OnboardingScene({
  tone = "green",
  compact = false,
  mascotPose = "stand",
  mascotSource = null,
  iconSources = [],
  propScale = 1,
}: OnboardingSceneProps) {
  const { height, mascot, ground, picture } = compact ? COMPACT : FULL;
  const size = picture * propScale;
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      className="w-full overflow-hidden"
      style={{ height }}
    >
      <SceneBackdrop tone={tone} />
      <View className="absolute inset-x-0 items-center" style={{ bottom: ground }}>
        <Animated.View entering={FadeInDown.duration(700)} style={{ width: mascot * 0.8, height: mascot }}>
          <AppImage src={mascotSource ?? MASCOT_POSES[mascotPose]} fill contentFit="contain" />
        </Animated.View>
      </View>
      {PROP_POSITIONS.map((position, index) => {
        const source = iconSources[index];
        return source ? (
          <DriftingProp
            key={source}
            source={source}
            size={Math.round(index === 0 ? size * 1.25 : size)}
            position={position}
            index={index}
          />
        ) : null;
      })}
    </View>
  );
}
