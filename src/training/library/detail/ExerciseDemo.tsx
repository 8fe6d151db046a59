import { useState } from "react";
import { View } from "react-native";
import { exerciseAnimation, exerciseThumbnail } from "@/domain/training/exercise-pictures";
import type { Exercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { MovingPicture } from "@/platform/pictures/moving-picture";
import { feedback } from "@/ui/feedback";
import { Icon } from "@/ui/Icon";
import { IconButton, type IconButtonProps } from "@/ui/IconButton";
import { AppImage } from "@/ui/images/AppImage";
import { mediaCache } from "@/ui/images/media-cache";
import { ExerciseFullScreen } from "./ExerciseFullScreen";

const FRAME = "h-300 items-center justify-center overflow-hidden rounded-card bg-white";

/** White in both colour schemes, like the picture behind it. */
const DemoButton = (props: IconButtonProps) => (
  <IconButton
    s={20}
    size={40}
    iconClassName="text-black"
    className="absolute end-10 border border-black/10 bg-white active:bg-black/10"
    {...props}
  />
);

const PauseGlyph = () => (
  <View className="flex-row gap-4">
    <View className="h-14 w-4 rounded-full bg-black" />
    <View className="h-14 w-4 rounded-full bg-black" />
  </View>
);

interface ExerciseDemoProps {
  exercise: Exercise;
  /** In the language of the page. */
  name: string;
}

/** Shows how the exercise is done. */
export function ExerciseDemo({ exercise, name }: ExerciseDemoProps) {
  const { t } = useI18n();
  const [isPlaying, setIsPlaying] = useState(true);
  const [isFullScreen, setIsFullScreen] = useState(false);
  const source = exerciseAnimation(exercise);
  const still = exerciseThumbnail(exercise);
  if (!source)
    return (
      <View className={FRAME}>
        <Icon n="ph-barbell" s={72} className="text-black/30" />
      </View>
    );

  const playOrPause = () => {
    feedback("select");
    setIsPlaying(!isPlaying);
  };
  return (
    <View className={FRAME}>
      <View accessible accessibilityRole="image" accessibilityLabel={name} className="absolute inset-0">
        <MovingPicture source={mediaCache().resolveMediaUrl(source)} isPlaying={isPlaying}>
          {/* Pictures of the user's own plan are prefetched, so this one is there offline. */}
          <AppImage src={still} fill contentFit="contain" transition={0} />
        </MovingPicture>
      </View>
      <DemoButton
        n="ph-play"
        accessibilityLabel={t(isPlaying ? "mobile.exerciseDetail.pause" : "mobile.exerciseDetail.play")}
        onPress={playOrPause}
        style={{ top: 10 }}
      >
        {isPlaying ? <PauseGlyph /> : undefined}
      </DemoButton>
      <DemoButton
        n="ph-scan"
        accessibilityLabel={t("mobile.exerciseDetail.fullscreen")}
        onPress={() => setIsFullScreen(true)}
        style={{ bottom: 10 }}
      />
      <ExerciseFullScreen
        open={isFullScreen}
        source={source}
        still={still}
        name={name}
        onClose={() => setIsFullScreen(false)}
      />
    </View>
  );
}
